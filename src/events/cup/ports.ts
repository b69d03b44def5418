import { hook } from '../../core/port';
import type { CupData, RemovedToken } from './cup-data';

/**
 * Through these hooks, the cups' rules notify their screens of changes that have already happened.
 */
export const cupHooks = {
  /**
   * A challenge has begun. `removed` contains the items that counted only for the previous
   * challenge.
   */
  challengeStarted:
    hook<(cup: CupData, removed: readonly RemovedToken[]) => void>('cup.challengeStarted'),
  /** Called when a challenge's time has run out while the game was open. */
  challengeExpired: hook('cup.challengeExpired'),
  won: hook<(cup: CupData) => void>('cup.won'),
  /** Called when the player is in a cup that has closed, and must be led out of it. */
  playerMustLeave: hook('cup.playerMustLeave'),
};
