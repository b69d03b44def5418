import { icon, label, orderCard, plate, pressable, sprite } from '../../../../kit';

/**
 * The button for another order is in the same place as the deliver button, because only one of them
 * is visible at a time.
 */
export const rosePassTaskBottom = orderCard(
  'rose_pass_task_bottom',
  // The order card takes the picture for its wall from this hidden node.
  sprite('normal_bg', 'remote/-passCard/roseOrder/rose_order#normal_bg', { active: false }),
  icon('left_rose', 'rose', 62, { y: 104, angle: 20, pin: { left: -10 } }),
  icon('right_rose', 'rose', 46, { y: 122, angle: -24, flipX: true, pin: { right: -12 } }),
  plate(
    'refresh_btn',
    'button/sky-62',
    pressable({ width: 100, height: 62, y: -2, pin: { right: 0 } }),
    icon('video', 'clapper-board', 36, { x: -19, y: 4 }),
    label('swap', { text: 'rose_order_refresh', size: 30, look: 'sky', x: 18, y: 3 }),
  ),
);
