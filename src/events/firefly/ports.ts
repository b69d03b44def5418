import type { GameBoardGrid } from '../../board/model/game-board-grid';
import { hook } from '../../core/port';

/** What a caught firefly has changed on the board. */
export interface BottleChange {
  /**
   * The cell with the bottle that caught the firefly. Null if no bottle had room: the firefly still
   * counts, and flies away.
   */
  readonly bottle: GameBoardGrid | null;
  /**
   * Whether this firefly has filled the bottle. The cell in `bottle` then already contains the full
   * bottle that replaces it.
   */
  readonly hasFilled: boolean;
}

export interface Catch extends BottleChange {
  readonly from: GameBoardGrid;
}

/** Hooks for the event's screens. When they are called, the player's record has already changed. */
export const fireflyHooks = {
  caught: hook<(caught: Catch) => void>('firefly.caught'),
  matchFound: hook<() => void>('firefly.matchFound'),
  /** The run closed before the prize of its last match was claimed. The prize arrives by mail. */
  leftUnclaimed: hook<() => void>('firefly.leftUnclaimed'),
  /**
   * A match ended while its screen was closed, or the player left the screen before the prize was
   * claimed.
   */
  matchOver: hook<() => void>('firefly.matchOver'),
};
