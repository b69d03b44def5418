import { badge, icon, node, plate, pressable } from '../../../../../kit';

/** The face moves up with its plate, which would cover that of the row above. */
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
