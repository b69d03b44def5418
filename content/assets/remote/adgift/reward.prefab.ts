import { rewardIcon } from '../../../kit';

export const reward = rewardIcon('reward');
