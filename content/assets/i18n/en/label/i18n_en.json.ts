/** Place for an English translation. The game isn't translated yet, and never loads this table. */
export const en = {
  ui_ok: 'OK',
  progress: '&0 of &1',
};
