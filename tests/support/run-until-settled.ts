import type { GameRun } from '../game/start-game';

/** Lets the game run until `work` is done, and returns its result. */
export async function runUntilSettled<T>(run: GameRun, work: Promise<T>): Promise<T> {
  let isDone = false;
  void work.finally(() => {
    isDone = true;
  });
  await run.runUntil(() => isDone);
  return work;
}
