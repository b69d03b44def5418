import { icon, label, pressable, sprite } from '../../../../../kit';

export const unclaimedItem = sprite(
  'unclaimed_item',
  'slot/sand',
  pressable({ width: 96, height: 96 }),
  icon('item', 'wrapped-gift', 80),
  sprite(
    'badge',
    'badge/number',
    { x: 34, y: 28 },
    label('count', { size: 22, look: 'pale', width: 33 }),
  ),
);
