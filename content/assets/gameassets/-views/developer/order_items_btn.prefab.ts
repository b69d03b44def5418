import { smallButton } from '../../../../kit';

/** Puts the items of an order on the board. Only test builds add it to the order cards. */
export const orderItemsButton = smallButton('order_items_btn', 'plus', {
  scale: 0.8,
  pin: { left: -6, bottom: -6 },
});
