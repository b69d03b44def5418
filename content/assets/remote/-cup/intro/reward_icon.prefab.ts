/*
 * Makes a prefab from the shared reward icon for prizes.
 */
import { rewardIcon } from '../../../../kit';

export const cupRewardIcon = rewardIcon('reward_icon');
