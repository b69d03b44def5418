import { JigsawRewardPropsId } from '../../src/events/jigsaw/jigsaw-define';
import { itemIdOf } from './chain';
import { gift } from './main-chains';
import { diamonds, energy, items, type RewardBundles } from './reward';
import type { Tables } from './rows';

/**
 * Weights with which boxes give the nine pieces. In a whole run, a player needs about 17 boxes for
 * each picture, or fewer if friends swap pieces.
 */
const weights = [16, 7, 14, 12, 4, 15, 10, 13, 8];

export const jigsaw = {
  // Row 0 is the wild piece, which fits everywhere.
  jigsaws: Array.from({ length: weights.length + 1 }, (_, point) => ({
    id: String(1120001 + point),
    point,
    image: `puzzle_${point}`,
    send: point > 0 ? 1 : 0,
    shareSentence: 'jigsaw_share',
  })),
  // Each group of players has its own rare pieces, so that friends have something to swap.
  puzzleRules: [0, 2, 4, 7].map((shift, index) => ({
    id: String(1130001 + index),
    group: index + 1,
    puzzleProbability: [1, ...weights.slice(shift), ...weights.slice(0, shift)],
  })),
} satisfies Tables;

/** Reward for a finished picture. It is worth about a seventh of the energy that its boxes took. */
export const jigsawBundles: RewardBundles = {
  [Number(JigsawRewardPropsId)]: [energy(60), diamonds(10), items(itemIdOf(gift, 4))],
};
