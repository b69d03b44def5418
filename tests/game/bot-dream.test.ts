/*
 * Plays two runs of the event in one session, with simulated failures on. Each pass joins, waits
 * until a node has been rewarded, adds value that the bot gets no time to claim, and returns 15
 * days later, when the run has to be settled and nothing may be left to claim.
 */
import { expect, test } from 'vitest';
import { DREAM_LEVEL } from '../../content/tables/tunables';
import { DreamActivityController } from '../../src/events/dream/dream-activity-controller';
import { startSessionWithEvents } from '../support/event-runs';

const DAY = 86_400;
const dream = () => DreamActivityController.instance;

test('the bot plays two dreams despite simulated failures, and receives the rewards that it has left unclaimed', async () => {
  const session = await startSessionWithEvents(
    { seed: 3, faults: true, events: ['signIn'] },
    DREAM_LEVEL,
  );
  const starts = new Set<number>();
  for (let run = 0; run < 2; run++) {
    dream().tryJoinActivity();
    // A set keeps each join number once, so it only reaches a size of 2 if the second pass really
    // joined again.
    starts.add(dream().dreamData.joinTimes);
    expect([dream().isActivityOpen, dream().dreamData.value]).toEqual([true, 0]);
    await session.playUntil(() => dream().dreamData.rewardedNodes.length > 0);

    dream().tryAddValue(500);
    await session.closeAndReopenAfter(15 * DAY);
    expect([dream().needSettle, dream().claimableTargets()]).toEqual([true, []]);
  }
  expect(starts.size).toBe(2);
  await session.checkMoveToNewPhone();
});
