import { plate, sprite } from '../../../../kit';

/** A gift that the room gives at this point of its bar. */
export const rewardBox = plate(
  'reward_box',
  'tile/reward',
  { width: 76, height: 76 },
  sprite('image', 'plain', { width: 62, height: 62, y: 3 }),
);
