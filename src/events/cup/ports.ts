import { hook } from '../../core/port';
import type { CupData, TakenFromBoard } from './cup-data';

/**
 * Through these hooks, the cups' rules notify their screens of changes that have already happened.
 */
export const cupHooks = {
  /**
   * A challenge has begun. `collected` contains the items that count for one challenge only, and
   * that were therefore removed from the board.
   */
  challengeStarted:
    hook<(cup: CupData, collected: readonly TakenFromBoard[]) => void>('cup.challengeStarted'),
  /** Called when a challenge's time has run out while the game was open. */
  challengeExpired: hook('cup.challengeExpired'),
  won: hook<(cup: CupData) => void>('cup.won'),
  /** Called when the player is in a cup that has closed, and must be led out of it. */
  playerMustLeave: hook('cup.playerMustLeave'),
};
