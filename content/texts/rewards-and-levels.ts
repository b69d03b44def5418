/** Texts about resources, rewards and new player levels. */
export const statusTexts = {
  number_thousands: '&0千',
  number_large: '&0万',

  reward_title: '恭喜获得',
  reward_kept: '奖励已经收好啦',
  reward_in_lane: '物品会在小巷的棋盘上等你',
  reward_take: '收下',

  reward_star: '星星',
  reward_cup_star: '杯赛星',
  reward_energy: '体力',
  reward_diamond: '钻石',
  reward_coin: '金币',
  reward_ad_coupon: '视频券',
  reward_puzzle: '万能拼图',
  reward_egg: '金蛋',
  reward_scratch: '刮刮券',
  reward_hammer: '锤子',

  star_help: '完成订单得到星星，用来布置小屋',
  cup_star_help: '完成杯赛订单得到杯赛星，用来布置场景',
  star_all_built: '小屋全部完工！星星先攒着，等新房间来',
  cup_star_all_built: '这里的场景全部布置好啦',

  level_up_title: '升级啦',
  level_up_note: '这些礼物会在小巷的棋盘上等你',
  level_up_top: '到最高等级啦！礼物在小巷的棋盘上等你',
  level_info_title: '等级奖励',
  TC_DENGJI_TS: '建造建筑收集经验\n升级就能获得奖励',
  level_info_next: '升到&0级可以得到',
  level_info_top: '已经是最高等级啦',
  level_info_max: '满级',
  level_info_thanks: '小巷因为你热闹起来了，\n邻居们还等着你的手艺呢',
};
