import { slot } from '../core/port';
import { timers } from '../engine';

/** What the host shows before the game can draw anything, such as the page's own picture. */
export const firstPicture = slot('firstPicture', {
  /** Seconds for which it does in place of the loading screen. Most starts are over by then. */
  maxSeconds: 0,
  /** 0 to 1. */
  showProgress: (_share: number): void => {},
  hide: (): void => {},
  /** Again: the player waits, and the game has no picture yet. */
  show: (): void => {},
  /** The game can't even show a dialog. Settles when the player wants to try again, or with `lineBack`. */
  waitForRetry: (_lineBack: Promise<void>): Promise<void> => timers.sleep(3),
});
