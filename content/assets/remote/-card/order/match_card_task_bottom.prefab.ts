/*
 * Builds the match order card, with an order clock beside its sign.
 */
import { icon, orderCard, orderClock } from '../../../../kit';

export const matchCardTaskBottom = orderCard(
  'match_card_task_bottom',
  icon('sign', 'cherry-blossom', 58, { y: 106, angle: 16, pin: { left: -8 } }),
  orderClock(),
);
