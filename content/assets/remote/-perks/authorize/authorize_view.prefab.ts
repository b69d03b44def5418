/*
 * Asks the player to log in again; login_btn is the only button listed, and closing destroys the
 * view.
 */
import { questionWindow } from '../../../../kit';

export const loginExpiredView = questionWindow('authorize_view', {
  title: 'authorize_title',
  role: 'sky',
  icon: 'old-key',
  question: { text: 'authorize_question' },
  note: { text: 'authorize_note' },
  buttons: [{ name: 'login_btn', text: 'authorize_go', width: 300 }],
  view: { destroyWhenClose: true },
});
