/** Texts of the sign-in days, the gift boxes for videos, the little shop and the campaign gift. */
export const dailyOfferTexts = {
  sign_in_title: '七日签到',
  sign_in_slogan: '天天来小巷，第7天有大礼',
  ...Object.fromEntries([1, 2, 3, 4, 5, 6, 7].map((day) => [`sign_in_day_${day}`, `第${day}天`])),
  sign_in_sign: '签到领奖',
  sign_in_signed: '今天已签到',
  sign_in_make_up: '补签',
  sign_in_next: '下一份礼物还要等',
  sign_in_make_up_note: '漏掉的日子，还能补签',
  sign_in_over: '这一期签到结束啦，下期见',

  ad_gift_title: '小巷放映厅',
  ad_gift_slogan: '看一段视频，开一个宝箱',
  ad_gift_slogan_free: '视频不用看，直接开宝箱',
  ad_gift_open: '打开',
  ad_gift_taken: '已领取',
  ad_gift_preview: '六个宝箱里一共有',
  ad_gift_over: '已散场',

  little_shop_title: '小卖部',
  little_shop_slogan: '拿走一件，解锁下一件！',
  little_shop_free: '免费',
  little_shop_bargain: '超值',
  little_shop_more: '后面还有好东西',

  launch_gift_title: '见面礼',
  launch_gift_greeting: '欢迎来到小巷！',
  launch_gift_note: '邻居们的一点心意，每人一份',
  launch_gift_take: '收下',
  qq_tips_1: '这份礼物你已经领过啦',
};
