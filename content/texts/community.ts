/** Texts about invitations, the gifts for players who return, and the players' group. */
export const communityTexts = {
  share_invite: '我在小巷修了一间小屋，快来做我的邻居吧！',
  share_game: '桂花开了，来小巷合一合、歇一歇吧！',
  share_copied: '链接已复制，发给好友吧',
  share_failed: '没能分享出去，请再试一次',

  invite_title: '邀请好友',
  invite_host: '叫上朋友做邻居，\n每份礼物都是你的！',
  invite_step: '邀请&0位好友',
  invite_note: '好友通过你的链接第一次进入小巷就算数',
  invite_go: '去邀请',

  returning_title: '欢迎回来',
  returning_host: '你回来啦，大家都想你！\n每天来一趟，七天都有礼物',
  ...Object.fromEntries([1, 2, 3, 4, 5, 6, 7].map((day) => [`returning_day_${day}`, `第${day}天`])),
  returning_tip: '点一下，收下今天的礼物',
  returning_tomorrow: '明天再来，还有礼物哦',
  returning_done: '礼物都收齐啦，常回来看看',

  title_taptap1: '加入玩家群',
  group_host: '晒小屋、聊攻略，\n新活动的消息也最先知道！',
  group_go: '去看看',
};
