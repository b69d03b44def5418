import '../../src/engine/host/node/environment';
import { clock } from '../../src/engine';
import type { AnyViewController } from '../../src/ui';
import type { GameRun } from '../../tests/game/start-game';
import { timeOf } from './measure';

/** Milliseconds in which the quick curtain falls and rises. */
export const CURTAIN = 183;

/** Script time of a frame in ms, over so many of them. `act` comes before each. */
export async function timeOfFrame(
  frames: number,
  runs: number,
  act: (frame: number) => void = () => {},
): Promise<number> {
  const play = () => {
    for (let frame = 0; frame < frames; frame++) {
      act(frame);
      clock.step(1 / 60);
    }
  };
  return (await timeOf(play, runs)) / frames;
}

/** Milliseconds until the window is built anew, with its bundle loaded. */
export const timeToBuild = (run: GameRun, window: AnyViewController): Promise<number> =>
  timeOf(async () => {
    window.destroyView();
    window.showView(undefined);
    await run.until(() => window.view?.isActive());
  }, 8);

/**
 * Milliseconds until what `begin` sets going has arrived: each frame lasts as its script, or as long as
 * the clock says.
 */
export async function timeToArrive(
  run: GameRun,
  begin: (arrive: () => void) => void,
): Promise<number> {
  let time = 0;
  let last = performance.now();
  let gameTime = clock.time;
  let isThere = false;
  begin(() => {
    isThere = true;
  });
  await run.until(() => {
    const now = performance.now();
    time += Math.max(now - last, (clock.time - gameTime) * 1000);
    [last, gameTime] = [now, clock.time];
    return isThere;
  });
  return time;
}
