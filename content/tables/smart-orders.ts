import { type Chain, itemIdOf } from './chain';
import { orderKind } from './kinds';
import * as chains from './main-chains';
import { starRewardFor } from './order-cost';
import type { Tables } from './rows';

const { flower, fruit, dessert, meal, clothes, bags, wood, gadget, sea, treasure } = chains;
const { tea, music, birds } = chains;

/**
 * Id of the first of three orders, the goods that they want, and the number of orders that a player
 * must deliver before they appear.
 */
const known: readonly (readonly [firstId: number, goods: Chain, delivered: number])[] = [
  [45001, flower, 6],
  [45011, fruit, 6],
  [45021, dessert, 8],
  [45031, meal, 10],
  [45041, clothes, 18],
  [45051, bags, 20],
  [45061, wood, 30],
  [45071, gadget, 32],
  [45081, sea, 42],
  [45091, treasure, 44],
  [45101, tea, 60],
  [45111, music, 93],
  [45121, birds, 130],
];

/**
 * Levels of the goods that the three orders want. Each order appears `later` deliveries after the
 * first one, so that players who have known the goods for longer get orders for higher levels.
 */
const steps = [
  { level: 3, later: 0 },
  { level: 4, later: 12 },
  { level: 5, later: 30 },
];

/**
 * Orders that return again and again. They are open next to the story's orders, so that players
 * always have something to do.
 */
export const smartOrders = {
  smartTasks: known.flatMap(([firstId, goods, delivered]) =>
    steps.map(({ level, later }, step) => ({
      id: String(firstId + step),
      taskType: orderKind.smart,
      taskItems: [itemIdOf(goods, level)],
      rewardMagicnum: starRewardFor([[goods, level]]),
      rewardItems: step === 2 ? [itemIdOf(chains.power, 1)] : [],
      unlockCount: delivered + later,
    })),
  ),
} satisfies Tables;
