/*
 * Lays out one row of the invite lists, with a goal on the left, gifts in the middle and its state
 * on the right.
 */
import { button, card, icon, label, progressBar, row } from '../../../../kit';

/**
 * Bar, button and tick lie on one another here, so the last two start inactive.
 */
const x = 206;

export const inviteRow = card(
  'invite_row',
  { width: 606, height: 120 },
  label('goal', { size: 29, x: -186, y: 2, width: 190, align: 'left' }),
  row('gifts', { x: 16, y: 2, width: 240, scale: 0.78 }),
  progressBar('progress', { width: 144, role: 'sky', x, y: 2 }),
  button('claim_btn', { text: 'inbox_take', height: 62, x, y: 2, active: false }),
  icon('done', 'badge/tick', 52, { x, y: 2, active: false }),
);
