/*
 * Makes the reward icon that the little shop view loads.
 */
import { rewardIcon } from '../../../../kit';

export const littleShopReward = rewardIcon('reward');
