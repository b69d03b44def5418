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

/** They only lead to a new tab, and ask for orders. */
const noWindows: readonly PopupName[] = ['TabUnlockGuideTask', 'PaidOrdersTask'];

/** Only the `kept` pop-ups come, and what has just happened brings its own. Returns what ends that. */
export function allowOnlyPopups(...kept: string[]): () => void {
  const { EventChange, Play } = occasions;
  const left: readonly string[] = [...kept, ...noWindows, ...EventChange, ...Play];
  const others = Object.keys(popups).filter((name) => !left.includes(name));
  return overrideSlot(popups, Object.fromEntries(others.map((name) => [name, undefined])));
}

/** For `GameRun.start`. */
export const onlyPopups = (...kept: string[]): Feature => ({
  screens: { install: (scope) => scope.defer(allowOnlyPopups(...kept)) },
});

const allEvents = Object.keys(schedules) as ScheduleName[];

/** A player of this level in the lane, while one event runs, or all. Only the `kept` pop-ups come. */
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

/** By which the clock of a racer's server is ahead, in seconds. */
export const serverClock = { skipped: 0 };

/** A quiet player who may race, until the test ends. The server goes by `serverClock`. */
export async function startRacer(event: ScheduleName): Promise<GameRun> {
  const run = await startWithEvent(event, 16);
  onTestFinished(() => run.close());
  serverClock.skipped = 0;
  await run.stopServer();
  // Who wins a race doesn't depend on luck.
  const luck = new RandomGenerator(1);
  await run.startServer({
    clock: () => Date.now() + serverClock.skipped * 1000,
    random: () => luck.random(),
  });
  return run;
}

/** The racer's app sleeps for so many seconds. */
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
