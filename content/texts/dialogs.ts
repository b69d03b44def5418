/** Messages that any screen may show. */
export const dialogTexts = {
  ui_tip_title: '提 示',
  UI_wlyc: '网络加载异常，请重新尝试…',
  UI_save_version_low: '网络加载异常！\n数据同步失败，请重新登录。',
};
