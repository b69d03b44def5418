import { hook, slot } from '../../core/port';
import type { RankName } from './rank-settings';

/** How an event's ranking differs from the others. Most rankings need none of these. */
export interface RankRules {
  /**
   * Whether the ranking's entrance button is shown. By default, it is shown while the player can
   * earn points of the event's pass.
   */
  canShow?(): boolean;
  /**
   * Whether a tap on the button may open the ranking. If not, this function tells the player why.
   */
  canEnter?(): boolean;
  /**
   * Hides the play button at the end of the rules when they open for the first time in a run, so
   * that the player continues to the ranking itself.
   */
  readonly hidesPlayButtonAtFirst?: boolean;
}

/**
 * The rankings that are switched on. A live event switches its ranking on with
 * `scope.provide(rankings, { pet: {} })`.
 */
export const rankings = slot<Partial<Record<RankName, RankRules>>>('rankings', {});

/**
 * Called when a day or run of this ranking was settled while the game was open, and the player has
 * won prizes.
 */
export const rankingPrizesArrived = hook<(name: RankName) => void>('rank.prizesArrived');
