/*
 * The prize icon of a ranking, a plain reward icon.
 */
import { rewardIcon } from '../../../../kit';

export const rankPrize = rewardIcon('rank_prize');
