import { icon, label, plate, pressable, sprite } from '../../../../kit';

/**
 * One wanted item on an order card. This is its size if the order wants one or two items; with
 * more, it is smaller.
 */
export const wantedItemSlot = plate(
  'task_slot',
  'slot/sand',
  pressable({ width: 86, height: 86 }),
  icon('item', 'star', 82),
  plate(
    'sale',
    'pill/rose',
    { y: -40, width: 82, height: 30, active: false },
    label('sale_label', { size: 24, look: 'pale', width: 72 }),
  ),
  sprite('tick', 'badge/tick', { x: 29, y: -28 }),
);
