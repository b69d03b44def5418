/*
 * Runs the dream event through its controller with simulated time and real star gains. Each test
 * starts with a freshly joined run, earns stars, lets hours pass and then checks progress, claimed
 * rewards and whether a new run has begun.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { DREAM_LEVEL } from '../../../content/tables/tunables';
import { passHours, startOfferRules } from '../../../tests/support/offer-rules';
import { Entry } from '../../core/entry';
import { PlayerManager } from '../../player/player-manager';
import { GetType, ResourceType } from '../../player/resource-type';
import { DreamActivityController } from './dream-activity-controller';
import { dreamFeature } from './feature';

/**
 * In hours, the unit of `passHours`.
 */
const WEEK = 7 * 24;
let dream: DreamActivityController;

const resources = () => PlayerManager.instance.userResData;
const earn = (stars: number, how = GetType.Task) =>
  resources().addResource(ResourceType.Star, stars, how);
const diamonds = () => resources().getResourceByType(ResourceType.Diamond);

beforeEach(() => {
  startOfferRules(dreamFeature, DREAM_LEVEL);
  dream = DreamActivityController.instance;
  dream.tryJoinActivity();
});
afterEach(() => Entry.instance?.destroy());

// Stars are used up target by target. Of 600, the first three targets take 80, 170 and 300, which
// leaves 50 towards the fourth, worth 400. At 9000 all 9 targets are reached and the last one
// stays full. Stars from `SignIn` don't count at all.
test.each([
  [79, GetType.Task, '79/80', 0],
  [80, GetType.UseProp, '0/170', 1],
  [600, GetType.Task, '50/400', 3],
  [9000, GetType.Task, '550/550', 9],
  [600, GetType.SignIn, '0/80', 0],
])(
  '%i stars from source %i show the progress %s, with %i rewards to claim',
  (stars, how, shown, waiting) => {
    earn(stars, how);
    const { curValue, targetValue } = dream.getProgressData();
    expect(`${curValue}/${targetValue}`).toBe(shown);
    // The second claim must return nothing, or a reward could be taken twice.
    expect([dream.claimReachedTargets().length, dream.claimReachedTargets().length]).toEqual([
      waiting,
      0,
    ]);
  },
);

test('the end of a run pays unclaimed rewards once, and after a pause the next run starts from zero', () => {
  earn(600);
  const before = diamonds();
  passHours(WEEK);
  // These stars come after the end and must not raise the payout, which stays at 5 diamonds.
  earn(5000);
  dream.tryJoinActivity();
  passHours(1);
  expect([diamonds() - before, dream.isActivityOpen, dream.needSettle]).toEqual([5, false, true]);

  // Now the pause is over too, so joining opens a new run, with the rules due again and nothing
  // reached or rewarded.
  passHours(WEEK);
  dream.tryJoinActivity();
  expect([dream.canShowRuleView, dream.needSettle, dream.reachedCount]).toEqual([true, false, 0]);
  expect([diamonds() - before, dream.dreamData.rewardedNodes]).toEqual([5, []]);
});

test.each([
  [0, false],
  [80, true],
])('%i stars leave a result to show: %s; the next run begins on a new day', (stars, isTold) => {
  earn(stars);
  passHours(WEEK);
  expect(dream.needSettle).toBe(isTold);
  // Marks the result as seen where there was one, as the end window does.
  dream.dreamData.hadSettle = isTold;
  // One hour short of two weeks after the start, the event is still closed.
  passHours(WEEK - 1);
  expect(dream.isActivityOpen).toBe(false);
  // Nothing here joins by hand: the day change within these 24 hours does it through the feature's
  // `dayBegan` hook.
  passHours(24);
  expect(dream.isActivityOpen).toBe(true);
});
