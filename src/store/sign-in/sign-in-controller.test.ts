/*
 * Tests the sign-in rules without a window. Each test begins at 10:00 in UTC+8 on the third day of
 * a run, so today has the index 2 and the days 0 and 1 are missed.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { passHours, startOfferRules } from '../../../tests/support/offer-rules';
import { setTestActivities } from '../../activities/set-test-activities';
import { DAY } from '../../core/calendar-time';
import { Entry } from '../../core/entry';
import { stubSlot } from '../../core/stub-port';
import { adWindows } from '../../platform/ads/ports';
import { pbMsg } from '../../protocol/messages';
import { signInFeature } from './feature';
import { SignInController } from './sign-in-controller';

const type = pbMsg.EnActivityType.ACTIVITY_TYPE_SIGN_IN;
let signIn: SignInController;

beforeEach(() => {
  startOfferRules(signInFeature);
  setTestActivities({ type, opensIn: -2 * DAY, closesIn: 8 * DAY });
  signIn = SignInController.instance;
});
afterEach(() => Entry.instance?.destroy());

test("today can be signed once, a missed day takes a whole video, and later days can't be signed", async () => {
  expect([signIn.signToday().length, signIn.signToday().length]).toEqual([1, 0]);
  // Only the first call claims something. The second finds day 0 signed already, and day 3 is
  // still ahead.
  for (const day of [0, 0, 3]) await signIn.claimMissedDayByVideo(day);
  // A video that the player closes early earns nothing, so day 1 stays missed.
  stubSlot(adWindows, { playStandInVideo: async () => 'closed' });
  expect(await signIn.claimMissedDayByVideo(1)).toEqual([]);
  expect(signIn.dayStates.slice(0, 4)).toEqual(['signed', 'missed', 'signed', 'ahead']);
});

test('the day changes at midnight in UTC+8, and after the seventh day only missed days are left', async () => {
  signIn.todayIsOpened = true;
  expect(signIn.getNextSignTime()).toBe(14 * 3600);
  passHours(14);
  expect([signIn.getTodayIndex(), signIn.todayIsOpened]).toEqual([3, false]);
  // Four more days lead to index 7, past the last index of 6. Nothing is due any more, but missed
  // days can still be claimed.
  passHours(4 * 24);
  expect([signIn.signToday(), signIn.isHaveCanReceiveGift()]).toEqual([[], true]);
  for (const day of signIn.dayStates.keys()) await signIn.claimMissedDayByVideo(day);
  expect(signIn.hasRewardsLeft()).toBe(false);
});

test('only a new run clears the signed days', () => {
  signIn.signToday();
  setTestActivities({ type, opensIn: -2 * DAY });
  expect(signIn.canSignToday()).toBe(false);
  // The dates are the same, but the new id makes it another run.
  setTestActivities({ type, opensIn: -2 * DAY, activityId: 7 });
  expect(signIn.canSignToday()).toBe(true);
});
