/**
 * A Wednesday noon in the game's time zone, so that no day, week, month or year ends during a test.
 */
const START_TIME = '2026-01-14T12:00:00+08:00';

/**
 * Sets the clock of this process, which game, server and test share, and lets it run on from there.
 * Results must not depend on when and where the tests run, so each test file starts at the same
 * time. A test that needs another time calls this again.
 */
export function setClock(time: string): void {
  const start = Date.parse(time) - performance.now();
  Date.now = () => Math.floor(start + performance.now());
}

setClock(START_TIME);
