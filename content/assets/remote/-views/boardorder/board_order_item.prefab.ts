/*
 * Shows one item that an order needs, with its count and a package mark in the upper left corner
 * for the warehouse.
 */
import { icon, label, plate, sprite } from '../../../../kit';

export const missingOrderItem = plate(
  'board_order_item',
  'tile/reward',
  { width: 144, height: 144 },
  icon('item', 'star', 108, { y: 4 }),
  sprite(
    'warehouse',
    'round/grape',
    { x: -58, y: 58, width: 54, height: 54 },
    icon('box', 'package', 36, { y: 2 }),
  ),
  label('count', { size: 32, look: 'number', x: 40, y: -44 }),
);
