/*
 * Lets the bot play two runs of the event, and then checks the loss that a day's absence causes.
 * The tally also covers the two runs, in which the bot may have lost as well, so the second part
 * compares with the losses so far instead of expecting exactly one.
 */
import { expect, test } from 'vitest';
import { HalloweenController } from '../../src/events/halloween/halloween-controller';
import { playTwoRuns, staysOnMainBoard } from '../support/event-runs';

const halloween = () => HalloweenController.instance;
const data = () => halloween().halloweenData;

test('despite simulated failures, the bot breaks a pinata in each of two runs of the event, and loses one while it is away', async () => {
  const session = await playTwoRuns({
    name: 'halloween',
    level: 14,
    temperament: staysOnMainBoard,
    event: halloween,
    hasPlayed: () => data().joinCnt > 0,
    longestRun: 3000,
    expectNothingLeft(when) {
      // After the close, only the state of the event is checked. The counters have to be zero when
      // a run begins.
      if (when === 'closed') expect(halloween().isActivityOpen).toBe(false);
      else
        expect([data().joinCnt, data().hitCount, halloween().getResourceCount()]).toEqual([
          0, 0, 0,
        ]);
    },
  });
  const { events } = session.tally;
  expect(events.amount('a pinata won')).toBeGreaterThan(0);

  const lost = events.amount('a pinata lost');
  await session.playUntil(() => data().maxCount > 0);
  await session.closeAndReopenAfter(86_400);
  await session.playUntil(() => data().joinCnt > 0);
  expect(events.amount('a pinata lost')).toBe(lost + 1);
});
