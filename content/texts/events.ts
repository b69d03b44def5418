/** What all events say. */
export const eventTexts = {
  event_go: '去看看',
  event_pack_small: '活动小礼包',
  event_pack_middle: '活动大礼包',
  event_pack_great: '活动豪华礼包',
};
