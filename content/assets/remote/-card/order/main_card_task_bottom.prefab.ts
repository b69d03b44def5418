import { icon, label, orderCard, plate, pressable } from '../../../../kit';

/**
 * The button for another order is in the same place as the deliver button, because only one of them
 * is visible at a time.
 */
export const mainCardTaskBottom = orderCard(
  'main_card_task_bottom',
  icon('sign', 'flower-playing-cards', 58, { y: 106, angle: 16, pin: { left: -8 } }),
  plate(
    'btn_refresh',
    'button/sky-62',
    pressable({ width: 100, height: 62, y: -2, pin: { right: 0 } }),
    icon('video', 'clapper-board', 36, { x: -19, y: 4 }),
    label('swap', { text: 'card_order_swap', size: 30, look: 'sky', x: 18, y: 3 }),
  ),
);
