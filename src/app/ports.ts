import { slot } from '../core/port';
import { timers } from '../engine';

/**
 * The picture that the host shows before the game can draw anything. In a browser, it is part of
 * the web page.
 */
export const hostStartPicture = slot('hostStartPicture', {
  /**
   * Seconds for which this picture replaces the loading screen. Most starts take less time, so the
   * loading screen never appears.
   */
  maxSeconds: 0,
  /** `share` is from 0 to 1. */
  showProgress: (_share: number): void => {},
  hide: (): void => {},
  /**
   * Shows the picture again, because the player has to wait and the game can't draw anything yet.
   */
  show: (): void => {},
  /**
   * Called when a step has failed and the game can't even show a dialog yet. Resolves when the
   * player wants to try again, or when `connectionBack` resolves.
   */
  waitForRetry: (_connectionBack: Promise<void>): Promise<void> => timers.sleep(3),
});
