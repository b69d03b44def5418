import { hook } from '../../core/port';
import type { Collected, CupData } from './cup-data';

/** What the rules of the cups tell their screens. All of it has happened already. */
export const cupHooks = {
  /** A challenge has begun, and has taken back what was left of the last one. */
  challengeStarted:
    hook<(cup: CupData, collected: readonly Collected[]) => void>('cup.challengeStarted'),
  /** A challenge has run out while the game was open. */
  challengeExpired: hook('cup.challengeExpired'),
  won: hook<(cup: CupData) => void>('cup.won'),
  /** The player is in a cup that has closed, and is to be led out. */
  playerMustLeave: hook('cup.playerMustLeave'),
};
