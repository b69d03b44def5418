import type { BoardType } from '../../board/model/game-board-define';
import { slot } from '../../core/port';
import type { PassName } from '../model/pass-settings';

/**
 * For each pass, the button in its window that opens the ranking. The button is hidden if the pass
 * has no entry here, and while `isShown` returns false.
 */
export const passRankings = slot<Partial<Record<PassName, { isShown(): boolean; open(): void }>>>(
  'passRankings',
  {},
);

export interface PassWindowOptions {
  /** Opens the pass's own rules in place of the rules that all passes share. */
  openRules?(): void;
  /**
   * All boards on which points can be earned, if there are others besides the main board. A player
   * who is on one of them stays there, and isn't sent to the main board.
   */
  readonly boards?: readonly BoardType[];
  /**
   * Called by the button at the bottom of the window, after the window has closed. By default, it
   * leads to the main board, unless the player is already on one of `boards`.
   */
  openPlaceToEarnPoints?(): void;
  /**
   * Whether the player can earn points now. By default, this is so while the run is open for play.
   */
  canEarnPoints?(): boolean;
  /** The key of the button's text in the language table. */
  readonly earnButtonText?: string;
  /** Whether the rewards of levels that the player hasn't reached yet are under glass. */
  readonly coversLevelsAhead?: boolean;
}

export const passWindowOptions = slot<Partial<Record<PassName, PassWindowOptions>>>(
  'passWindowOptions',
  {},
);
