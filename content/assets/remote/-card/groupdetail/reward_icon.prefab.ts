/*
 * Builds the small icon that the group's window attaches as `reward_icon`.
 */
import { rewardIcon } from '../../../../kit/parts';

export const groupRewardIcon = rewardIcon('reward_icon');
