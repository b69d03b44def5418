import { hook, slot } from '../../core/port';
import type { RankName } from './rank-settings';

/** What is special about an event's ranking; for most of them nothing is. */
export interface RankRules {
  /** Whether its button shows, in place of "the player can earn points of the pass now". */
  canShow?(): boolean;
  /** Asked at a tap on the button; if not, it tells the player why. */
  canEnter?(): boolean;
  /** The rules lack that step at their first showing, so that the player goes on to the list. */
  readonly hidesPlayButtonAtFirst?: boolean;
}

/** A ranking is on when its event provides it here: `scope.provide(rankings, { pet: {} })`. */
export const rankings = slot<Partial<Record<RankName, RankRules>>>('rankings', {});

/** Prizes of this ranking have come while the game runs. */
export const rankSettled = hook<(name: RankName) => void>('rank.settled');
