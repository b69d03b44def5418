/*
 * Plays whole shifts through the real controller, with the clock moved by hand, and checks states,
 * prices, orders and payments. Before each test, a run of 7200 seconds starts, the player joins
 * it, and the board holds a single producer. The helpers build on each other: a shift must be open
 * before an order can be delivered, and its 900 seconds must pass before its result can be
 * settled.
 */
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { itemIdOf } from '../../../content/tables/chain';
import { kitchen, tree } from '../../../content/tables/main-chains';
import { passHours, startOfferRules } from '../../../tests/support/offer-rules';
import { board, cell } from '../../../tests/support/payload-rules';
import { setTestActivities } from '../../activities/set-test-activities';
import { boardRulesFeature } from '../../board/model/feature';
import { BoardType } from '../../board/model/game-board-define';
import { BornActionResult } from '../../board/model/item-define';
import { ItemFactory } from '../../board/model/item-factory';
import type { ProduceItem } from '../../board/model/produce-item';
import { itemBorn } from '../../board/model/use-items';
import { ShoptaskModel } from '../../config/models';
import { passFeature } from '../../passcard/model/feature';
import { passOf } from '../../passcard/model/pass-card-controller';
import { payFeature } from '../../platform/pay/feature';
import { SDKManager } from '../../platform/sdk-manager';
import { PlayerManager } from '../../player/player-manager';
import { ResourceType } from '../../player/resource-type';
import { pbMsg } from '../../protocol/messages';
import { ordersFeature } from '../../tasks/feature';
import { TaskRewardType } from '../../tasks/task-interface';
import { TaskManager } from '../../tasks/task-manager';
import { workshopFeature } from './feature';
import { fractionalStageCount } from './stages';
import { WorkshopController } from './workshop-controller';
import { WorkshopTaskState } from './workshop-data';
import { WorkshopTask } from './workshop-task';

const { LOADING, PREPARE, OPEN } = WorkshopTaskState;
const type = pbMsg.EnActivityType.ACTIVITY_TYPE_WORKSHOP;
const event = () => WorkshopController.instance;
const data = () => event().workshopData;
const balance = (resource: ResourceType) =>
  PlayerManager.instance.userResData.getResourceByType(resource);
const passSeconds = (seconds: number) => passHours(seconds / 3600);
const order = () =>
  TaskManager.instance.getAllDoingTasks(BoardType.MAIN).find((one) => one instanceof WorkshopTask);

/**
 * Opening a shift raises the day's count by one, so the count is first set one lower. With 4, the
 * shift runs as the fourth of the day and gets that shift's longer reload.
 */
function openShift(ofTheDay = 1): void {
  data().record.dayTaskOpenCount = ofTheDay - 1;
  expect(event().tryOpenTask()).toBe(true);
}

/**
 * Puts the needed items on the board from cell 1 on, because cell 0 holds the producer. Each call
 * looks up the open order anew, so repeated calls deliver successive orders.
 */
function deliver(): WorkshopTask {
  const task = order() as WorkshopTask;
  for (const [index, { goodId }] of task.taskItems.entries()) {
    cell(1 + index).item = ItemFactory.createItem(goodId);
  }
  expect(TaskManager.instance.deliver(task, BoardType.MAIN, { x: 0, y: 0 })).not.toBeNull();
  return task;
}

const deliverMany = (length: number) => Array.from({ length }, deliver);

beforeEach(() => {
  startOfferRules([boardRulesFeature, ordersFeature, payFeature, passFeature, workshopFeature]);
  vi.spyOn(SDKManager.Pay, 'hasPay', 'get').mockReturnValue(true);
  onTestFinished(() => void vi.restoreAllMocks());
  for (const grid of board().gameBoard.boardGrids) grid.item = null;
  cell(0).item = ItemFactory.createItem(itemIdOf(tree, 4));
  setTestActivities({ type, activityId: 1, closesIn: 7200 });
  // Without joining, isBetweenShifts stays false and no shift can open.
  event().participate();
});

// biome-ignore format: a table
test.each([
  // shift of the day, seconds since it opened → state, price, state after a restart
  [1,  700, OPEN,    0,  OPEN],
  [1,  900, PREPARE, 0,  PREPARE],
  [3,  910, LOADING, 5,  LOADING],
  [4,  700, OPEN,    0,  OPEN],
  [4, 1430, LOADING, 2,  LOADING],
  [9, 1500, PREPARE, 0,  PREPARE],
])('shift %i of the day, %i seconds after it opened: state %i, %i diamonds to open the next one early', (shift, seconds, state, price, restarted) => {
  // Shift 1 is ready at 900 seconds because the reload runs from the opening, not from the end of
  // the shift. Shift 9 is ready at 1500 although shift 4 still reloads at 1430, which shows that
  // the reload stops growing.
  openShift(shift);
  passSeconds(seconds);
  const { record, expectedShiftState } = data();
  // The last value is computed afresh from the saved times, as it would be after a restart, and
  // must agree with the saved state.
  expect([record.state, data().openTaskConsume(), expectedShiftState]).toEqual([state, price, restarted]);
  expect(order() !== undefined).toBe(state === OPEN);
});

test('orders never run out, can all be made, and each shift starts with the first order of a group', () => {
  openShift();
  const orders = deliverMany(30);
  // The last order marked as first of its group is number 0, so none of the other 29 starts a
  // group again.
  expect(orders.map((one) => one.isGroupFirstTask()).lastIndexOf(true)).toBe(0);
  const chains = orders.map(({ taskId }) => ShoptaskModel.getModelById(taskId)?.Sources);
  expect(new Set(chains)).toEqual(new Set([tree.id]));
  const bells = orders.reduce((sum, { points }) => sum + points, 0);
  expect(data().earnedInShift(TaskRewardType.WorkshopPassValue)).toBe(bells);
  expect(passOf('workshop').passCardValue).toBe(bells);
  passSeconds(900);
  // An unpaid result blocks the next opening, so it has to be settled first.
  event().settleShift();
  openShift(2);
  expect([order()?.isGroupFirstTask(), data().record.rewardDatas]).toEqual([true, []]);
});

test("only the order's producers never run empty, and only during the shift", () => {
  const tap = (index: number) => {
    const producer = cell(index).item as ProduceItem;
    // Empties the store first, so that a tap can succeed only through the endless store of the
    // shift.
    while (producer.canProduce) producer.minusProduceCount(1);
    return itemBorn(board(), cell(index)).actionResult;
  };
  openShift();
  cell(20).item = ItemFactory.createItem(itemIdOf(kitchen, 4));
  // The orders ask for the tree's chain, so the kitchen in cell 20 gets no endless store.
  expect([tap(0), tap(20)]).toEqual([BornActionResult.Success, BornActionResult.ItemNoStore]);
  passSeconds(900);
  expect(tap(0)).toBe(BornActionResult.ItemNoStore);
});

test('an early opening is paid once, and refused without enough diamonds', () => {
  const { userResData } = PlayerManager.instance;
  userResData.minusResource(ResourceType.Diamond, balance(ResourceType.Diamond));
  openShift(4);
  // The shift has been over for 10 seconds, and the workshop is still reloading, so opening costs
  // diamonds.
  passSeconds(910);
  expect(event().tryOpenTask()).toBe(false);
  userResData.addResource(ResourceType.Diamond, 25);
  // The second call fails before any payment, because a shift is already running. Only one price
  // of 10 is taken: 25 - 10 = 15.
  expect([event().tryOpenTask(), event().tryOpenTask()]).toEqual([true, false]);
  expect(balance(ResourceType.Diamond)).toBe(15);
});

test('the result of a shift is paid once, after its end and before the next shift', () => {
  openShift();
  deliverMany(11);
  // Nothing can be settled while the shift is still open, even with 11 orders delivered.
  expect(event().settleShift()).toEqual([]);
  passSeconds(900);
  expect(event().tryOpenTask()).toBe(false);
  const energy = balance(ResourceType.Power);
  event().settleShift();
  // The first call has set the number of orders to 0, so this one finds nothing to pay.
  event().settleShift();
  expect([balance(ResourceType.Power) - energy, event().tryOpenTask()]).toEqual([7, true]);
});

test('the end of a run pays for the shift that it cuts short', () => {
  openShift();
  deliverMany(4);
  const energy = balance(ResourceType.Power);
  // The run closes with the shift still open. The payment depends only on the number of delivered
  // orders here, not on needSettle, which would be false.
  setTestActivities({ type, activityId: 1, closesIn: -1 });
  expect([balance(ResourceType.Power) - energy, order()]).toEqual([3, undefined]);
});

test('no shift opens in the last five minutes of a run', () => {
  // Leaves 299 seconds, one less than the 300 that an opening requires.
  passSeconds(7200 - 299);
  expect(event().tryOpenTask()).toBe(false);
});

// biome-ignore format: a table
test.each([
  // Columns: number of the shift on its day; seconds from the shift's end to the event's close;
  // whether another shift follows; whether diamonds can open that shift early.
  [4, 905, true,  true],
  [4, 890, false, false],
  [3, 890, true,  false],
  [3, 590, false, false],
])('after shift %i, %i seconds before the close, another one follows: %s, early for diamonds: %s', (shift, left, comes, isSold) => {
  // Enough diamonds for any row, so that a refusal can only come from the time left.
  PlayerManager.instance.userResData.addResource(ResourceType.Diamond, 99);
  // With 905 seconds left, the shift opens after 5395 seconds and ends at 6295, which is 905
  // before 7200.
  passSeconds(7200 - 900 - left);
  openShift(shift);
  passSeconds(900);
  // The order matters: tryOpenTask comes last because a success would change both getters. In the
  // third row, the next shift still comes by itself, but 890 seconds are too few for a whole one,
  // so it isn't sold.
  const seen = [event().isBetweenShifts, event().canOpenShiftEarly, event().tryOpenTask()];
  expect(seen).toEqual([comes, isSold, isSold]);
});

test('the last shift ends with the run', () => {
  // With 313 seconds left, a shift may still open, but its full 900 seconds would pass the close,
  // so the earlier time wins.
  passSeconds(7200 - 313);
  openShift();
  expect(event().shiftEndTime).toBe(event().activity?.endOpenTime);
});

test('only the first share of a day pays', () => {
  // This run has to outlast the 24 hours below, since a closed event pays no share reward. The run
  // from the setup would close after two hours.
  setTestActivities({ type, activityId: 1 });
  const shares = () => [event().payShareReward().length, event().payShareReward().length];
  expect(shares()).toEqual([1, 0]);
  passHours(24);
  expect(shares()).toEqual([1, 0]);
});

test("the bar of a shift's result runs evenly from stage to stage", () => {
  // One order of the four for the first stage gives 0.25, and 13 orders lie halfway between stages
  // 2 and 3. The bar is full at 24, so 40 gives 4 as well.
  expect([1, 4, 13, 24, 40].map(fractionalStageCount)).toEqual([0.25, 1, 2.5, 4, 4]);
});
