/*
 * Checks the pet event's snack pool, orders and ending, mostly through the hooks and managers that
 * the game itself uses. `beforeEach` starts the event anew, so a test can set `hadGift` or
 * `scorePool` without affecting the next one. Results are read from the pool, the board and the
 * order handler. Tests about a cup register its board in `BoardController.boardDatas` themselves,
 * because orders on an unregistered board are skipped when timeouts are checked.
 */
import { beforeEach, expect, test } from 'vitest';
import { itemIdOf } from '../../../content/tables/chain';
import { snack } from '../../../content/tables/main-chains';
import { passHours } from '../../../tests/support/offer-rules';
import { board, cell, putFlower, startPayloadEvent } from '../../../tests/support/payload-rules';
import type { BaseItem } from '../../board/model/base-item';
import { BoardController } from '../../board/model/board-controller';
import { BoardData } from '../../board/model/board-data';
import { BoardExtraBornController } from '../../board/model/board-extra-born-controller';
import { bornResult } from '../../board/model/born-result';
import { BoardType } from '../../board/model/game-board-define';
import { ItemFactory } from '../../board/model/item-factory';
import type { ResourceItem } from '../../board/model/item-kinds';
import { putItemInBoard } from '../../board/model/move-items';
import { sellItem } from '../../board/model/operate-items';
import { boardHooks } from '../../board/model/ports';
import { starOrEnergyItemReplacing } from '../../board/model/retire-chains';
import { TickManager } from '../../core/tick-manager';
import { PlayerManager } from '../../player/player-manager';
import { ResourceType } from '../../player/resource-type';
import { pbMsg } from '../../protocol/messages';
import { ordersFeature } from '../../tasks/feature';
import { TaskState, TaskType } from '../../tasks/task-interface';
import { TaskManager } from '../../tasks/task-manager';
import { petFeature } from './feature';
import { PetPassCardController } from './pet-pass-card-controller';

const { MAIN, CUP, CHEF } = BoardType;
const pet = () => PetPassCardController.instance;
const resources = () => PlayerManager.instance.userResData;
/**
 * Spends through the player's resources, so the pool is filled by the event's `energySpent`
 * listener and not by the test.
 */
const spend = (cost: number) => resources().minusResource(ResourceType.Power, cost);

function putSnack(level: number): void {
  cell(0).item = ItemFactory.createItem(itemIdOf(snack, level));
}

beforeEach(() =>
  startPayloadEvent([ordersFeature, petFeature], pbMsg.EnActivityType.ACTIVITY_TYPE_PET),
);

// biome-ignore format: a table
test.each([
  // free snack already given, pool before, energy spent, free cells, board → snacks, pool after
  [false, 0,  1, 9, MAIN, 1, 1],
  [true,  6,  1, 9, MAIN, 0, 7],
  [true,  7,  1, 9, MAIN, 1, 0],
  [true,  30, 2, 4, MAIN, 1, 24],
  [true,  30, 2, 3, MAIN, 0, 32],
  [false, 30, 1, 9, CHEF, 0, 31],
])('snacks that come with a product: free one given %s, pool %i, %i energy, %i free cells, board %i', (hadGift, scorePool, cost, room, type, ...after) => {
  Object.assign(pet().data, { hadGift, scorePool });
  // Puts flowers in the cells from `room` onwards and leaves cells 0 to `room` - 1 alone, which
  // sets how much space a snack finds.
  for (let index = room; index < board().gameBoard.boardGrids.length; index++) putFlower(index, 1);
  // The energy reaches the pool before a snack is paid for. A snack costs 8 here: 7 + 1 pays for
  // one and leaves 0, while 6 + 1 stays at 7 and gives none. The free snack in the first row
  // leaves the 1 untouched.
  spend(cost);
  const extras = BoardExtraBornController.extraBornEvents.collect(type, bornResult(cell(0), {}));
  // On the board without cat orders no snack appears, yet the pool still grows from 30 to 31.
  expect([extras.length, pet().data.scorePool]).toEqual(after);
});

// A snack of level n is worth 8 × 2^(n - 1), and half comes back: 8 / 2 = 4 for level 1, and 64 /
// 2 = 32 for level 4.
test.each([
  [1, 4],
  [4, 32],
])('selling a snack of level %i returns %i points to the pool', (level, pool) => {
  putSnack(level);
  // Array elements are evaluated from left to right, so the pool is read after the sale.
  expect([sellItem(board(), cell(0)), pet().data.scorePool]).toEqual([true, pool]);
});

test("a cup's board has snacks and cat orders, too, and at the end the stars for its snacks wait in the main board's box", () => {
  const cup = new BoardData(CUP);
  BoardController.boardDatas.set(CUP, cup);
  BoardController.enterBoard(CUP);
  const extras = BoardExtraBornController.extraBornEvents.collect(CUP, bornResult(cell(0), {}));
  const item = ItemFactory.createItem(extras[0]?.itemIds[0] ?? '') as BaseItem;
  const { putGrid } = putItemInBoard(cup, item, { x: 0, y: 0 });
  // Has to follow the collecting of the extras, which sets `hadGift`. Without that flag,
  // `openNewTasks` returns no order.
  TaskManager.instance.autoOpenTasks(CUP);
  expect(putGrid?.item).toBe(item);
  const petOrdersOn = (type: BoardType) =>
    TaskManager.instance
      .getAllDoingTasks(type)
      .filter((one) => one.taskType === TaskType.PetLimitTask);
  expect([petOrdersOn(CUP).length, petOrdersOn(MAIN).length]).toEqual([1, 0]);
  // Long enough for the event to end, which takes the snack off the cup's board.
  passHours(25);
  const box = PlayerManager.instance.userData.unclaimedData.unclaimedItemData;
  expect([putGrid?.item, box.countOf(starOrEnergyItemReplacing(item.itemId))]).toEqual([null, 1]);
});

test('an order that is ready in a cup waits there, while the cat places new orders on the main board', () => {
  const cup = new BoardData(CUP);
  BoardController.boardDatas.set(CUP, cup);
  // Set by hand because the cat places no orders before the first snack.
  pet().data.hadGift = true;
  TaskManager.instance.autoOpenTasks(CUP);
  const handler = TaskManager.instance.getTaskHandler(TaskType.PetLimitTask);
  const [order] = handler?.getDoingTasks() ?? [];
  // Puts everything that the order asks for on the cup's board, so that the order is ready.
  for (const { goodId } of order?.taskItems ?? []) {
    putItemInBoard(cup, ItemFactory.createItem(goodId) as BaseItem, { x: 0, y: 0 });
  }
  // Acts like a player who has left the cup. The order can't be checked now, so it has to be kept
  // even when its time is up.
  BoardController.boardDatas.delete(CUP);
  passHours(4);
  TaskManager.instance.autoOpenTasks(MAIN);
  // The waiting cup order doesn't block the new one, since the limit of one order is applied per
  // board.
  expect(handler?.getDoingTasks()).toEqual([order, expect.anything()]);
  BoardController.boardDatas.set(CUP, cup);
  // With the cup's board back, the order can be checked again, and it has to survive because its
  // snacks are there.
  passHours(0);
  expect(handler?.getDoingTasksOn(CUP)).toEqual([order]);
});

test('feeding a snack needs confirmation only while the board has no more of them than the order needs', () => {
  const handler = TaskManager.instance.getTaskHandler(TaskType.PetLimitTask);
  handler?.setTaskStateWithId('1720002', TaskState.DoTasking);
  const [{ goodId = '' } = {}, second] = handler?.getTaskById('1720002')?.taskItems ?? [];
  // The order wants two of the same snack, which the counts below depend on.
  expect(second?.goodId).toBe(goodId);
  // Each round adds one more equal snack and then asks about the first. A snack is spare when
  // there are more than the order wants: 1 > 2 and 2 > 2 are false, so confirmation is needed,
  // while 3 > 2 is true.
  const asks = [0, 1, 2].map((index) => {
    cell(index).item = ItemFactory.createItem(goodId);
    return boardHooks.asksBeforeUse.some(cell(0).item as ResourceItem);
  });
  expect(asks).toEqual([true, true, false]);
});

test("spending infinite energy doesn't fill the pool", () => {
  resources().infinitePowerEndTime = TickManager.timestamp + 60;
  // The first value shows that the spending itself succeeded, so the empty pool isn't just the
  // result of a refused payment.
  expect([spend(8), pet().data.scorePool]).toEqual([true, 0]);
});

test('the end of the event turns snacks into stars, and energy no longer fills the pool', () => {
  putSnack(3);
  passHours(25);
  // Spent after the end on purpose: the listener that fills the pool must be gone by now.
  spend(8);
  expect(cell(0).item?.itemId).toBe(starOrEnergyItemReplacing(itemIdOf(snack, 3)));
  // `hadGift` is false again as well, so the first snack of the next run is free.
  expect(pet().data).toMatchObject({ activityId: '', scorePool: 0, hadGift: false });
});
