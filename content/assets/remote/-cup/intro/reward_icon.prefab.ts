import { rewardIcon } from '../../../../kit';

export const icon = rewardIcon('reward_icon');
