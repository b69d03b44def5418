/*
 * Lays out one mail as a row that can be pressed as a whole. The sealed and opened icons share a
 * place, and the opened one starts inactive.
 */
import { badge, card, icon, label, node, pressable, row, sentence, sprite } from '../../../../kit';

const size = { width: 606, height: 116 };
/**
 * The text starts at x -188, just right of the disc, which ends at -200.
 */
const words = { x: -40, width: 296, align: 'left' } as const;

export const mailRow = node(
  'mail_row',
  size,
  card(
    'open_btn',
    pressable(size),
    sprite('disc', 'disc', { x: -244, y: 2, width: 88, height: 88, color: '#FFF0CF' }),
    icon('sealed', 'love-letter', 70, { x: -244, y: 2 }),
    icon('opened', 'page-with-curl', 62, { x: -244, y: 2, active: false }),
    badge('dot', { x: -210, y: 34 }),
    label('subject', { ...words, size: 31, y: 22 }),
    sentence('note', { ...words, size: 24, look: 'soft', y: -18 }),
    row('gifts', { x: 202, y: 2, width: 240, scale: 0.72, align: 'right' }),
  ),
);
