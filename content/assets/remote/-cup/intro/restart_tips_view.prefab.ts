/*
 * Asks whether the player wants to start a cup again. The clock overlaps the lower right of the
 * trophy, and the message has no text yet, so it must be set before the window is useful. Cancel
 * is on the left and restart on the right.
 */
import { button, icon, label, sentence, sprite, window } from '../../../../kit';
import { trophyOfAnyCup } from '../../../../kit/cup';

export const restartCupPrompt = window(
  'restart_tips_view',
  { title: 'cup_restart', role: 'sky', height: 640, view: { destroyWhenClose: true } },
  sprite('glow', 'glow', { y: 120, width: 420, height: 420, color: '#FFE59A' }),
  trophyOfAnyCup('trophy', 240, { y: 120 }),
  icon('clock', 'alarm-clock', 96, { x: 124, y: 42, angle: -12 }),
  label('message', { size: 33, width: 560, y: -62 }),
  sentence('note', { look: 'soft', width: 570, height: 76, y: -134 }),
  button('cancel_btn', { text: 'cup_not_yet', role: 'sky', x: -140, y: -230 }),
  button('again_btn', { text: 'cup_restart', x: 140, y: -230 }),
);
