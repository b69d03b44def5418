import type { GameBoardGrid } from '../../board/model/game-board-grid';
import { hook } from '../../core/port';

export interface Catch {
  readonly from: GameBoardGrid;
  /** Null when no bottle had room: the firefly counts, and flies off. */
  readonly bottle: GameBoardGrid | null;
  /** The cell holds the full bottle now. */
  readonly hasFilled: boolean;
}

/** For the screen. The rules have acted already. */
export const fireflyHooks = {
  caught: hook<(caught: Catch) => void>('firefly.caught'),
  matchFound: hook<() => void>('firefly.matchFound'),
  /** The run has closed before the prize of its last match was claimed, which comes by mail. */
  leftUnclaimed: hook<() => void>('firefly.leftUnclaimed'),
  /** While the player was not looking at the match, or has looked away before the claim. */
  matchOver: hook<() => void>('firefly.matchOver'),
};
