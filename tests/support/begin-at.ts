/** A Wednesday, in the game's time zone: no day, week, month or year ends soon. */
const START_TIME = '2026-01-14T12:00:00+08:00';

/**
 * Sets the clock by which game, server and test go, and which runs on from there. Nothing may depend on when
 * and where the tests run: each file begins at the same time, and whoever needs another one names it.
 */
export function setClock(time: string): void {
  const start = Date.parse(time) - performance.now();
  Date.now = () => Math.floor(start + performance.now());
}

setClock(START_TIME);
