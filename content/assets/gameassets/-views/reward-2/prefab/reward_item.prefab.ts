import { reward } from '../../../../../kit';

export const rewardItem = reward('reward_item', { amount: '×1', title: { string: '' } });
