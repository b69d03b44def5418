export const matchTexts = {
  match_searching: '正在寻找对手…',
  match_prize_secret: '等邻居到齐，就知道是什么啦',
  UI_internet_check: '进度还没传上去，请检查网络',
};
