/** The game isn't translated and never loads this table; a translation would fill it. */
export const en = {
  ui_ok: 'OK',
  progress: '&0 of &1',
};
