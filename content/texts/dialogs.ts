/** Messages that any screen may show. */
export const dialogTexts = {
  ui_tip_title: '小提示',
  UI_wlyc: '网络加载异常，请重新尝试…',
  UI_save_version_low: '这里的存档旧了一点，请重新进入游戏',
};
