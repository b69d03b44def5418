import '../../src/engine/host/node/environment';
import { itemIdOf } from '../../content/tables/chain';
import { flower } from '../../content/tables/main-chains';
import { BoardType } from '../../src/board/model/game-board-define';
import { ItemFactory } from '../../src/board/model/item-factory';
import { mergeBoardGridWith } from '../../src/board/model/merge-items';
import { PlayerManager } from '../../src/player/player-manager';
import { TaskState, TaskType } from '../../src/tasks/task-interface';
import { TaskManager } from '../../src/tasks/task-manager';
import { startWithEvent } from '../../tests/support/quiet-player';
import { mainBoard } from '../bot/board-snapshot';
import { type Measurements, ms } from './measure';

const ORDER = '40003';
const MERGES = 500;
const DELIVERIES = 300;

// All live events run, because many of them react to merges and deliveries.
const run = await startWithEvent('all', 20);
const grids = mainBoard().gameBoard.boardGrids;

const median = (times: number[]): number => times.sort((a, b) => a - b)[times.length >> 1] ?? 0;

function timeOfMerge(): number {
  const [from, to] = grids;
  if (!from || !to) throw new Error('The board has no cells.');
  const times = Array.from({ length: MERGES }, () => {
    for (const grid of [from, to]) grid.item = ItemFactory.createItem(itemIdOf(flower, 3));
    const start = performance.now();
    const merged = mergeBoardGridWith(mainBoard(), from, to);
    const time = performance.now() - start;
    if (!merged) throw new Error('Two equal items did not merge.');
    return time;
  });
  return median(times);
}

/**
 * Measures a delivery by delivering the same order again and again. The time to create its items
 * doesn't count.
 */
async function timeOfDelivery(): Promise<number> {
  const orders = TaskManager.instance.getTaskHandler(TaskType.MainTask);
  const times: number[] = [];
  while (times.length < DELIVERIES) {
    orders?.setTaskStateWithId(ORDER, TaskState.DoTasking);
    const order = orders?.getTaskById(ORDER);
    if (!order) throw new Error(`There is no order ${ORDER}.`);
    // Removes the rewards of earlier deliveries, which would fill the board.
    for (const grid of grids) if (grid.freeItem) grid.item = null;
    for (const { goodId } of order.taskItems) {
      const grid = grids.find(({ isEmpty }) => isEmpty);
      if (grid) grid.item = ItemFactory.createItem(goodId);
    }
    const start = performance.now();
    const delivery = TaskManager.instance.deliver(order, BoardType.MAIN, { x: 0, y: 0 });
    PlayerManager.forceSync();
    times.push(performance.now() - start);
    if (!delivery) throw new Error('The delivery was refused, because an item is missing.');
    await null;
  }
  return median(times);
}

const merge = timeOfMerge();
const delivery = await timeOfDelivery();
await run.close();

// Each of the two must fit into a single frame, which lasts 16 ms.
export const measurements: Measurements = {
  'a merge, without its animation': () => ms(merge, 0.5),
  'a delivery, saved and shown on the screen': () => ms(delivery, 8),
};
