import { badge, icon, node, pressable, sprite } from '../../../../../kit';

export const unclaimedItem = sprite(
  'unclaimed_item',
  'slot/sand',
  pressable({ width: 96, height: 96 }),
  node('face', {}, icon('item', 'wrapped-gift', 80), badge('badge', { x: 34, y: 28, count: '1' })),
);
