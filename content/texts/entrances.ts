import { entranceLooks } from '../art/entrance-looks';

/**
 * Texts of the buttons that open live events, and messages that say why one can't be opened now.
 */
export const activityTexts = {
  activity_start_level: '该活动&0级后开启！快加油升级吧！',
  UI_national_comingsoon: '活动即将开启，敬请期待！',
  activity_offline: '活动已结束',
  UI_tishi_lowlevel: '该活动&0级开启，快去升级吧！',
  entrance_level: '&0级开',
  entrance_open_soon: '即将开启',
  entrance_opens_in: '&0后',
  entrance_over: '已结束',
  entrance_fold: '收起',
  entrance_vip: '特权卡',
  entrance_ad: '免广告',
  ...Object.fromEntries(
    Object.entries(entranceLooks).map(([look, [, , title]]) => [`entrance_${look}`, title]),
  ),
};
