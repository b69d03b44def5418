import { expect, onTestFinished } from 'vitest';
import type { ScheduleName } from '../../content/calendar';
import type { EventController } from '../../src/events/common/event-controller';
import { PlayerManager } from '../../src/player/player-manager';
import { Session, type SessionOptions } from '../../tools/bot/session';
import { type Temperament, temperaments } from '../../tools/bot/temperaments';

/**
 * A bot that never visits other boards, for events of the main board. Otherwise it would spend its
 * time on the cups, which open earlier.
 */
export const staysOnMainBoard: Temperament = { ...temperaments.frugal, longestVisit: 0 };

/**
 * Starts a bot session on the first day of the given events, with a player of this level. The
 * session ends with the test.
 */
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
  await session.closeAndReopenAfter(60);
  return session;
}

export interface TwoRuns extends Partial<SessionOptions> {
  readonly name: ScheduleName;
  readonly level?: number;
  /**
   * Returns the event's controller. Called again each time, because the app is killed between two
   * calls.
   */
  event(): Pick<EventController, 'activity' | 'activityId' | 'isActivityOpen'>;
  /**
   * Whether the bot has played enough of the event's current run. Must be false when a run begins.
   */
  hasPlayed(): boolean;
  /**
   * Expects that nothing of the previous run is left. Called after the first run has closed, and
   * when the second one begins.
   */
  expectNothingLeft(when: 'closed' | 'begun'): void;
  /** Seconds that the bot may play in one run before the test fails. */
  readonly longestRun?: number;
}

/**
 * The bot plays one run under faults, sees it close, plays the next run, and then stays away until
 * after its end.
 */
export async function playTwoRuns(runs: TwoRuns): Promise<Session> {
  const { name, level, event, hasPlayed, expectNothingLeft, longestRun = 1800, ...options } = runs;
  const session = await startSessionWithEvents(
    { seed: 3, faults: true, events: [name], ...options },
    level,
  );
  const play = async () => {
    expect([event().isActivityOpen, hasPlayed()]).toEqual([true, false]);
    const end = session.secondsPlayed + longestRun;
    await session.playUntil(() => hasPlayed() || session.secondsPlayed > end);
    expect(hasPlayed(), 'whether the bot has played enough of the run').toBe(true);
    expect(event().activityId).toBe(String(event().activity?.id));
    return event().activityId;
  };

  const first = await play();
  await session.closeAndReopenAfter((event().activity?.intervalToClose() ?? 0) + 60);
  expect(event().isActivityOpen).toBe(false);
  expectNothingLeft('closed');

  await session.closeAndReopenAfter((event().activity?.intervalToOffline() ?? 0) + 60);
  expectNothingLeft('begun');
  const second = await play();
  expect(second).not.toBe(first);

  await session.closeAndReopenAfter((event().activity?.intervalToOffline() ?? 0) + 60);
  expect(event().activityId).not.toBe(second);
  const end = session.secondsPlayed + 20;
  await session.playUntil(() => session.secondsPlayed > end);
  await session.checkMoveToNewPhone();
  return session;
}
