/** Texts of the list of players that all rankings share. */
export const rankListTexts = {
  UI_internet_error: '网络错误,\n请重试…',
  rank_list_empty: '还没有人上榜',
  rank_list_offline: '榜单没能送到',
  rank_list_retry: '再试一次',
  rank_list_unranked: '未上榜',
  rank_list_level: '&0级',
  rank_list_up: '以上晋级',
  rank_list_down: '以下降级',
};
