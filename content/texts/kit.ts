/** Words on the parts that every window has. */
export const kitTexts = {
  ui_ok: '确定',
  ui_cancel: '取消',
};
