/** Texts that all live events share. */
export const eventTexts = {
  event_go: '去看看',
  event_caught: '抓住啦！',
  event_binge_ending: '还剩一分钟',
  event_binge_over: '热闹散场啦，下一场再见',
  event_quoted: '“&0”',
  event_settled: '&0剩下的奖励，送来啦',
};
