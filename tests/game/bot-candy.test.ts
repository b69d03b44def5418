import { expect, test } from 'vitest';
import { CandyController } from '../../src/events/candy/candy-controller';
import { CandyMatchState, LAST_ROOM, RACERS } from '../../src/events/candy/candy-define';
import { PlayerManager } from '../../src/player/player-manager';
import { playTwoRuns, startSessionWithEvents, staysOnMainBoard } from '../support/event-runs';
import { passSeconds } from '../support/shopper';

const candy = () => CandyController.instance;
const record = () => candy().candyData.record;

test('despite simulated failures, the bot occupies rooms in two runs of the event, wins a race, and loses one while it is away', async () => {
  const session = await playTwoRuns({
    name: 'candy',
    level: 13,
    temperament: staysOnMainBoard,
    event: candy,
    hasPlayed: () => candy().matchRoomData.heldRooms.length > 0,
    expectNothingLeft(when) {
      if (when === 'closed') expect(candy().canPlay()).toBe(false);
      else expect(record()).toMatchObject({ candyNum: 0, currentBuild: 0, rewardCnt: 0 });
    },
  });

  // Gives the bot as much candy as a paying player has, so that a race takes only minutes.
  const race = async () => {
    const { raceKey } = candy();
    while (candy().raceKey === raceKey) {
      candy().candyData.addCandy(99);
      PlayerManager.synchronizeUserData();
      // If the app was killed, this candy is lost, so the bot's own account of what it owns must
      // not include it.
      if (!session.driver.isDead) session.books.open();
      await session.playUntil(() => candy().candyData.candyNum < 60 || candy().raceKey !== raceKey);
    }
  };
  const start = () => session.playUntil(() => candy().state === CandyMatchState.MATCHING);
  await start();
  await race();
  await start();
  await session.closeAndReopenAfter(3 * 86_400);
  const arrived = () => candy().matchRoomData.rankList.filter(({ value }) => value >= LAST_ROOM);
  await session.playUntil(() => arrived().length === RACERS - 1);
  await race();
  // The place in the second race isn't checked: if the final standings didn't arrive, the game can
  // only guess that the player came second.
  expect([record().rankidList[0], record().rankidList.length]).toEqual([1, 2]);
});

test("on a slow connection, the game still learns the player's place after the last step", async () => {
  const session = await startSessionWithEvents(
    { seed: 1, events: ['candy'], keepsBooks: false },
    13,
  );
  void candy().joinMatch();
  await passSeconds(session, 20);
  session.phone.fateOf = () => 'slow';
  for (let room = 1; room <= LAST_ROOM; room++) {
    candy().candyData.addCandy(99);
    candy().forward(room);
  }
  const place = candy().confirmFinalPlace();
  await passSeconds(session, 20);
  expect([await place, candy().getSelfRankId()]).toEqual([true, 1]);
});
