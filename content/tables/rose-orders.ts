import { itemIdOf } from './chain';
import { orderKind } from './kinds';
import * as chains from './main-chains';
import { levelWorthTaps, type Wanted, worthInTaps } from './order-cost';
import type { Tables } from './rows';

const { flower, fruit, dessert, meal, clothes, bags, wood, gadget, sea, tea } = chains;
const goods = [flower, dessert, clothes, fruit, wood, meal, bags, sea, gadget, tea];

/**
 * Cost of each wanted item, in taps. The next rose order appears at once, so if orders were small,
 * players would do nothing else.
 */
const sizes = [[32], [24, 16], [32, 24]];
export const TAPS_PER_ROSE = 14;

const wants = sizes.flatMap((_, round) =>
  goods.map((_, place) =>
    (sizes[(place + round) % sizes.length] ?? []).map((taps, slot): Wanted => {
      const chain = goods[(place + slot * (round + 1)) % goods.length] ?? flower;
      return [chain, levelWorthTaps(chain, taps)];
    }),
  ),
);

/**
 * Orders of the rose pass. They appear in this order again and again. Orders that the player can't
 * make yet are skipped.
 */
export const roseOrders = {
  snowtasks: wants.map((wanted, index) => ({
    id: String(47001 + index),
    taskType: orderKind.rose,
    taskItems: wanted.map(([chain, level]) => itemIdOf(chain, level)),
    taskBonus: Math.round(wanted.reduce((sum, one) => sum + worthInTaps(one), 0) / TAPS_PER_ROSE),
  })),
} satisfies Tables;
