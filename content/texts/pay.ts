/** Paying and watching videos, and the stand-ins for both. */
export const payTexts = {
  pay_fail: '支付失败,请重新尝试~',
  pay_offline: '网络不太通，还没有扣款',
  pay_unknown: '还没收到结果；如果已付款，东西会自动送到',
  pay_late: '已经付好了，东西稍后自动送到',
  pay_pending: '上一单已经付过了，正在送来',
  pay_no_mac: '暂不支持Mac平台支付',
  pay_no_ios: '暂不支持iOS支付',
  UI_cxlj: '重新尝试',

  till_title: '模拟收银台',
  till_total: '应付',
  till_note: '这只是演示，不会扣一分钱',
  till_pay: '模拟付款',
  till_fail: '模拟失败',
  till_closed: '这里暂时不能购买',
  till_closed_note: '没有接入真实支付，其他玩法照常',

  UI_GGfail: '广告加载失败，请稍后尝试！',
  ad_closed: '视频没看完，奖励先给你留着',
  ad_late: '视频来晚了，奖励照样送到',
  video_mark: '模拟视频',
  video_countdown: '&0 秒后获得奖励',
  video_slogan: '两个一样的，合成更好的',
  video_note: '这只是演示，不是真的广告',
  video_fail: '模拟加载失败',

  coupon_title: '视频券',
  coupon_question: '用 1 张视频券，直接领奖励？',
  coupon_count: '现在有 &0 张',
  coupon_use: '用一张',
  coupon_watch: '看视频',
};
