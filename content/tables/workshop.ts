import { itemIdOf } from './chain';
import { starsPerTap } from './economy';
import { orderKind } from './kinds';
import * as chains from './main-chains';
import { sourceOf, type Wanted, worthInTaps } from './order-cost';
import { energy, type RewardBundles } from './reward';
import type { Tables } from './rows';

const { flower, fruit, dessert, meal, wood, gadget, clothes, bags, sea, treasure } = chains;

/**
 * The id of a shift's first order, and the two kinds of goods that the shift wants. Both come from
 * the same producer: its most common goods, and rarer ones that appear along with them.
 */
const groups = [
  [1860001, flower, fruit],
  [1860101, dessert, meal],
  [1860201, wood, gadget],
  [1860301, clothes, bags],
  [1860401, sea, treasure],
] as const;

/**
 * Levels of the common and the rare goods that each order wants; 0 means none. The first order is
 * quick, and it unlocks all others, which then repeat. Together, these use both kinds of goods, so
 * that neither kind fills up the board.
 */
// biome-ignore format: a table
const wishes = [[3, 0], [4, 0], [5, 0], [0, 3], [3, 2], [4, 2], [4, 3]] as const;

const bellsPerTap = 0.5;

/**
 * Number of orders in a shift, and the energy that players get for delivering them. A sitting
 * brings about 14 orders.
 */
// biome-ignore format: a table
const stages = [[4, 3], [10, 4], [16, 6], [24, 10]] as const;

const stageBundleId = (index: number): number => 231701 + index;

export const workshopBundles: RewardBundles = Object.fromEntries(
  stages.map(([, amount], index) => [stageBundleId(index), [energy(amount)]]),
);

export const workshop = {
  shoptasks: groups.flatMap(([firstId, plenty, rare]) =>
    wishes.map(([plentyLevel, rareLevel], index) => {
      const both: Wanted[] = [
        [plenty, plentyLevel],
        [rare, rareLevel],
      ];
      const wanted = both.filter(([, level]) => level > 0);
      const taps = wanted.reduce((sum, one) => sum + worthInTaps(one), 0);
      return {
        id: String(firstId + index),
        taskType: orderKind.workshop,
        taskItems: wanted.map((one) => itemIdOf(...one)),
        // These orders get no `tip`, because they return again and again.
        rewardMagicnum: Math.round(taps * starsPerTap),
        score: Math.round(taps * bellsPerTap),
        infortask: index === 0 ? '0' : String(firstId),
        cycle: index === 0 ? 0 : 1,
        Sources: sourceOf(plenty).producer.chain.id,
      };
    }),
  ),
  stagerewards: stages.map(([order], index) => ({
    id: String(1870001 + index),
    order,
    reward: String(stageBundleId(index)),
  })),
} satisfies Tables;
