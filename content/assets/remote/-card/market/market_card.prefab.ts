/*
 * Builds one tappable card for the market, with a price-free face, a rose pill near the middle and
 * a round jade mark whose right edge (58 + 29 = 87) reaches just past the card's 86.
 */
import { icon, label, node, plate, pressable, sprite } from '../../../../kit';
import { cardFace } from '../../../../kit/card';

export const marketCard = node(
  'market_card',
  pressable({ width: 172, height: 252 }),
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
