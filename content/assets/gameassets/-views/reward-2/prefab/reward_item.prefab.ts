import { rewardTile } from '../../../../../kit';

export const rewardItem = rewardTile('reward_item', { amount: '×1', title: { string: '' } });
