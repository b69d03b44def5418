import { itemIdOf } from './chain';
import { orderKind } from './kinds';
import { snack } from './main-chains';
import type { Tables } from './rows';

/** The fish that a snack of each level is worth: merging pays. */
export const snackWorth = [2, 5, 11, 24, 52];

/** By the last digit of the ids, the levels of the snacks. A sitting's energy brings enough for any of them. */
const wishes = { 1: [3], 2: [2, 2], 3: [3, 1], 4: [3, 2], 5: [4] };

const ordersFrom = (idBase: number) =>
  Object.entries(wishes).map(([digit, levels]) => {
    const worth = levels.reduce((sum, level) => sum + (snackWorth[level - 1] ?? 0), 0);
    return {
      id: String(idBase + Number(digit)),
      taskType: orderKind.pet,
      taskItems: levels.map((level) => itemIdOf(snack, level)),
      time: 3600,
      bonus: 2 * worth,
      // Energy, taken from the pool of the snacks to come.
      deduct: worth,
    };
  });

export const pet = {
  catTasks: ordersFrom(1720000),
  challengeCattasks: ordersFrom(1720100),
} satisfies Tables;
