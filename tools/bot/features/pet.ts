import { ClientActivityType } from '../../../src/core/button-types';
import { FIRST_SNACK, SNACK_CHAIN } from '../../../src/events/pet/pet-define';
import { PetLimitTask } from '../../../src/events/pet/pet-limit-task';
import { isSnack, PetPassCardController } from '../../../src/events/pet/pet-pass-card-controller';
import { passOf } from '../../../src/passcard/model/pass-card-controller';
import { TaskType } from '../../../src/tasks/task-interface';
import { TaskManager } from '../../../src/tasks/task-manager';
import { type BoardSnapshot, FEW_EMPTY_CELLS } from '../board-snapshot';
import { defineBotFeature, type Move } from '../feature';
import { declareMoves } from '../move-names';
import { passTactics } from '../passes';
import { useItem } from './board';
import { explainRetiredItems } from './quiet-changes';

const named = declareMoves('pet', { all: ['feed the cat'] });

const FISH = 'fish for the cat';
const pet = () => PetPassCardController.instance;

/** Merges snacks, keeps those that the cat's order needs, and feeds the highest ones to the cat. */
export const feature = defineBotFeature((bot) => {
  const pass = passTactics(bot, 'pet', (touch) => touch.tapEntrance(ClientActivityType.PET_PASS));
  return {
    holdings: () => [[FISH, passOf('pet').recordOf(pet().activityId)?.exp ?? 0]],
    tactics: { collect: (board) => feedCat(board) ?? pass.whileBuying(), leisure: pass.atLeisure },
    explainChangesFromNow() {
      const { activityId } = pet();
      const orders = openOrders();
      return (open, move) => {
        if (pet().activityId !== activityId) {
          open.delete(FISH);
          explainRetiredItems(open, SNACK_CHAIN);
        }
        if (!activityId) return;
        open.explainGains([FIRST_SNACK], move?.productCount ?? 0);
        if (move?.name !== 'deliver') return;
        for (const { row } of orders.filter((order) => !openOrders().includes(order))) {
          // Another order of the cat may have expired meanwhile. It pays nothing.
          if (open.amount(FISH) >= row.bonus) open.explain([[FISH, row.bonus]]);
        }
      };
    },
    windows: { pet_use_prompt_view: (touch) => touch.tap('keep_btn') },
  };
});

/** Returns the cat's open orders. There is one on each board. */
const openOrders = (): PetLimitTask[] =>
  TaskManager.instance
    .getTaskHandler(TaskType.PetLimitTask)
    ?.getDoingTasks()
    .filter((order) => order instanceof PetLimitTask) ?? [];

export function feedCat({ free, emptyCells, wanted }: BoardSnapshot): Move | undefined {
  if (!pet().isActivityValid()) return undefined;
  const least = emptyCells < FEW_EMPTY_CELLS ? 1 : openOrders().length > 0 ? 5 : 4;
  const grid = free.find(
    ({ item }) => isSnack(item) && item.itemConfig.lv >= least && !wanted.has(item.itemId),
  );
  if (!grid) return undefined;
  const { itemId, itemConfig } = grid.item;
  return {
    ...useItem(grid),
    name: named('feed the cat'),
    change: [
      [itemId, -1],
      [FISH, itemConfig.useResnum],
    ],
  };
}
