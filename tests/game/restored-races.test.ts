/*
 * Puts a finished race straight into the player's record, restarts the game, and checks that the
 * prize can still be claimed. A table supplies the event's name, an accessor for its data, the
 * winning values and the claim, so one test body serves four races. The session has to be running
 * before the accessors are called, and its time passes through passSeconds.
 */
import { expect, test } from 'vitest';
import { CandyController } from '../../src/events/candy/candy-controller';
import { CandyMatchState } from '../../src/events/candy/candy-define';
import { FireflyMatchStatus } from '../../src/events/firefly/firefly-define';
import { FireflyMatchController } from '../../src/events/firefly/firefly-match-controller';
import { HalloweenController } from '../../src/events/halloween/halloween-controller';
import { HalloweenStatus } from '../../src/events/halloween/halloween-define';
import { SpaceStatus } from '../../src/events/space/space-define';
import { SpaceTravelController } from '../../src/events/space/space-travel-controller';
import { PlayerManager } from '../../src/player/player-manager';
import { ResourceType } from '../../src/player/resource-type';
import { balanceOf } from '../../tools/bot/board-snapshot';
import { startSessionWithEvents } from '../support/event-runs';
import { passSeconds } from '../support/shopper';

const { FIGHTING } = HalloweenStatus;
/**
 * Looks the record up at the time of the call. The table below is built before any session exists,
 * so its rows can hold functions but no data.
 */
const record = () => PlayerManager.instance.userData;

/**
 * For each race: its data in the player's record, the values of this data after winning a fourth
 * match, and the function that claims the prize.
 */
test.each([
  [
    'candy',
    () => record().activityData.candyMatchData,
    { matchState: CandyMatchState.END, rewardCnt: 3, currentBuild: 7 },
    () => CandyController.instance.takeReward(),
  ],
  [
    'firefly',
    () => record().activityData.fireflyData,
    { matchStatus: FireflyMatchStatus.WIN, rewardCnt: 3, matchValue: 12 },
    () => FireflyMatchController.instance.receiveReward(),
  ],
  [
    'halloween',
    () => record().activityData.halloweenData,
    { status: FIGHTING, joinCnt: 3, score: 999 },
    () => HalloweenController.instance.requestGetReward(),
  ],
  [
    'spaceTravel',
    () => record().spaceTravelData,
    { status: SpaceStatus.FIGHTING, biStage: 4, currentStage: '1690004', currentScore: 999 },
    () => SpaceTravelController.instance.requestGetRankReward(),
  ],
] as const)(
  "%s: a restored server that doesn't know the fourth match still pays its prize",
  async (name, saved, won, claim) => {
    const session = await startSessionWithEvents(
      { seed: 1, events: [name], keepsBooks: false },
      16,
    );
    // Changes the record directly, without the race's own requests, so the events on the server
    // hear nothing of this match.
    Object.assign(saved(), won);
    // The values must be stored before the kill, or the reopened game would start without them.
    PlayerManager.forceSync();
    await session.driver.kill();
    await session.driver.open();
    await passSeconds(session, 200);
    // After 200 seconds of play, contact with the server must not have reset the race.
    expect(saved()).toMatchObject(won);
    const before = balanceOf(ResourceType.Diamond);
    // The claim isn't awaited until 20 seconds have passed, because its reply may need the
    // session's time to go on.
    const claimed = claim();
    await passSeconds(session, 20);
    await claimed;
    expect(balanceOf(ResourceType.Diamond)).toBeGreaterThan(before);
  },
);
