import { node, plate, sprite } from '../../../../kit';

const size = { width: 76, height: 76 };

/**
 * A gift on the room's progress bar, which the player gets when the bar reaches it. Neighbouring
 * gifts have different backgrounds.
 */
export const rewardBox = node(
  'reward_box',
  size,
  plate('white', 'tile/reward', size),
  node(
    'honey',
    {},
    // The post on which the gift stands, because it is higher than the others.
    sprite('post', 'plain', { color: '#F0C98A', width: 14, height: 16, y: -42 }),
    plate('tile', 'tile/reward', { ...size, color: '#FFDF9C' }),
  ),
  sprite('image', 'plain', { width: 62, height: 62, y: 3 }),
);
