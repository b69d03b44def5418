import { expect, test } from 'vitest';
import { parseEventsSetting } from '../../server/calendar';
import { CardController } from '../../src/cards/model/card-controller';
import { SEASON_BOX_ITEM } from '../../src/cards/model/card-define';
import { CandyController } from '../../src/events/candy/candy-controller';
import { userCups } from '../../src/events/cup/user-cup-data-model';
import { DreamActivityController } from '../../src/events/dream/dream-activity-controller';
import { FireflyController } from '../../src/events/firefly/firefly-controller';
import { HalloweenController } from '../../src/events/halloween/halloween-controller';
import { SpaceTravelController } from '../../src/events/space/space-travel-controller';
import { passOf } from '../../src/passcard/model/pass-card-controller';
import type { PassName } from '../../src/passcard/model/pass-settings';
import { PlayerManager } from '../../src/player/player-manager';
import { GetType } from '../../src/player/resource-type';
import { temperaments } from '../../tools/bot/temperaments';
import { startSessionWithEvents } from '../support/event-runs';

const DAY = 86_400;
/** Seconds of play within which the bot must have played every event. */
const LONGEST_PLAY = 5000;

const passPoints = (name: PassName) => () => passOf(name).passCardValue;

/** For each event, a function that returns the player's progress in the current run. */
const progress = Object.entries({
  rose: passPoints('rose'),
  butterfly: passPoints('butterfly'),
  pet: passPoints('pet'),
  chef: passPoints('chef'),
  balloon: passPoints('balloon'),
  midAutumn: passPoints('midAutumn'),
  workshop: passPoints('workshop'),
  jigsaw: passPoints('jigsaw'),
  scratch: passPoints('scratch'),
  candy: () => CandyController.instance.candyData.record.currentBuild,
  firefly: () => FireflyController.instance.fireflyData.catchCount,
  halloween: () => HalloweenController.instance.halloweenData.hitCount,
  space: () => SpaceTravelController.instance.currentScore,
  dream: () => DreamActivityController.instance.dreamData.value,
  cup: () => userCups().cups.filter((cup) => cup.isTimeLimited && cup.endTime > 0).length,
  cards: () => CardController.instance.getMatchCardNumber(),
});

const begun = () => progress.filter(([, reached]) => reached() > 0).map(([name]) => name);

test('the bot plays two runs of all events at once despite simulated failures, and owns exactly what it should', async () => {
  const events = parseEventsSetting('all');
  const temperament = { ...temperaments.restless, pays: true };
  const session = await startSessionWithEvents({ seed: 3, faults: true, events, temperament }, 20);

  async function playAll(): Promise<void> {
    // The dream isn't in the calendar. It would only start at the next level-up.
    DreamActivityController.instance.tryJoinActivity();
    expect(begun(), 'events with progress before the run').toEqual([]);
    // Gives the player a box of cards, because the first order that pays one takes longer than
    // everything else.
    PlayerManager.instance.userData.unclaimedData.addItem(SEASON_BOX_ITEM, GetType.None);
    PlayerManager.forceSync();
    session.books.open();
    const waiting = new Set(progress.map(([name]) => name));
    const end = session.secondsPlayed + LONGEST_PLAY;
    await session.playUntil(() => {
      for (const name of begun()) waiting.delete(name);
      return waiting.size === 0 || session.secondsPlayed > end;
    });
    expect([...waiting], 'events that the bot has not played').toEqual([]);
  }

  async function visitOn(day: number, seconds: number): Promise<void> {
    await session.closeAndReopenAfter((day - session.world.days) * DAY);
    const end = session.secondsPlayed + seconds;
    await session.playUntil(() => session.secondsPlayed >= end);
  }

  await playAll();
  // First the passes close and then the races, so prizes of several events wait at the same time.
  await visitOn(5.5, 60);
  await visitOn(8.5, 60);
  // By now, every event is open in a new run, and the next card season has begun.
  await visitOn(36.4, 0);
  await playAll();
  await visitOn(56, 60);
  await session.checkMoveToNewPhone();
});
