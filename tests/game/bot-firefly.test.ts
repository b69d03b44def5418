import { expect, test } from 'vitest';
import { isBottle } from '../../src/events/firefly/bottles';
import { FireflyController } from '../../src/events/firefly/firefly-controller';
import { FireflyMatchController } from '../../src/events/firefly/firefly-match-controller';
import { mainBoard } from '../../tools/bot/board-snapshot';
import { playTwoRuns } from '../support/event-runs';

const forest = () => FireflyController.instance;
const data = () => forest().fireflyData;

test('under faults the bot fills bottles and races in two runs, then wins and loses matches', async () => {
  const session = await playTwoRuns({
    name: 'firefly',
    level: 11,
    event: forest,
    hasPlayed: () => data().catchCount > 6 && data().matchValue > 0,
    expectClean() {
      expect(mainBoard().gameBoard.freeItems.filter(isBottle)).toEqual([]);
      expect([data().catchCount, FireflyMatchController.instance.matchData.targetScore]).toEqual([
        0, 0,
      ]);
    },
  });
  const count = (outcome: string) => session.tally.events.amount(`a firefly match ${outcome}`);
  const playMatch = async (meanwhile: () => unknown) => {
    await session.playUntil(() => data().inMatching());
    const { rewardCnt } = data();
    await meanwhile();
    await session.playUntil(() => data().rewardCnt > rewardCnt);
  };

  // Four against five, while the player sleeps.
  await playMatch(() => session.comeBackAfter(86_400));
  expect([count('won'), count('lost')]).toEqual([0, 1]);
  await playMatch(async () => {
    forest().tryAddMatchValue(295);
    await session.comeBackAfter(600);
  });
  expect([count('won'), count('lost')]).toEqual([1, 1]);
});
