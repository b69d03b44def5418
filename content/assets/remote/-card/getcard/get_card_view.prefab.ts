/*
 * Builds the window in which a player takes a card from a friend. The enlarged card lies above the
 * rays and the two gift icons, and the confetti comes last, in front of everything.
 */
import { button, confetti, icon, label, sprite, window } from '../../../../kit';
import { cardFace } from '../../../../kit/card';

export const cardFromFriendView = window(
  'get_card_view',
  { title: 'card_gift_title', role: 'rose', height: 820 },
  sprite('rays', 'rays', { y: 80, width: 600, height: 600, color: '#FFC95C', opacity: 170 }),
  icon('left_gift', 'wrapped-gift', 120, { x: -210, y: -70, angle: 12 }),
  icon('right_gift', 'handshake', 110, { x: 212, y: -76, angle: -10 }),
  cardFace('card', { y: 84, scale: 1.5 }),
  label('note', { text: 'card_gift_note', size: 32, width: 560, y: -196 }),
  button('claim_btn', { text: 'card_gift_take', y: -306 }),
  confetti('confetti', 28, { y: 100 }),
);
