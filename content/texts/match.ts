export const matchTexts = {
  match_searching: '正在寻找对手…',
  UI_internet_check: '进度还没传上去，请检查网络',
};
