/** Texts of the windows for mail, notices and exchange codes. */
export const inboxTexts = {
  inbox_take: '领取',
  inbox_offline: '没连上网络，请稍后再试',
  inbox_expired: '这份礼物已经过期了',
  inbox_too_new: '更新游戏后就能领啦',
  inbox_refused: '暂时领不了，请稍后再试',

  mail_title: '邮箱',
  mail_postman: '有你的信！\n礼物记得在过期前收好哦',
  mail_postman_idle: '信都送到啦，\n有新的我马上送来',
  mail_empty: '邮箱空空的',
  mail_take_all: '全部领取',
  mail_time_left: '还能保留&0',
  mail_taken: '礼物已领取',
  mail_detail_title: '来信',
  mail_gifts: '附上的礼物',
  mail_delete: '删除',
  mail_next: '下一封',
  mail_race_title: '比赛奖励到啦',
  mail_race: '你在比赛里赢得的奖励还没领，\n我们替你收好了。',
  mail_later_title: '新版本的奖励来啦',
  mail_later: '这份奖励要新版本才装得下，\n我们一直替你收着。',
  mail_lost_title: '奖励找回来啦',
  mail_lost: '这份奖励你已经领过，\n却没能存进现在的进度里，\n所以再寄给你。',
  mail_welcome_title: '欢迎搬进小巷',
  mail_welcome:
    '亲爱的新邻居：\n听说小屋又亮起了灯，大家都高兴坏了。\n我们凑了一点心意，累了就歇一歇，\n缺什么尽管来敲门！\n—— 小巷的邻居们',

  notice_title: '小巷公告',
  notice_crier: '街坊们，\n来看看小巷的新鲜事！',
  notice_opening_title: '小巷开张啦',
  notice_opening:
    '合成物品、完成订单，\n用星星把小屋一间间修好。\n每天都有活动等着你，\n先收下这份开张礼吧！',
  notice_codes_title: '兑换码怎么用',
  notice_codes:
    '点小屋右上角的三条横线，\n选“兑换码”，输入就能领礼物。\n先送你一个试试：LANE888\n每个兑换码只能用一次哦。',

  cdkey_title: '兑换码',
  cdkey_clerk: '有兑换码吗？\n交给我，马上给你换礼物',
  cdkey_hint: '点击输入',
  cdkey_redeem: '兑换',
  cdkey_empty: '请先输入兑换码',
  cdkey_invalid: '无效的兑换码',
  cdkey_timeout: '兑换码已过期',
  cdkey_use_repeat: '兑换码重复领取',
  cdkey_limit: '可兑换次数不足',
  cdkey_type_repeat: '已使用过同类型兑换码',
};
