import { badge, icon, node, plate, pressable } from '../../../../../kit';

/**
 * An item that waits for a free cell. `face` contains both the plate and the item, so that they
 * move up together. Otherwise the plate would cover the item in the row above.
 */
export const unclaimedItem = node(
  'unclaimed_item',
  pressable({ width: 96, height: 96 }),
  node(
    'face',
    {},
    plate('plate', 'slot/sand', { width: 96, height: 96 }),
    icon('item', 'wrapped-gift', 80),
    badge('badge', { x: 34, y: 28, count: '1' }),
  ),
);
