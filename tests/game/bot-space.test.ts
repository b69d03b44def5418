import { expect, test } from 'vitest';
import { SpaceStatus } from '../../src/events/space/space-define';
import { SpaceTravelController } from '../../src/events/space/space-travel-controller';
import { usualFaults } from '../../tools/bot/faults';
import { playTwoRuns, staysOnMainBoard } from '../support/event-runs';

const space = () => SpaceTravelController.instance;
const level = () => space().userSpaceTravelData.biStage;

test('despite simulated failures, the bot flies a stage in each of two runs of the event, and loses one while it is away', async () => {
  const session = await playTwoRuns({
    name: 'spaceTravel',
    level: 13,
    temperament: staysOnMainBoard,
    // The server is never restored from a backup here: if the backup didn't contain the race, the
    // server would start another race.
    faults: usualFaults.filter((name) => name !== 'restore'),
    event: space,
    hasPlayed: () => level() > 1,
    expectNothingLeft(when) {
      if (when === 'closed') expect(space().canPlay()).toBe(false);
      else expect([level(), space().currentScore, space().group.members]).toEqual([1, 0, []]);
    },
  });
  // The first stage is so short that a rival may win it while the network is down.
  const { events } = session.tally;
  const lost = events.amount('a stage lost');
  expect(events.amount('a stage won') + lost).toBe(2);

  await session.playUntil(() => space().spaceStatus === SpaceStatus.FIGHTING);
  await session.closeAndReopenAfter(86_400);
  const places: number[] = [];
  await session.playUntil(() => {
    if (space().isComplete) places.push(space().rank);
    return level() > 1;
  });
  expect(places.at(-1)).toBe(4);
  expect(events.amount('a stage lost')).toBe(lost + 1);
});
