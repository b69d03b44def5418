import { ViewLayer } from '../../../../../src/core/framework-enum';
import { iconOnDisc, label, window } from '../../../../kit';
import { copyIdButton } from '../../../../kit/player-id';

/** Tells a banned player how long to wait. The game continues by itself when the time is up. */
export const loginBan = window(
  'login_ban_prompt_view',
  { title: 'login_ban_title', height: 540, close: false, view: { viewLayer: ViewLayer.Supreme } },
  iconOnDisc('halo', 'hourglass-not-done', { y: 110 }),
  label('hint', { size: 33, lines: 2, width: 540, y: -48 }),
  copyIdButton({ y: -166 }),
);
