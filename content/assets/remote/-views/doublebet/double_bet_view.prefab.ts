import { card, icon, label, sprite, toggle, window } from '../../../../kit';

/**
 * Explains the double bet: on the left the doubled energy, on the right the better item that the
 * player gets for it.
 */
export const doubleBetView = window(
  'double_bet_view',
  { title: 'bet_title', height: 600, view: { hideWhenClickMask: true } },
  card(
    'cost',
    { x: -150, y: 112, width: 220, height: 200 },
    icon('energy', 'high-voltage', 120, { y: 12 }),
    label('times', { string: '×2', size: 46, look: 'number', x: 46, y: -50 }),
  ),
  sprite('arrow', 'badge/up', { y: 112, angle: -90, scale: 1.4 }),
  card(
    'gain',
    { x: 150, y: 112, width: 220, height: 200, tint: 'honey' },
    icon('gift', 'wrapped-gift', 120, { y: 12 }),
    label('level', { text: 'bet_gain', size: 34, look: 'number', y: -56 }),
  ),
  label('words', { text: 'bet_words', size: 30, lines: 2, width: 540, y: -66 }),
  toggle('switch', { y: -186, scale: 1.7 }),
);
