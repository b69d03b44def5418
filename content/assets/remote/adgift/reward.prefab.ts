/*
 * Passes the name 'reward' to the kit's shared reward icon builder.
 */
import { rewardIcon } from '../../../kit';

export const adGiftReward = rewardIcon('reward');
