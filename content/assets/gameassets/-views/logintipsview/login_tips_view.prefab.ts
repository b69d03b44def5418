import { ViewLayer } from '../../../../../src/core/framework-enum';
import { button, iconOnDisc, label, window } from '../../../../kit';
import { copyIdButton } from '../../../../kit/player-id';

/** Says why the login failed, and what the player can do. */
export const loginFailureWindow = window(
  'login_tips_view',
  { title: 'ui_tip_title', height: 630, view: { viewLayer: ViewLayer.Supreme } },
  iconOnDisc('halo', 'mobile-phone', { y: 156 }),
  label('hint', { size: 33, lines: 2, width: 540, y: 8 }),
  copyIdButton({ y: -98 }),
  button('again_btn', { text: 'login_again', labelName: 'again_label', y: -222 }),
  button('ok_btn', { text: 'login_notice_ok', y: -222, active: false }),
);
