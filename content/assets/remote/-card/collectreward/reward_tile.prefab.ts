import { icon, label, node, plate } from '../../../../kit';

/**
 * A tile for one reward, which `lineUpRewards` arranges. It is larger than its white plate, so that
 * there is space between the tiles.
 */
export const groupRewardTile = node(
  'reward_tile',
  { width: 160, height: 160 },
  plate('tile', 'tile/reward', { width: 144, height: 144 }),
  icon('icon', 'wrapped-gift', 92, { y: 9 }),
  label('value', { string: '×10', size: 30, look: 'number', y: -46 }),
);
