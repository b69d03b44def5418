/*
 * Plays the cup events through the same controllers as the game and checks what the player then
 * holds: orders, boards, boxes, the pass, diamonds and trophies. Each test starts with freshly
 * started rules and one open run of the summer cup, and then moves through short helpers that
 * begin a challenge, fill and deliver an order, or let hours pass. A delivery works on the current
 * cup, so a test has to begin or enter a cup first. The number of the last run is shared by all
 * tests and only grows, so that a new run is never taken for an earlier one.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { cups as cupRows } from '../../../content/tables/cup-board';
import { BUBBLE_LIFE } from '../../../content/tables/tunables';
import { passHours, reopenGameAfter, startOfferRules } from '../../../tests/support/offer-rules';
import { setTestActivities } from '../../activities/set-test-activities';
import type { BaseItem } from '../../board/model/base-item';
import { BoardController } from '../../board/model/board-controller';
import type { BoardData } from '../../board/model/board-data';
import { dropItem } from '../../board/model/drag-items';
import { boardRulesFeature } from '../../board/model/feature';
import { GameBoardBubble } from '../../board/model/game-board-bubble';
import { BoardType } from '../../board/model/game-board-define';
import { ItemFactory } from '../../board/model/item-factory';
import { offersFor } from '../../board/model/item-offers';
import { putItemInBoard } from '../../board/model/move-items';
import { boardHooks } from '../../board/model/ports';
import { ProduceItem } from '../../board/model/produce-item';
import { itemBorn } from '../../board/model/use-items';
import { SummerTaskModel } from '../../config/models';
import { actsSinceAppStart } from '../../core/acts';
import { DAY } from '../../core/calendar-time';
import { attachDuringTest } from '../../core/stub-port';
import { TickManager } from '../../core/tick-manager';
import { passFeature } from '../../passcard/model/feature';
import { passOf } from '../../passcard/model/pass-card-controller';
import { createTicket, PassReward } from '../../passcard/model/pass-define';
import { payIdOf } from '../../passcard/model/pass-settings';
import { FunctionsUtils } from '../../player/functions-utils';
import { PlayerManager } from '../../player/player-manager';
import { GetType, ResourceType } from '../../player/resource-type';
import { pbMsg } from '../../protocol/messages';
import { orderGranted } from '../../store/fulfilment/ports';
import { ordersFeature } from '../../tasks/feature';
import { TaskRewardType, TaskType } from '../../tasks/task-interface';
import { TaskManager } from '../../tasks/task-manager';
import { CupAchieveTaskController } from './cup-achieve-task-controller';
import { CupController } from './cup-controller';
import type { CupData } from './cup-data';
import { CupAchieveTaskType, CupId } from './cup-define';
import { cupFeature } from './feature';
import { cupHooks } from './ports';
import { UserCupDataModel } from './user-cup-data-model';

const { SUMMER, WINTER } = CupId;
const { CUP, MAIN } = BoardType;
const ORIGIN = { x: 0, y: 0 };
/**
 * Items of the summer cup. The medal is a token, which a restart of the challenge removes; the
 * banana stays. One stars item is worth 8 cup stars.
 */
const [MEDAL, BANANA, STARS] = ['1610061', '1610011', '1610033'];
/**
 * The flower can't be put on a cup's board, but the snack can.
 */
const [FLOWER, SNACK] = ['10051', '10291'];

/**
 * These are functions because the game starts only in `beforeEach`. A constant would be read while
 * the module loads, before that.
 */
const cups = () => CupController.instance;
const cupOf = (cupId: string) => cups().userCupData.getCupData(cupId) as CupData;
const data = () => PlayerManager.instance.userData;
const orders = () => TaskManager.instance.getAllDoingTasks(CUP);
/**
 * Returns the cell that took the item, or null if the board refuses it. A refused item isn't lost:
 * it goes to the box of its own cup, or to the player's unclaimed items.
 */
const put = (board: BoardData, itemId: string) =>
  putItemInBoard(board, ItemFactory.createItem(itemId) as BaseItem, ORIGIN).putGrid;

let runs = 0;
/**
 * Times are relative to now, so a negative one lies in the past. The default id is counted up only
 * if the caller passes none; a test that passes `runs` changes the times of the same run instead
 * of opening another.
 */
function run(closesIn = 5 * DAY, opensIn = -60, activityId = ++runs): void {
  const type = pbMsg.EnActivityType.ACTIVITY_TYPE_CHALLENGE_CUP;
  setTestActivities({ type, activityId, activityParam: SUMMER, opensIn, closesIn });
}

/**
 * Ignores whether the challenge could start. For a cup that is already won, this only enters it
 * again, which the table of states below relies on.
 */
function begin(cupId: string): void {
  cups().startCupActivity(cupId);
  cups().switchCupAndSettle(cupId);
  BoardController.enterBoard(CUP);
}

/** Puts the items that the first order of this type needs on the board, and delivers the order. */
function deliver(type: TaskType) {
  const order = orders().find(({ taskType }) => taskType === type);
  if (!order) return null;
  // The goods must lie on the board of the current cup, because the order is delivered from there.
  for (const { goodId } of order.taskItems) put((cups().curCupData as CupData).boardData, goodId);
  return TaskManager.instance.deliver(order, CUP, ORIGIN);
}

/**
 * Gives the player the paid track of the summer cup's pass, as the server does after a purchase.
 * Some tests call this after the run has ended.
 */
function deliverTrack(): void {
  // The ticket names the summer cup itself, so the track finds its pass even if the player is in
  // another cup or in none.
  const itemId = createTicket(payIdOf('cup', PassReward.Middle), SUMMER);
  const type = pbMsg.EnRewardType.REWARD_TYPE_NATIONAL_PASS;
  FunctionsUtils.takePbReward(pbMsg.RewardItem.create({ type, itemId, amount: 1 }));
}

/**
 * The table test calls each step with the cup's id. `next run` therefore wraps `run`, which would
 * otherwise take the id for its closing time.
 */
const steps = {
  begin,
  win: () => deliver(TaskType.CupLimitTask),
  leave: () => cups().switchCupAndSettle(''),
  '2 days': () => passHours(48),
  'next run': () => run(),
};

// Only the summer cup depends on a run. The winter cup can begin without one.
beforeEach(() => {
  startOfferRules([boardRulesFeature, ordersFeature, passFeature, cupFeature]);
  run();
});

test('a great order that became ready too late is no longer ready when the next challenge begins', () => {
  begin(WINTER);
  const great = orders().find(({ taskType }) => taskType === TaskType.CupLimitTask)!;
  for (const { goodId } of great.taskItems) put(cupOf(WINTER).boardData, goodId);
  TaskManager.instance.refreshTasks(CUP);
  // Makes sure that the order really was ready. Without this, the last check would also pass for
  // an order that never had its goods.
  expect(great.checkTaskComplete()).toBe(true);
  // A challenge still lasts after 48 hours and is over after 96, as the table below shows.
  passHours(96);
  const isReady: boolean[] = [];
  // Looks at the order at the moment when listeners hear of the new challenge, since a later look
  // could miss a short time in which it still counts as ready. The single entry in the result also
  // shows that the hook is called once.
  attachDuringTest(cupHooks.challengeStarted, () => isReady.push(great.checkTaskComplete()));
  cups().startCupActivity(WINTER);
  expect(isReady).toEqual([false]);
});

// The summer cup's run closes after five days, and disappears a day later.
// biome-ignore format: a table
test.each([
  [WINTER, [],                                                      'new',         true,  false],
  [WINTER, ['begin', '2 days'],                                     'challenging', false, false],
  [WINTER, ['begin', '2 days', '2 days'],                           'lost',        true,  false],
  [WINTER, ['begin', '2 days', '2 days', 'win'],                    'lost',        true,  false],
  [WINTER, ['begin', '2 days', '2 days', 'begin', 'win'],           'won',         false, true],
  [WINTER, ['begin', 'win', '2 days', '2 days', 'begin'],           'won',         false, true],
  [WINTER, ['begin', 'win', 'leave', '2 days', 'next run'],         'won',         false, true],
  [SUMMER, ['2 days', '2 days', 'begin', '2 days'],                 'lost',        false, false],
  [SUMMER, ['2 days', '2 days', 'begin', '2 days', 'leave'],        'new',         false, false],
  [SUMMER, ['begin', 'win', 'leave', '2 days', '2 days', 'next run'], 'new',       true,  true],
] as const)('cup %s after %j is %s; can begin: %s, trophy: %s', (cupId, taken, ...expected) => {
  // For example, the summer challenge that begins on day 4 loses its run on day 5. On day 6 it is
  // lost and can't begin again, and leaving the cup settles it to "new". A trophy outlasts this:
  // in the last row the cup is new, but still taken.
  for (const step of taken) steps[step](cupId);
  const { state, isCupTaken } = cupOf(cupId);
  expect([state, cups().canOpenCupActivity(cupId), isCupTaken]).toEqual(expected);
});

test('a cup that is won again in a later run gives a better chest, because the player already has its theme', () => {
  const { unclaimedItemData } = data().unclaimedData;
  const chests = () => ['10185', '10186'].map((itemId) => unclaimedItemData.countOf(itemId));
  begin(SUMMER);
  deliver(TaskType.CupLimitTask);
  expect(chests()).toEqual([1, 0]);
  cups().switchCupAndSettle('');
  // Four days and a new run id let the cup begin afresh, while the trophy of the first win
  // remains.
  passHours(96);
  run();
  begin(SUMMER);
  deliver(TaskType.CupLimitTask);
  // The first chest is still unclaimed, so the second win must add the better one and leave the
  // count of the other at 1.
  expect(chests()).toEqual([1, 1]);
});

test('no challenge begins below the required level, or before its run opens', () => {
  // The run opens only in the future, so the summer cup is passed over and the winter cup is the
  // first on offer.
  run(5 * DAY, 60);
  expect([cups().startCupActivity(SUMMER), cups().getFristCupData()?.cupId]).toEqual([
    false,
    WINTER,
  ]);
  // At this level the winter cup is refused too, and no cup is left to offer.
  data().playerData.level = 11;
  expect([cups().startCupActivity(WINTER), cups().getFristCupData()]).toEqual([false, null]);
});

test('orders give tokens only during a challenge, and a restart removes the tokens and nothing else', () => {
  const summer = cupOf(SUMMER);
  begin(SUMMER);
  deliver(TaskType.CupTask);
  expect([summer.box.countOf(MEDAL), passOf('cup').passCardValue]).toEqual([1, 4]);
  expect(data().resData.getResourceByType(ResourceType.CupStar)).toBe(4);
  const [medal, banana] = [MEDAL, BANANA].map((itemId) => put(summer.boardData, itemId));
  // After 73 hours the challenge is over, but the run of 120 hours is still open. Orders can thus
  // be delivered without a challenge, and the cup can begin again.
  passHours(73);
  deliver(TaskType.CupTask);
  expect(summer.box.countOf(MEDAL)).toBe(1);
  cups().startCupActivity(SUMMER);
  // `medal` and `banana` are cells, so they show what lies there after the restart. The medal is
  // gone from both the board and the box.
  expect([medal?.item, banana?.item?.itemId, summer.box.countOf(MEDAL)]).toEqual([null, BANANA, 0]);
  expect(summer.box.count).toBe(2);
});

test('a table row with the type of other orders opens no order, because it could be delivered again and again', () => {
  const [first, ...others] = SummerTaskModel.modelsArray;
  SummerTaskModel.replaceModels([{ ...first!, taskType: TaskType.CupSmartTask }, ...others]);
  // The game is opened again after the table has changed, so that the orders come from the changed
  // row.
  reopenGameAfter(0);
  begin(SUMMER);
  // Delivers twice, because an order of this type can return. If none is open, the entry is
  // undefined, which does no harm to the check.
  const delivered = [1, 2].map(() => deliver(TaskType.CupSmartTask)?.task.taskId);
  expect(delivered).not.toContain(first?.id);
});

test('the juicer turns a fruit into two drinks', () => {
  const { boardData } = cupOf(SUMMER);
  begin(SUMMER);
  const [kiwi, juicer] = ['1610013', '1610071'].map((itemId) => put(boardData, itemId));
  dropItem(boardData, kiwi!, juicer!);
  const made = boardData.gameBoard.freeItems.filter(({ itemId }) => itemId === '1610052');
  // The drinks are new items on the board, and the juicer stays in its cell for the next fruit.
  expect([made.length, juicer?.item?.itemId]).toEqual([2, '1610071']);
});

test('items and orders stay with their own cup, and items of the main board with the main board', () => {
  begin(SUMMER);
  const ofSummer = orders();
  begin(WINTER);
  expect(orders().filter((order) => ofSummer.includes(order))).toEqual([]);
  // An order of the main board must not pay points for the cup's pass, even while a cup is
  // current.
  expect(TaskManager.instance.rewardCondition(TaskRewardType.CupPassValue, MAIN)).toBe(false);
  data().unclaimedData.addItem(BANANA, GetType.None);
  expect(put(BoardController.boardDatas.get(MAIN) as BoardData, BANANA)).toBeNull();
  expect(put(cupOf(WINTER).boardData, FLOWER)).toBeNull();
  // One banana was added to the unclaimed items and one was refused by the main board. Both end up
  // in the summer cup's box, although the winter cup is current.
  expect([cupOf(SUMMER).box.countOf(BANANA), cupOf(WINTER).box.count]).toEqual([2, 0]);
  expect(data().unclaimedData.unclaimedItemData.countOf(FLOWER)).toBe(1);
  cups().switchCupAndSettle(SUMMER);
  expect(orders()).toEqual(ofSummer);
});

test('the end of a run pays the waiting rewards once, and clears the record of the cup', () => {
  const diamonds = () => data().resData.getResourceByType(ResourceType.Diamond);
  const before = diamonds();
  begin(SUMMER);
  deliver(TaskType.CupTask);
  passOf('cup').addExpAndUplevel(passOf('cup').levels.totalPointsToReach(3));
  CupAchieveTaskController.instance.tryAddValue(CupAchieveTaskType.CONSUME_POWER, 200);
  put(cupOf(SUMMER).boardData, SNACK);
  put(cupOf(SUMMER).boardData, STARS);
  cupOf(SUMMER).box.addItem(STARS, 2);
  cups().switchCupAndSettle('');
  // Read only after the delivery, whose own stars must not count as part of the payment at the
  // end.
  const stars = () => data().resData.getResourceByType(ResourceType.CupStar);
  const earned = stars();
  const left: string[] = [];
  attachDuringTest(boardHooks.itemLeft, ({ itemId }) => left.push(itemId));
  // The run closes after 5 days and disappears after 6, so one more hour is surely past its end.
  passHours(6 * 24 + 1);
  run();
  // The hook must report the item, because a listener then pays the points that a butterfly on the
  // item carries.
  expect(left).toContain(SNACK);
  // The pass levels give 2 diamonds and the energy achievement 5. One stars item lay on the board
  // and two were in the box, which makes 3 times 8 stars.
  expect([diamonds() - before, stars() - earned]).toEqual([2 + 5, 3 * 8]);
  expect(data().unclaimedData.unclaimedItemData.countOf(SNACK)).toBe(1);
  expect(data().cupData.serialization()).toMatchObject({ cupDatas: [], achieveDatas: [] });
  deliverTrack();
  // The record of the run is already cleared, so the late track is paid out as 120 diamonds. The
  // pass of the next run must not count as paid because of it.
  expect(diamonds() - before).toBe(2 + 5 + 120);
  begin(SUMMER);
  const pass = passOf('cup');
  expect([orders()[1]?.taskId, pass.level, pass.getPaied(PassReward.Middle)]).toEqual([
    ...['1640001', 1, false],
  ]);
});

test.each([SUMMER, ''])(
  'a pass track that arrives after the run, but before the cup is settled, still brings its full price; current cup: "%s"',
  (cupId) => {
    const diamonds = () => data().resData.getResourceByType(ResourceType.Diamond);
    begin(SUMMER);
    passOf('cup').addExpAndUplevel(1);
    cups().switchCupAndSettle(cupId);
    const before = diamonds();
    // Only the clock jumps, as after a long sleep: no `secondPassed` has told the game that the run
    // is over.
    TickManager.syncTimestamp(TickManager.timestamp + 7 * DAY);
    deliverTrack();
    passHours(1);
    cups().switchCupAndSettle('');
    // Exactly 120 shows that the track is paid once: it is neither lost when the cup is settled
    // nor paid a second time.
    expect([diamonds() - before, cupOf(SUMMER).state]).toEqual([120, 'new']);
  },
);

test('a pass track that was bought survives if its run seems over for a while', () => {
  begin(SUMMER);
  deliverTrack();
  cups().switchCupAndSettle('');
  // The same id first gets times in the past and then an open period again, so this is still the
  // run for which the track was bought.
  run(-2 * DAY, -6 * DAY, runs);
  run(5 * DAY, -60, runs);
  begin(SUMMER);
  expect(passOf('cup').getPaied(PassReward.Middle)).toBe(true);
});

test('a closed cup takes no energy, leads the player out, and then pays the waiting rewards', () => {
  const diamonds = () => data().resData.getResourceByType(ResourceType.Diamond);
  const energy = () => data().resData.getResourceByType(ResourceType.Power);
  // Closes after one day. The 25 hours below thus reach a cup that is closed but hasn't
  // disappeared yet.
  run(DAY);
  begin(SUMMER);
  passOf('cup').addExpAndUplevel(passOf('cup').levels.totalPointsToReach(3));
  const led = vi.fn();
  attachDuringTest(cupHooks.playerMustLeave, led);
  const { boardData } = cupOf(SUMMER);
  const producer = boardData.gameBoard.boardGrids.find(({ item }) => item instanceof ProduceItem);
  const [before, had] = [diamonds(), energy()];
  expect(itemBorn(boardData, producer!).bornItem).not.toBeNull();
  expect(energy()).toBeLessThan(had);
  passHours(25);
  const left = energy();
  expect([itemBorn(boardData, producer!).bornItem, energy()]).toEqual([null, left]);
  // The closed cup doesn't offer to refill a resting producer for diamonds either.
  const resting = Object.assign(producer!.item as ProduceItem, { produceCount: 0 });
  resting.recover();
  expect([resting.isWaitingForRefill, offersFor(boardData, resting)]).toEqual([true, []]);
  // The player is led out once, and nothing is paid while the cup is still current. Leaving it is
  // what pays the 2 diamonds.
  expect([led.mock.calls.length, diamonds()]).toEqual([1, before]);
  cups().switchCupAndSettle('');
  expect([diamonds() - before, cupOf(SUMMER).canEnter]).toEqual([2, true]);
  // The player was still paying for this track when the cup closed.
  deliverTrack();
  orderGranted.emit(pbMsg.PayOrder.create());
  const record = passOf('cup').recordOf(SUMMER);
  expect(record).toMatchObject({ middlePaied: true, isSettled: false });
  // The points reach level 3, so the late track brings the rewards of three levels.
  expect(record?.middleClaimedIds).toHaveLength(3);
});

test('the record survives saving and loading, even with cups that the tables no longer have', () => {
  begin(WINTER);
  deliver(TaskType.CupTask);
  cupOf(WINTER).buildObject('1540201');
  // Stands for a cup that was saved under older tables. Its record must be kept, though no cup can
  // be made from it.
  data().cupData.cupDatas.push(pbMsg.CupData.create({ cupId: '9', isCupTaken: true }));
  const bytes = pbMsg.UserCupData.encode(data().cupData.serialization());
  const copy = new UserCupDataModel().deserialization(pbMsg.UserCupData.decode(bytes));
  expect(pbMsg.UserCupData.encode(copy.serialization())).toEqual(bytes);
  // Only the unknown cup stays in this raw list, but equal bytes above show that the winter cup
  // was written back as well.
  expect(copy.cupDatas).toMatchObject([{ cupId: '9' }]);
});

test.each(cupRows)(
  'the settings of cup $id refer only to its own chains and items',
  ({ id, chains }) => {
    const { config, boardData } = cupOf(id);
    const ownerOf = (itemId: string) => cups().userCupData.cupOfItem(itemId)?.cupId;
    const placed = boardData.kind.layout().map(({ item }) => String(item));
    expect(config.chains).toEqual(
      Object.values(chains)
        .map((one) => one.id)
        .sort(),
    );
    // An item of another cup, or one that belongs to no cup, would add a second entry to the set.
    expect(new Set([...placed, config.bubbleBreakItemId].map(ownerOf))).toEqual(new Set([id]));
  },
);

test('entering a cup does not count as play, even if a bubble has expired there since the last visit', () => {
  begin(WINTER);
  const { boardData } = cupOf(WINTER);
  boardData.addBubble(new GameBoardBubble(ItemFactory.createItem(STARS) as BaseItem));
  cups().switchCupAndSettle('');
  // The bubble's life is in seconds, and passes completely while the player is away.
  passHours(BUBBLE_LIFE / 3600);
  // Read after the wait, so that only the entry itself is measured.
  const before = actsSinceAppStart();
  cups().switchCupAndSettle(WINTER);
  expect([boardData.gameBubbles.length, actsSinceAppStart() - before]).toEqual([0, 0]);
});

test('a small order returns only after a pause, so that items can grow for the other orders', () => {
  begin(WINTER);
  const hasSmall = () => orders().some(({ taskType }) => taskType === TaskType.CupSmartTask);
  // The entries are evaluated from left to right, so the first is read before the delivery and the
  // last after it.
  expect([hasSmall(), deliver(TaskType.CupSmartTask) !== null, hasSmall()]).toEqual([
    true,
    true,
    false,
  ]);
  passHours(1);
  BoardController.enterBoard(CUP);
  expect(hasSmall()).toBe(true);
});
