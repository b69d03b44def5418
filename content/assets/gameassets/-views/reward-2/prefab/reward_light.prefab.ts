import { sprite } from '../../../../../kit';

/** The glow behind a reward that has come out of a chest. */
export const rewardLight = sprite('reward_light', 'glow', {
  width: 330,
  height: 330,
  color: '#FFE9A0',
});
