/*
 * Builds a row of three market cards side by side, each with its own face, pill and mark.
 */
import { icon, label, node, plate, pressable, sprite } from '../../../../kit';
import { cardFace } from '../../../../kit/card';

/**
 * Columns 0, 1 and 2 land at x -184, 0 and 184, which leaves gaps of 12 between the 172 wide cards
 * and keeps the row centred.
 */
const marketCard = (column: number) =>
  node(
    `card_${column}`,
    pressable({ x: (column - 1) * 184, width: 172, height: 252 }),
    cardFace('card', { scale: 0.82 }),
    plate(
      'last',
      'pill/rose',
      { width: 124, height: 30, y: -38 },
      label('last_label', { text: 'card_market_last', size: 22, look: 'rose', y: 1 }),
    ),
    sprite(
      'chosen',
      'round/jade',
      { x: 58, y: 96, width: 58, height: 58 },
      icon('cart', 'star', 38, { y: 2 }),
    ),
  );

export const marketRow = node(
  'market_row',
  { width: 544, height: 264 },
  ...[0, 1, 2].map(marketCard),
);
