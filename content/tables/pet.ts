import { itemOf } from './chain';
import { orderKind } from './kinds';
import { snack } from './main-chains';
import type { Tables } from './rows';

/** The fish that a snack of each level is worth: merging pays. */
export const snackWorth = [2, 5, 11, 24, 52];

/** Levels of the snacks. A sitting's energy brings enough for any of them. */
const wishes = [[3], [2, 2], [3, 1], [3, 2], [4]];

const ordersFrom = (firstId: number) =>
  wishes.map((levels, index) => {
    const worth = levels.reduce((sum, level) => sum + (snackWorth[level - 1] ?? 0), 0);
    return {
      id: String(firstId + index),
      taskType: orderKind.pet,
      taskItems: levels.map((level) => itemOf(snack, level)),
      time: 3600,
      bonus: 2 * worth,
      // Energy, taken from the pool of the snacks to come.
      deduct: worth,
    };
  });

export const pet = {
  catTasks: ordersFrom(1720001),
  challengeCattasks: ordersFrom(1720101),
} satisfies Tables;
