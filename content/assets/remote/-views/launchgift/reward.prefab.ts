/*
 * Makes the reward icon that the launch gift view loads.
 */
import { rewardIcon } from '../../../../kit';

export const launchGiftReward = rewardIcon('reward');
