import { expect, onTestFinished } from 'vitest';
import type { ScheduleName } from '../../content/calendar';
import type { EventController } from '../../src/events/common/event-controller';
import { PlayerManager } from '../../src/player/player-manager';
import { Session, type SessionOptions } from '../../tools/bot/session';
import { type Temperament, temperaments } from '../../tools/bot/temperaments';

/** For an event of the main board that opens later than the cups. */
export const staysOnMainBoard: Temperament = { ...temperaments.frugal, longestVisit: 0 };

/** A player of this level, on the first day of these events. The session ends with the test. */
export async function startSessionWithEvents(
  options: SessionOptions,
  level = 10,
): Promise<Session> {
  const session = new Session(options);
  onTestFinished(() => session.end());
  await session.begin();
  Object.assign(PlayerManager.instance.userData.playerData, { level, noviceGuideOver: true });
  PlayerManager.forceSync();
  session.books.open();
  await session.returnAfter(60);
  return session;
}

export interface TwoRuns extends Partial<SessionOptions> {
  readonly name: ScheduleName;
  readonly level?: number;
  /** Looked up anew each time: the app is killed in between. */
  event(): Pick<EventController, 'activity' | 'activityId' | 'isActivityOpen'>;
  /** The bot has got far enough in this run. It must not hold when a run begins. */
  hasPlayed(): boolean;
  /** Expects that nothing of a run is left: after the first has closed, and when the second begins. */
  expectClean(when: 'closed' | 'begun'): void;
  /** Seconds of play that a run may take. */
  readonly longestRun?: number;
}

/** The bot plays a run under faults, sees it closed, plays the next, and stays away past its end. */
export async function playTwoRuns(runs: TwoRuns): Promise<Session> {
  const {
    name,
    level,
    event,
    hasPlayed,
    expectClean,
    longestRun: patience = 1800,
    ...options
  } = runs;
  const session = await startSessionWithEvents(
    { seed: 3, faults: true, events: [name], ...options },
    level,
  );
  const play = async () => {
    expect([event().isActivityOpen, hasPlayed()]).toEqual([true, false]);
    const end = session.secondsPlayed + patience;
    await session.playUntil(() => hasPlayed() || session.secondsPlayed > end);
    expect(hasPlayed(), 'the bot got far enough').toBe(true);
    expect(event().activityId).toBe(String(event().activity?.id));
    return event().activityId;
  };

  const first = await play();
  await session.returnAfter((event().activity?.intervalToClose() ?? 0) + 60);
  expect(event().isActivityOpen).toBe(false);
  expectClean('closed');

  await session.returnAfter((event().activity?.intervalToOffline() ?? 0) + 60);
  expectClean('begun');
  const second = await play();
  expect(second).not.toBe(first);

  await session.returnAfter((event().activity?.intervalToOffline() ?? 0) + 60);
  expect(event().activityId).not.toBe(second);
  const end = session.secondsPlayed + 20;
  await session.playUntil(() => session.secondsPlayed > end);
  await session.moveToNewPhone();
  return session;
}
