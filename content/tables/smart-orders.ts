import { type Chain, itemOf } from './chain';
import { orderKind } from './kinds';
import * as chains from './main-chains';
import { starsFor } from './order-cost';
import type { Tables } from './rows';

const { flower, fruit, dessert, meal, clothes, bags, wood, gadget, sea, treasure } = chains;
const { tea, music, birds } = chains;

/** The goods, and how many orders a player has delivered before they are asked for this way. */
const known: readonly (readonly [goods: Chain, delivered: number])[] = [
  [flower, 6],
  [fruit, 6],
  [dessert, 8],
  [meal, 10],
  [clothes, 18],
  [bags, 20],
  [wood, 30],
  [gadget, 32],
  [sea, 42],
  [treasure, 44],
  [tea, 60],
  [music, 93],
  [birds, 130],
];

/** The longer a player has dealt with goods, the better ones are wanted. */
const steps = [
  { level: 3, later: 0 },
  { level: 4, later: 12 },
  { level: 5, later: 30 },
];

/** These come again and again beside the others, so that there is always something to do. */
export const smartOrders = {
  smartTasks: known.flatMap(([goods, delivered], place) =>
    steps.map(({ level, later }, step) => ({
      id: String(45001 + place * 10 + step),
      taskType: orderKind.smart,
      taskItems: [itemOf(goods, level)],
      rewardMagicnum: starsFor([[goods, level]]),
      rewardItems: step === 2 ? [itemOf(chains.power, 1)] : [],
      unlockCount: delivered + later,
    })),
  ),
} satisfies Tables;
