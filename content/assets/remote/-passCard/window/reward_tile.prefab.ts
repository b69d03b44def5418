import { reward } from '../../../../kit';

export const tile = reward('reward_tile', { title: { string: '' } });
