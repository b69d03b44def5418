import type { BoardType } from '../../board/model/game-board-define';
import { slot } from '../../core/port';
import type { Makeable } from '../../tasks/makeable-items';

/** The board of a live event that has its own card orders. */
export interface CardOrderBoard {
  isOpen(): boolean;
  /** Returns the time at which the board closes, as a timestamp in seconds. */
  closesAt(): number;
  /** Returns the items that the player can make on this board. */
  makeableItems(): Makeable;
}

export const cardOrderBoards = slot<Partial<Record<BoardType, CardOrderBoard>>>(
  'cardOrderBoards',
  {},
);
