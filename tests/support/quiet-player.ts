import { onTestFinished, vi } from 'vitest';
import { type ScheduleName, schedules } from '../../content/calendar';
import { occasions, type PopupName } from '../../src/activities/popups/popup-order';
import { popups } from '../../src/activities/popups/ports';
import type { Feature } from '../../src/core/define-feature';
import { overrideSlot } from '../../src/core/port';
import { RandomGenerator } from '../../src/core/random-generator';
import { clock } from '../../src/engine';
import { PlayerManager } from '../../src/player/player-manager';
import { GameRun } from '../game/start-game';

/** Tasks of the pop-up queue that open no window: they lead to a new tab, or request orders. */
const noWindows: readonly PopupName[] = ['TabUnlockGuideTask', 'PaidOrdersTask'];

/**
 * Lets only the `kept` pop-ups open by themselves, and those that answer something that has just
 * happened. Returns a function that lifts this restriction.
 */
export function allowOnlyPopups(...kept: string[]): () => void {
  const { EventChange, Play } = occasions;
  const left: readonly string[] = [...kept, ...noWindows, ...EventChange, ...Play];
  const others = Object.keys(popups).filter((name) => !left.includes(name));
  return overrideSlot(popups, Object.fromEntries(others.map((name) => [name, undefined])));
}

/** A feature for `GameRun.start` that lets only the `kept` pop-ups open. */
export const onlyPopups = (...kept: string[]): Feature => ({
  screens: { install: (scope) => scope.defer(allowOnlyPopups(...kept)) },
});

const allEvents = Object.keys(schedules) as ScheduleName[];

/**
 * Starts the game for a player of this level while one event runs, or all of them. Only the `kept`
 * pop-ups open.
 */
export async function startWithEvent(
  event: ScheduleName | 'all',
  level: number,
  ...kept: string[]
): Promise<GameRun> {
  const run = await GameRun.start(onlyPopups(...kept));
  PlayerManager.instance.userData.playerData.level = level;
  PlayerManager.forceSync();
  await run.restartWithEvents(...(event === 'all' ? allEvents : [event]));
  await run.runUntilShown('tab_bar');
  return run;
}

/** Seconds by which the server's clock is ahead in a test with `startGameWithRace`. */
export const serverClock = { skipped: 0 };

/**
 * Starts the game for a player who may join this race. The server's clock follows `serverClock`.
 * The game closes with the test.
 */
export async function startGameWithRace(event: ScheduleName): Promise<GameRun> {
  const run = await startWithEvent(event, 16);
  onTestFinished(() => run.close());
  serverClock.skipped = 0;
  await run.stopServer();
  // A fixed seed, so that who wins a race doesn't depend on chance.
  const luck = new RandomGenerator(1);
  await run.startServer({
    clock: () => Date.now() + serverClock.skipped * 1000,
    random: () => luck.random(),
  });
  return run;
}

/**
 * Puts the app into the background for this many seconds. Both the device's clock and the server's
 * move on.
 */
export function sleepInBackground(run: GameRun, seconds: number): void {
  const { events } = run.screen.host;
  const before = serverClock.skipped;
  const device = vi.spyOn(clock, 'wallTime');
  device.mockImplementation(() => Date.now() + (serverClock.skipped - before) * 1000);
  onTestFinished(() => device.mockRestore());
  events.emit('hide');
  serverClock.skipped += seconds;
  events.emit('show');
}
