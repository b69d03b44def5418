/*
 * Makes the reward tile for passes, with a title on it.
 */
import { rewardTile } from '../../../../kit';

export const passRewardTile = rewardTile('reward_tile', { title: { string: '' } });
