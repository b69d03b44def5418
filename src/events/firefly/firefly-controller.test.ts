/*
 * Plays the firefly event on a real board with a controlled random number and simulated time. A
 * producer in cell 0 is tapped to release fireflies, and the tests follow these into the bottle,
 * the score pool and the swarm that settles on a producer. Most tests call `skipGifts` first, so
 * that the free bottle and the free firefly at the start of a run don't disturb the rolls.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { itemIdOf } from '../../../content/tables/chain';
import { tree } from '../../../content/tables/main-chains';
import { passHours } from '../../../tests/support/offer-rules';
import { board, cell, mockRandom, startPayloadEvent } from '../../../tests/support/payload-rules';
import { Activity } from '../../activities/activity';
import { setTestActivities } from '../../activities/set-test-activities';
import type { BaseItem } from '../../board/model/base-item';
import { BoardController } from '../../board/model/board-controller';
import { BoardFuncHelper } from '../../board/model/board-func-helper';
import { BoardType } from '../../board/model/game-board-define';
import { ItemFactory } from '../../board/model/item-factory';
import { mergeBoardGridWith } from '../../board/model/merge-items';
import type { ProduceItem } from '../../board/model/produce-item';
import { itemBorn } from '../../board/model/use-items';
import { wareHouse } from '../../board/model/ware-house';
import { TickManager } from '../../core/tick-manager';
import { PlayerManager } from '../../player/player-manager';
import { playerHooks } from '../../player/ports';
import { pbMsg } from '../../protocol/messages';
import { isBottle } from './bottles';
import { fireflyFeature } from './feature';
import { FireflyController } from './firefly-controller';

const type = pbMsg.EnActivityType.ACTIVITY_TYPE_FIREFLY;
const forest = () => FireflyController.instance;
const data = () => forest().fireflyData;
const producer = () => cell(0).item as ProduceItem;
const bottles = () => board().gameBoard.freeItems.filter(isBottle);
const bottleIds = () => bottles().map(({ itemId }) => itemId);
/**
 * `passHours` takes hours, so 181 seconds become 181 / 3600.
 */
const passSeconds = (seconds: number) => passHours(seconds / 3600);

/** Taps the producer and removes its product. Returns whether a firefly appeared. */
function tap(luck: number): boolean {
  mockRandom(luck);
  // Refilled before each tap, so that long series of taps never exhaust the producer.
  producer().produceCount = 20;
  const { activityDatas, puts } = itemBorn(board(), cell(0));
  // Products are cleared so that they don't fill the board. Bottles stay, because the tests look
  // at them afterwards.
  for (const { item, putGrid } of puts) if (putGrid && !isBottle(item)) putGrid.item = null;
  return activityDatas.length > 0;
}

/**
 * Marks the free bottle and the free firefly as already given and sets the pool to an exact value,
 * so that only the roll and the pool decide about the next firefly.
 */
function skipGifts(scorePool: number): void {
  Object.assign(data(), { hadSendBottle: true, hadGift: true, scorePool });
}

beforeEach(() => {
  startPayloadEvent(fireflyFeature, type);
  BoardController.enterBoard(BoardType.MAIN);
  cell(0).item = ItemFactory.createItem(itemIdOf(tree, 5));
});

test('the first product of a run is a bottle, and the third one comes with a free firefly', () => {
  // A roll of 0.99 is too high for an ordinary release, so the firefly from the third tap can only
  // be the free one.
  expect([tap(0.99), tap(0.99), tap(0.99), tap(0.99)]).toEqual([false, false, true, false]);
  expect(bottles()).toMatchObject([{ itemId: '10280', customValue: 1 }]);
  expect(data()).toMatchObject({ scorePool: 11, catchCount: 1 });
  // Spending 7 and then 1 energy raises the pool by 3 in all, from 11 to 14.
  playerHooks.energySpent.emit(7);
  playerHooks.energySpent.emit(1);
  expect(data().scorePool).toBe(14);
});

test.each([
  // Points in the pool, whether the producer hosts a swarm, double bet, and the highest roll that
  // releases a firefly.
  [0, false, false, -1],
  [20, false, false, 10],
  [200, false, false, 28],
  [200, false, true, 56],
  [200, true, false, 50],
  [200, true, true, 99],
])(
  'with a pool of %i (swarm: %s, double bet: %s), rolls up to %i release a firefly',
  (pool, isHost, isDouble, most) => {
    // Set for every row, including false, so that the outcome doesn't depend on the player's bet
    // state.
    vi.spyOn(BoardFuncHelper, 'isDoubleBetEnable', 'get').mockReturnValue(isDouble);
    skipGifts(pool);
    if (isHost) forest().swarm.triggerEvent();
    // The 0.001 keeps the number inside its percent step: 10 becomes 0.101, which must release,
    // and 11 becomes 0.111, which must not. For -1 there is no winning roll to try.
    if (most >= 0) expect(tap(most / 100 + 0.001)).toBe(true);
    // Sets the pool back to the row's value, since the first tap may have changed it.
    skipGifts(pool);
    // After 99 there is no higher roll to test. For -1 this tries 0.001, so an empty pool fails
    // even on the lowest roll.
    if (most < 99) expect(tap((most + 1) / 100 + 0.001)).toBe(false);
  },
);

test("a full bottle takes no more fireflies, can't be stored, and leaves a larger one after its last gift", () => {
  skipGifts(50);
  cell(20).item = ItemFactory.createItem('10280');
  // All six taps release a firefly and count as caught, though the bottle turns into the full one,
  // 10285, on the way.
  for (let count = 0; count < 6; count++) tap(0);
  expect([bottleIds(), data().catchCount]).toEqual([['10285'], 6]);
  expect(wareHouse.storageRefusalTextKey(cell(20).item as BaseItem)).toBe('tips_firefly04');
  // Two taps take out the last gifts of the full bottle, and the empty 10281 follows.
  itemBorn(board(), cell(20));
  itemBorn(board(), cell(20));
  expect(bottles()).toMatchObject([{ itemId: '10281', customValue: 0 }]);
});

test('a swarm needs a rich pool, a pause and enough time before the close, and leaves after its time or its last firefly', () => {
  const { swarm } = forest();
  // Runs the check by hand and tells whether the producer now hosts a swarm.
  const comes = () => {
    swarm.checkTriggerEvent();
    return swarm.hasActiveFirefly(producer());
  };
  // The value is read once, so the login stays fixed at this moment while the clock moves on. The
  // first check fails because no time has passed since then, although the pool is rich enough.
  vi.spyOn(TickManager, 'loginTimestamp', 'get').mockReturnValue(TickManager.timestamp);
  skipGifts(100);
  expect(comes()).toBe(false);
  // The pool drops to 59 before the time passes, so the check that runs by itself can't start a
  // swarm in between. The wait is then over, and only the pool can be the reason for the refusal.
  skipGifts(59);
  passSeconds(181);
  expect(comes()).toBe(false);
  skipGifts(100);
  // Now pool and wait are both sufficient, and only the 179 seconds left before the close stand in
  // the way. With the mock removed, the same check succeeds.
  const runLeft = vi.spyOn(Activity.prototype, 'intervalToClose').mockReturnValue(179);
  expect(comes()).toBe(false);
  runLeft.mockRestore();
  expect(comes()).toBe(true);

  // A roll of 40 needs the swarm: in the table above, even a pool of 200 without one stops at 28.
  // The 15th firefly ends the swarm, and a new one is refused straight away.
  for (let count = 0; count < 15; count++) tap(0.4);
  expect([data().catchCount, producer().payload.hasFirefly, comes()]).toEqual([15, false, false]);
  // The next swarm can begin as soon as the last one has ended. It doesn't wait for the check that
  // runs once a minute.
  passSeconds(181);
  expect(swarm.hasActiveFirefly(producer())).toBe(true);
  // With an empty pool no new swarm can follow, so once the time is up the producer must be free.
  skipGifts(0);
  passSeconds(181);
  expect(producer().payload.hasFirefly).toBe(false);
});

test('a swarm never settles on a resting producer', () => {
  skipGifts(100);
  // Uses up all products and starts the refill, which makes the producer a resting one.
  producer().minusProduceCount(producer().produceCount);
  producer().recover();
  forest().swarm.triggerEvent();
  expect([producer().isWaitingForRefill, producer().payload.hasFirefly]).toEqual([true, false]);
});

test.each([
  ['is dragged onto its twin', 0, 1],
  ['takes its twin', 1, 0],
])('a swarm stays on the merged producer when its host %s', (_, from, to) => {
  skipGifts(100);
  forest().swarm.triggerEvent();
  // The twin is placed after the swarm has started, so the host is the producer in cell 0. Moving
  // 0 to 1 drags the host, and moving 1 to 0 drags the twin onto it.
  cell(1).item = ItemFactory.createItem(producer().itemId);
  const merged = mergeBoardGridWith(board(), cell(from), cell(to));
  expect(forest().swarm.hasActiveFirefly(merged?.newItem as BaseItem)).toBe(true);
});

test("a run's end pays the gifts of a full bottle, and leaves no bottle and no swarm for the next run", () => {
  const { unclaimedItemData: box } = PlayerManager.instance.userData.unclaimedData;
  skipGifts(100);
  forest().swarm.triggerEvent();
  cell(20).item = ItemFactory.createItem('10287');
  // The box starts with nothing but a waiting bottle, so its content at the end shows both what
  // was removed and what was paid.
  box.clearAllDatas();
  box.addItem('10281');
  // Takes one gift, so that only the remaining ones are owed.
  itemBorn(board(), cell(20));
  // A new activity id ends the old run and begins the next.
  setTestActivities({ type, activityId: 2 });
  expect([bottleIds(), producer().payload.hasFirefly]).toEqual([[], false]);
  // The 3 gifts left in the bottle arrive as one entry. A second number here would mean that the
  // waiting bottle 10281 had survived the change of runs.
  expect(box.datas.map(({ count }) => count)).toEqual([3]);
  expect(data()).toMatchObject({ activityId: '2', scorePool: 10, hadSendBottle: false });
});
