import { itemIdOf } from './chain';
import { orderKind } from './kinds';
import { snack } from './main-chains';
import type { Tables } from './rows';

/**
 * Fish that a snack of each level is worth. The worth more than doubles with each level, so that
 * merging pays.
 */
export const snackWorth = [2, 5, 11, 24, 52];

/**
 * Levels of the snacks that the cat's orders want. The keys are the last digits of the order ids.
 * The energy of one sitting is enough for any of these orders.
 */
const wishes = { 1: [3], 2: [2, 2], 3: [3, 1], 4: [3, 2], 5: [4] };

const orderRows = (idBase: number) =>
  Object.entries(wishes).map(([digit, levels]) => {
    const worth = levels.reduce((sum, level) => sum + (snackWorth[level - 1] ?? 0), 0);
    return {
      id: String(idBase + Number(digit)),
      taskType: orderKind.pet,
      taskItems: levels.map((level) => itemIdOf(snack, level)),
      time: 3600,
      bonus: 2 * worth,
      // Energy that the order takes from the pool which pays for future snacks.
      deduct: worth,
    };
  });

export const pet = {
  catTasks: orderRows(1720000),
  challengeCattasks: orderRows(1720100),
} satisfies Tables;
