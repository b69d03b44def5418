/*
 * Drives the shared pass rules from player actions to the resulting diamonds, levels and saved
 * records. The helpers below add points, deliver purchases as rewards and measure the diamonds won
 * since the start of a test. A run ends or reopens when a test replaces the activity list and then
 * lets hours pass, so the order of those two steps matters. The expected amounts depend on the
 * reward tables, the prices and the refund rules of the controller together.
 */
import { beforeEach, expect, test } from 'vitest';
import { PASS_LEVEL_PRICE } from '../../../content/tables/tunables';
import { passHours, startOfferRules } from '../../../tests/support/offer-rules';
import { ActivityManager } from '../../activities/activity-manager';
import { type StandInRun, setTestActivities } from '../../activities/set-test-activities';
import { tables } from '../../config/config-model';
import { DAY } from '../../core/calendar-time';
import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import { stubSlot } from '../../core/stub-port';
import { FunctionsUtils } from '../../player/functions-utils';
import { PlayerManager } from '../../player/player-manager';
import { ResourceType } from '../../player/resource-type';
import { pbMsg } from '../../protocol/messages';
import { passFeature } from './feature';
import { PassCard, passRecords } from './pass-card';
import { passOf } from './pass-card-controller';
import { createTicket, type Offer, PassReward } from './pass-define';
import { CellState } from './pass-record';
import { type PassName, passSettings, payIdOf } from './pass-settings';
import { passes } from './ports';

const { ACTIVITY_TYPE_MAIN_PASS_CARD: type, ACTIVITY_TYPE_CANDY } = pbMsg.EnActivityType;
const { Middle, High, Double, Normal } = PassReward;

const rose = () => passOf('rose');
const resources = () => PlayerManager.instance.userResData;
/**
 * Adds the whole total for the level on top of the points that the run already has, not just the
 * difference. Two calls with the same level therefore count twice.
 */
const reach = (level: number) => rose().addExpAndUplevel(rose().levels.totalPointsToReach(level));
let atStart: number;
/**
 * Measures against the balance at the start, so diamonds that a test adds as funds count as gained
 * until they are spent.
 */
const gained = () => resources().getResourceByType(ResourceType.Diamond) - atStart;

/**
 * Takes the path of a real purchase: the ticket in `itemId` names the offer and the run, and the
 * controller decides from it whether to unlock, pay out or refund. The default run '1' is the one
 * that `beforeEach` opens.
 */
function deliver(offer: Offer, runId = '1', name: PassName = 'rose'): void {
  const itemId = createTicket(payIdOf(name, offer), runId);
  const kind = pbMsg.EnRewardType.REWARD_TYPE_NATIONAL_PASS;
  FunctionsUtils.takePbReward(pbMsg.RewardItem.create({ type: kind, itemId, amount: 1 }));
}

beforeEach(() => {
  startOfferRules(passFeature);
  stubSlot(passes, { rose: {} });
  // The run lasts 24 hours, so `passHours(25)` passes its end, while `passHours(20)` stays inside
  // it.
  setTestActivities({ type, activityId: 1, closesIn: DAY });
  atStart = resources().getResourceByType(ResourceType.Diamond);
});

// Up to level 3, the free track holds 2 diamonds, the middle one 20 and the high one 60.

test('a reward is given only once, and only from a track that the player owns', () => {
  expect(reach(3)).toBe(true);
  const cell = { index: 2, track: Normal } as const;
  // Only one of the four cells may pay: the second is a duplicate, the third is on a track that
  // isn't owned, and the fourth is for level 9, which isn't reached.
  rose().grantClaimable([cell, cell, { index: 0, track: High }, { index: 8, track: Normal }]);
  expect(gained()).toBe(2);
  deliver(Middle);
  rose().getAllRewards();
  expect([rose().getAllRewards(), gained()]).toEqual([[], 22]);
  expect(rose().cellsInState(CellState.Unpaid)).toHaveLength(3);
});

test('after the end of play, a track is sold only if it pays rewards at once', () => {
  const worth = () => ([Middle, High] as const).map((track) => rose().canStillBringRewards(track));
  expect([worth(), rose().rewardsUnlockedBy(Middle).length]).toEqual([[true, true], 1]);
  deliver(Middle);
  passHours(25);
  rose().getAllRewards();
  // The middle track has nothing left to give once its level 1 reward is claimed. The high track
  // could still pay its own level 1 reward at once, so it stays on sale.
  expect([rose().rewardsUnlockedBy(Middle), worth()]).toEqual([[], [false, true]]);
});

test("points can't be earned after the end of play, but rewards can still be claimed", () => {
  passHours(25);
  expect([reach(3), rose().passCardValue, rose().isHasUnGeted()]).toEqual([false, 0, true]);
});

test("a level costs 300 diamonds, isn't added without them, and keeps the points towards the next one", () => {
  rose().addExpAndUplevel(5);
  // Sets the balance to exactly 599, one diamond short of two levels. One purchase leaves 299,
  // which is too little for the next.
  resources().addResource(ResourceType.Diamond, 599 - atStart);
  // A purchase that can't be paid in full buys nothing, not even the one level that 599 diamonds
  // would cover.
  expect([rose().buyLevelsUpTo(10), rose().level]).toEqual(['short', 1]);
  expect([rose().buyLevelsUpTo(2), rose().buyLevelsUpTo(2)]).toEqual(['bought', 'reached']);
  expect([rose().buyLevelsUpTo(3), rose().level]).toEqual(['short', 2]);
  expect(gained() + atStart).toBe(299);
  // The displayed level is the next one to reach, so it is 3 while the pass is at level 2. The 5
  // points earned before the purchase still count towards it.
  expect(rose().passCardDisplayData).toMatchObject({ level: 3, currentExp: 5 });
  expect(rose().passCardValue).toBe(5);
});

// The next level can be bought in these three passes, but a jump to a marked level works only in
// the rose pass. The calls run in order on one pass: rose is already at level 10 when level 2 is
// requested, while the other two are still at level 1.
test.each<[PassName, string[]]>([
  ['rose', ['invalid', 'bought', 'reached']],
  ['balloon', ['invalid', 'invalid', 'bought']],
  ['cup', ['invalid', 'invalid', 'bought']],
])('at level 1 of the %s pass, buying level 3, then 10, then 2 gives %j', (name, results) => {
  // The tables of an older server mark level 10 as for sale in all passes.
  const table = tables.get(passSettings[name].table);
  const rows: readonly object[] = table?.modelsArray ?? [];
  table?.replaceModels(rows.map((row, index) => ({ ...row, unlockDiamond: index === 9 ? 1 : 0 })));
  stubSlot(passes, { [name]: { run: () => ActivityManager.instance.getActivityByType(type) } });
  // Covers the nine levels from 1 to 10, so no result can be 'short'.
  resources().addResource(ResourceType.Diamond, 10 * PASS_LEVEL_PRICE);
  const pass = new PassCard(name);
  expect([3, 10, 2].map((level) => pass.buyLevelsUpTo(level))).toEqual(results);
});

test('reading a pass saves no record, but earning its first point does', () => {
  const saved = () => PlayerManager.instance.userData.passCardData.passCardDatas.length;
  expect([rose().redDotState, rose().level, saved()]).toEqual([true, 1, 0]);
  rose().addExpAndUplevel(1);
  expect([rose().passCardValue, saved()]).toEqual([1, 1]);
});

// The last value tells whether the run stays unsettled. An empty list, or one with only other
// activity types, proves nothing about this run, so paying out then could end a run that still
// goes on.
test.each<[string, StandInRun[], boolean]>([
  ['no list at all', [], true],
  ['its run closed and still shown', [{ type, activityId: 1, closesIn: -60 }], true],
  ['its run gone offline', [{ type, activityId: 1, closesIn: -2 * DAY }], false],
  ['the next run', [{ type, activityId: 2 }], false],
  ['other activities only', [{ type: ACTIVITY_TYPE_CANDY }], true],
])('a login with %s pays out the pass only if its run is known to be over', (_, runs, isKept) => {
  reach(3);
  deliver(Middle);
  // The slots of the cup and the main line are empty in this test, so the controller can't tell
  // that these runs are over and must keep their records.
  const others = [{ activityId: 'cup', cupId: 'cup' }, { activityId: 'main_line_id_1' }];
  passRecords().push(...others.map((other) => pbMsg.PassCardData.create(other)));
  setTestActivities(...runs);
  // The next daily reset happens within these 20 hours.
  passHours(20);
  // A settled record can still be found here, because the latest finished record of a pass isn't
  // deleted.
  expect(rose().recordOf('1')?.isSettled).toBe(!isKept);
  expect(gained()).toBe(isKept ? 0 : 22);
  expect(others.every(({ activityId }) => rose().recordOf(activityId))).toBe(true);
});

test("a track bought for a run that no longer exists is refunded in diamonds, and the next run doesn't get it", () => {
  setTestActivities({ type, activityId: 2 });
  // Nothing was earned in run 1, so it has no saved record, and the ticket leads to a refund of
  // the full price.
  deliver(High);
  expect([gained(), rose().getPaied(High)]).toEqual([300, false]);
});

test('a track bought for a run that the server no longer lists is still delivered', () => {
  reach(3);
  setTestActivities();
  deliver(Double);
  setTestActivities({ type, activityId: 2 });
  passHours(20);
  // The payout covers all three tracks at level 3: 2 + 20 + 60.
  expect(gained()).toBe(82);
});

// The track costs ¥30, which is worth 300 diamonds. At level 3, its rewards contain fewer diamonds,
// so the rest is refunded. At level 30, its rewards contain 560.
test.each([
  [3, 300],
  [30, 560],
])(
  'a track bought at level %i but delivered after its run brings %i diamonds, at least its price',
  (level, diamonds) => {
    reach(level);
    setTestActivities({ type, activityId: 2 });
    passHours(20);
    const free = gained();
    // At level 3, the first delivery brings 60 diamonds in rewards and a refund of 240. At level
    // 30, the 560 in rewards exceed the price, so nothing is refunded. The second delivery finds
    // the track already unlocked and refunds 300 in both cases.
    for (let time = 0; time < 2; time++) deliver(High);
    expect([gained() - free, rose().getPaied(High)]).toEqual([diamonds + 300, false]);

    reach(2);
    setTestActivities({ type, activityId: 3 });
    passHours(20);
    // Run 1 was kept only as the latest finished run. Once run 2 has ended too, the record of run
    // 1 is deleted.
    expect(passRecords().map(({ activityId }) => activityId)).toEqual(['2', '3']);
  },
);

test("a cup's track that is delivered after the run isn't refunded if the open window claims its rewards first", () => {
  const run = {
    id: 'cup',
    isOnline: () => true,
    isOpenCanPlay: () => true,
    intervalToClose: () => 0,
  };
  // The cup counts as over although its run is still online and open. A delivery then takes the
  // payout path while the player can still claim rewards.
  stubSlot(passes, { cup: { run: () => run, isOver: () => true } });
  const cup = passOf('cup');
  cup.addExpAndUplevel(cup.levels.totalPointsToReach(30));
  cup.getAllRewards();
  const free = gained();
  // Plays the part of the open window, which claims the rewards inside `buySuccess`. If their
  // value were calculated after that call, no unclaimed rewards would be left to count, and the
  // price would be refunded on top of the 560.
  EventManager.instance.addListener(EventName.PASSCAED_BUY_SUCCESS, () => cup.getAllRewards());
  deliver(High, 'cup', 'cup');
  expect(gained() - free).toBe(560);
});

test.each([
  ['played', () => reach(3)],
  [
    'bought',
    () => {
      // Pays for exactly one level, so the purchase cancels out in `gained`.
      resources().addResource(ResourceType.Diamond, PASS_LEVEL_PRICE);
      rose().buyLevelsUpTo(3);
    },
  ],
])(
  'a run that was paid out too early also pays for a level that is %s after it reopens',
  (_, rise) => {
    deliver(Middle);
    reach(2);
    const change = (activityId: number) => {
      setTestActivities({ type, activityId, closesIn: DAY });
      passHours(20);
    };
    change(2);
    const before = gained();
    change(1);
    rise();
    change(2);
    // The first payout brings the 20 diamonds of the middle track. The second adds only the 2 of
    // the free track at level 3, so earlier rewards aren't paid again.
    expect([before, gained()]).toEqual([20, 22]);
  },
);

test('a track that is bought after a run has reopened is delivered, not refunded', () => {
  for (const activityId of [1, 2, 1]) {
    setTestActivities({ type, activityId, closesIn: DAY });
    passHours(20);
    rose().participate();
  }
  deliver(High);
  // Zero diamonds means that the track is unlocked and its rewards wait to be claimed. If the run
  // still counted as settled, the delivery would pay out or refund at least 300.
  expect([rose().getPaied(High), gained()]).toEqual([true, 0]);
});

test('a run that reopens after other runs still has its points and its track', () => {
  const play = (activityId: number) => {
    setTestActivities({ type, activityId, closesIn: DAY });
    passHours(20);
    reach(2);
  };
  play(5);
  deliver(Middle, '5');
  // The ids don't rise in this order, and the record of run 5 has to outlast two other runs.
  for (const activityId of [6, 4, 5]) play(activityId);
  const points = 2 * rose().levels.totalPointsToReach(2);
  expect([rose().passCardValue, rose().getPaied(Middle)]).toEqual([points, true]);
});

// The middle track is worth 120 diamonds and the double offer 380. While the run goes on, only the
// 120 for the duplicate track come back. After the run, rewards and refunds make up both prices,
// 120 + 380, because the controller takes the larger of the two possible refunds instead of their
// sum.
test.each([
  ['goes on', 1, [120, true]],
  ['has gone', 2, [500, false]],
])('a track that was bought twice is refunded once if its run %s', (_, activityId, outcome) => {
  reach(2);
  setTestActivities({ type, activityId });
  passHours(20);
  deliver(Middle);
  deliver(Double);
  expect([gained(), rose().getPaied(High)]).toEqual(outcome);
});
