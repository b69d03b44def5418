/** Words and messages that any window can use. */
export const commonTexts = {
  ui_ok: '确定',
  ui_cancel: '取消',
  ui_tip_title: '提 示',
  UI_wlyc: '网络加载异常，请重新尝试…',
  UI_save_version_low: '网络加载异常！\n数据同步失败，请重新登录。',
};
