/*
 * Makes the reward icon for passes with the kit's shared builder.
 */
import { rewardIcon } from '../../../../kit';

export const passRewardIcon = rewardIcon('reward_icon');
