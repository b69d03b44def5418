import { icon, label, node, plate } from '../../../../kit';

/** One reward on an order card: a pill with an amount, or a tile for a single item. */
export const orderReward = node(
  'task_reward',
  {},
  plate(
    'pill',
    'pill/white',
    { width: 94, height: 36 },
    icon('pill_icon', 'star', 38, { x: -29, y: 1 }),
    label('count', { size: 26, x: 16, y: 1, width: 56 }),
  ),
  plate(
    'tile',
    'slot/sand',
    { width: 66, height: 66, active: false },
    icon('tile_icon', 'wrapped-gift', 62),
  ),
);
