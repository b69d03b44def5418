import { plate, sprite } from '../../../../kit';

/** A gift on the room's progress bar, which the player gets when the bar reaches it. */
export const rewardBox = plate(
  'reward_box',
  'tile/reward',
  { width: 76, height: 76 },
  sprite('image', 'plain', { width: 62, height: 62, y: 3 }),
);
