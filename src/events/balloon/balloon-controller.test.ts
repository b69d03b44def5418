/*
 * Plays the balloon event through merges, removals, the warehouse and the clock, and then reads
 * what is left: the balloons on the board, the points in the pass and the pool that pays for new
 * balloons. A fixed random value makes the outcome of a merge certain, while `give` puts a balloon
 * on an item without any chance involved. The setup before each test starts a run with 50 points
 * in the pool, and tests that need another amount set it themselves before they act.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { passHours, reopenGameAfter } from '../../../tests/support/offer-rules';
import {
  board,
  cell,
  makeFlowerByMerge,
  mergeFirstCells,
  mockRandom,
  putFlower,
  startPayloadEvent,
} from '../../../tests/support/payload-rules';
import { ActivityType } from '../../activities/activity-type';
import { setTestActivities } from '../../activities/set-test-activities';
import { GridChangeSource } from '../../board/model/item-define';
import { removeItemAndNotify, removeItemsAndNotify } from '../../board/model/move-items';
import { boardHooks, orders, player } from '../../board/model/ports';
import { wareHouse } from '../../board/model/ware-house';
import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import { overrideSlot } from '../../core/port';
import { clock } from '../../engine';
import { passOf } from '../../passcard/model/pass-card-controller';
import { pbMsg } from '../../protocol/messages';
import { countPurchase, eventPacks, purchasesLeft } from '../../store/gift-packs/pack-rules';
import { PayloadForm } from '../common/payload/carriers';
import { BalloonController } from './balloon-controller';
import { balloonFeature } from './feature';

const type = pbMsg.EnActivityType.ACTIVITY_TYPE_BALLOON;
const { Normal, Binge, Rare } = PayloadForm;
const event = () => BalloonController.instance;
const pool = () => event().record.scorePool;
const points = () => passOf('balloon').passCardValue;
const carried = (form?: PayloadForm) => event().carriers.carriersOn(board(), form);
/**
 * Leaves the pool as it is, unlike a balloon that is born in a merge.
 */
const give = (index: number, level: number, form: PayloadForm) =>
  event().carriers.putPayloadOn(putFlower(index, level), form);
const passSeconds = (seconds: number) => passHours(seconds / 3600);

beforeEach(() => {
  startPayloadEvent(balloonFeature, type);
  // Marks the certain first balloon as already given. Otherwise the first merge of a test would
  // yield a balloon whatever the random value is.
  event().record.send = true;
});

test('the first balloon of a run is certain and free, but appears only on an item that can carry one', () => {
  event().record.send = false;
  mockRandom(0.99);
  // A random value of 0.99 is too high for a balloon by chance. So the second item has the certain
  // one, which the first was too low to carry, and the third gets none.
  const forms = [2, 3, 3].map((level) => event().carriers.carriedFormOf(makeFlowerByMerge(level)));
  expect([forms, pool()]).toEqual([[undefined, Normal, undefined], 50]);
});

// biome-ignore format: a table
test.each([
  // pool, item level, whether an order wants the new item, random value → kind of balloon, pool
  // after
  [50,  6, false, 0.124, Normal,    46],
  [50,  6, false, 0.125, undefined, 50],
  [50,  6, true,  0.32,  Normal,    46],
  [48,  3, false, 0,     undefined, 48],
  [100, 6, false, 0,     Rare,      96],
  [99,  6, false, 0,     Normal,    95],
  [100, 5, false, 0,     Normal,    97],
  [100, 9, false, 0,     Normal,    93],
])('a merge with a pool of %i, level %i, wanted %s and random value %f', (scorePool, level, isWanted, luck, form, left) => {
  // The price in the table is the level minus 2, so level 9 lowers a pool of 100 to 93. With 50
  // points, the chance ends at 0.125 unless an order wants the item, when even 0.32 is enough.
  const next = putFlower(2, level).itemConfig.mergeTarget;
  const restore = overrideSlot(orders, { getAllNeedItemIds: () => (isWanted ? [next] : []) });
  event().record.scorePool = scorePool;
  mockRandom(luck);
  expect([event().carriers.carriedFormOf(makeFlowerByMerge(level)), pool()]).toEqual([form, left]);
  // The orders port is shared, so the override must not last into the next test.
  restore();
});

test('limit balloons appear one at a time, ten minutes apart', () => {
  // Three balloons of level 6 cost 12 points, so at least 138 are left for the fourth. That is
  // above the 100 that a rare one needs, so the pool never decides here.
  event().record.scorePool = 150;
  mockRandom(0);
  const born = () => event().carriers.carriedFormOf(makeFlowerByMerge(6));
  expect([born(), born()]).toEqual([Rare, Normal]);
  passSeconds(600);
  // The ten minutes are over, so now it is this balloon that keeps another rare one from being
  // born, until its item is removed.
  give(5, 6, Rare);
  expect(born()).toBe(Normal);
  cell(5).item = null;
  expect(born()).toBe(Rare);
});

test('spent energy also fills the pool with fractions of a point', () => {
  boardHooks.energySpent.emit(7);
  // Each unit of energy adds a quarter of a point: 50 + 7 × 0.25.
  expect(pool()).toBe(51.75);
});

test('the balloons of a merge reach the pass as one sum, and a stored balloon when its item leaves the warehouse', () => {
  const heard = vi.fn();
  EventManager.instance.addListener(EventName.UP_PASSCARD_RES, heard);
  mockRandom(0.99);
  give(0, 4, Normal);
  give(1, 4, Binge);
  mergeFirstCells();
  // Both balloons sit on items of level 4 and are worth 2 points each, but the pass must be told
  // once, with the sum.
  expect(heard.mock.calls).toMatchObject([[{ addValue: 4, butterFlyType: 0 }]]);

  give(0, 5, Normal);
  wareHouse.storeFromCell(board(), cell(0));
  // Storing the item pays nothing yet. Its 3 points are added when it is deleted from the
  // warehouse: 4 + 3 = 7.
  expect(points()).toBe(4);
  for (const slot of wareHouse.openSlots) wareHouse.deleteItem(slot);
  expect(points()).toBe(7);
});

test('a limit balloon runs away twice, and is then caught for double points', () => {
  event().record.scorePool = 100;
  give(0, 6, Rare);
  // Two items would do for the two escapes. The third is still free at the last removal, so the
  // balloon is caught because it has run twice and not for want of a place.
  for (const index of [1, 2, 3]) putFlower(index, 5);
  for (let time = 0; time < 3; time++) {
    expect([carried(Rare).length, event().record.runAwayTimes]).toEqual([1, time]);
    removeItemAndNotify(carried(Rare)[0]?.grid ?? cell(0), GridChangeSource.TAKE);
  }
  expect([carried(), event().record.runAwayTimes]).toEqual([[], 0]);
  // The items that the balloon escapes from still pay as normal ones, 4 and 3 points. The catch on
  // level 5 pays 3 × 2 = 6. The two escapes account for 6 of the points that the pool loses.
  expect([points(), pool()]).toEqual([4 + 3 + 6, 100 - 3 - 3 - 3]);
});

test('a limit balloon never runs to an item that is delivered together with its own', () => {
  event().record.scorePool = 100;
  give(0, 6, Rare);
  putFlower(1, 6);
  // The pool and the level of the second item would allow an escape, but both items leave in the
  // same call. So the balloon is caught for 4 × 2 = 8 points.
  removeItemsAndNotify([cell(0), cell(1)], GridChangeSource.TAKE);
  expect([points(), event().record.runAwayTimes]).toEqual([8, 0]);
});

// biome-ignore format: a table
test.each([
  ['with too small a pool it is caught',     49, 5, GridChangeSource.TAKE, 8, 0],
  ['with only low items it is caught',       50, 4, GridChangeSource.TAKE, 8, 0],
  ['it does not run to the top of a chain',  50, 9, GridChangeSource.TAKE, 8, 0],
  ['it runs from a tool',                    50, 5, GridChangeSource.DISAPPEAR, 4, 1],
  ['sold, it is a plain one',                50, 5, GridChangeSource.SALE, 4, 0],
])('limit balloon: %s', (_, scorePool, otherLevel, source, gain, left) => {
  // With 50 points and another item of level 5, the balloon can just run. The cases change one
  // condition at a time. A gain of 8 means caught, and 4 means that it ran or was sold.
  event().record.scorePool = scorePool;
  give(0, 6, Rare);
  putFlower(1, otherLevel);
  removeItemAndNotify(cell(0), source);
  expect([points(), carried(Rare).length]).toEqual([gain, left]);
});

test('a limit balloon that times out turns into a normal one, and the pool gets the price for its item back', () => {
  give(5, 6, Rare);
  passSeconds(500);
  give(0, 8, Rare);
  // The first balloon is now 996 seconds old and has timed out, which returns the 4 points for
  // level 6. The second has had 496 seconds and is still rare.
  passSeconds(496);
  expect([carried(Normal)[0]?.grid, carried(Rare).length, pool()]).toEqual([cell(5), 1, 54]);
});

test('the pool also gets the price back if a limit balloon times out while the app is closed', () => {
  event().record.scorePool = 100;
  give(5, 6, Rare);
  reopenGameAfter(1);
  // The same run has to be opened again after the restart. With another id, a new run would begin
  // and the old balloon would be gone.
  setTestActivities({ type, activityId: 1 });
  clock.runFrame(1.1);
  expect([carried(Normal)[0]?.grid, pool()]).toEqual([cell(5), 104]);
});

test.each([
  [11, 135, 1, 11],
  [10, 135, 1, 0],
  [11, 134, 1, 0],
  // In the last minute of the run, no binge begins.
  [11, 135, 23.99, 0],
])(
  'with %i items and a pool of %i, after %f hours, a binge lends %i balloons',
  (count, scorePool, hours, lent) => {
    for (let index = 0; index < count; index++) putFlower(index, 4);
    event().record.scorePool = scorePool;
    passHours(hours);
    // A balloon on level 4 costs 2 points, so 11 of them lower the pool from 135 to 113. At 23.99
    // hours, 36 seconds of the 24-hour run are left.
    expect([carried(Binge).length, pool()]).toEqual([lent, scorePool - 2 * lent]);
  },
);

test('a binge reminds the player once, and takes back uncollected balloons, even from the warehouse', () => {
  const reminded = vi.fn();
  event().hooks.bingeEnding.attach(reminded);
  for (let index = 0; index < 11; index++) putFlower(index, 4);
  event().record.scorePool = 135;
  passHours(1);
  removeItemAndNotify(cell(0), GridChangeSource.TAKE);
  wareHouse.storeFromCell(board(), cell(1));
  // Time passes in several steps, so that a reminder that came again at a later step would be
  // counted.
  for (const seconds of [200, 40, 2]) passSeconds(seconds);
  expect([reminded.mock.calls.length, carried(Binge).length]).toEqual([1, 9]);
  passSeconds(60);
  // The one collected balloon paid 2 points. The other ten, including the stored one, give back
  // 20, so the pool goes from 113 to 133.
  expect([carried(), event().carriers.storedCarriers(), points(), pool()]).toEqual([
    [],
    [],
    2,
    133,
  ]);
});

test('after hours away, the next binge has already begun when the end of the previous one is reported', () => {
  for (let index = 0; index < 11; index++) putFlower(index, 4);
  // The first binge takes 22 points, which leaves more than the 135 that the next one needs.
  event().record.scorePool = 200;
  passHours(1);
  const told = vi.fn(() => event().binge.isInBinge);
  EventManager.instance.addListener(event().settings.bingeOverEvent, told, null);
  passHours(5);
  // The lengths of the arrays must match too, so this also demands that the end is reported
  // exactly once.
  expect(told.mock.results).toMatchObject([{ value: true }]);
});

test.each([
  ['closes', () => passHours(24), '', 0],
  ['is followed by the next', () => setTestActivities({ type, activityId: 2 }), '2', 50],
])('when the run %s, nothing of it is left', (_, end, activityId, scorePool) => {
  expect(player.themeData().currentBoardTheme).toBe('1560015');
  const packs = eventPacks(ActivityType.Balloon);
  // Uses up a purchase of each pack, so that the check below can tell whether the counts were
  // reset.
  packs.forEach(countPurchase);
  give(0, 4, Normal);
  wareHouse.storeFromCell(board(), cell(0));
  give(0, 6, Rare);
  end();
  expect([carried(), event().carriers.storedCarriers()]).toEqual([[], []]);
  expect(event().record).toMatchObject({ activityId, scorePool, send: false });
  const isOpen = activityId !== '';
  expect(player.themeData().currentBoardTheme === '1560015').toBe(isOpen);
  expect(packs.every((pack) => purchasesLeft(pack) === pack.limitNum)).toBe(isOpen);
  // No random value is fixed here. In the new run `send` is false again, so its first balloon is
  // certain.
  expect(makeFlowerByMerge(4).payload.hasBalloon).toBe(isOpen);
});
