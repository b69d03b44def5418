/** Building rooms, and what follows on a finished one. */
export const roomTexts = {
  UI_build_room_title: '布置清单',
  room_no_stars: '点“合成”帮邻居，就有星星啦',
  room_finished: '&0完工啦',
  room_go_on: '去&0',
  room_share: '分享',
  room_well_done: '真棒！',
  room_not_quite: '再想一想',
  room_next_late: '下个房间还在路上，再等等它？',
  room_try_again: '再等等',
  share_friend_failed: '分享没成功，再试一次吧',
};
