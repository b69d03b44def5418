import type { BoardType } from '../../board/model/game-board-define';
import { slot } from '../../core/port';
import type { Makeable } from '../../tasks/makeable-items';

/** An event's board that has card orders of its own. */
export interface CardOrderBoard {
  isOpen(): boolean;
  /** In seconds, as all timestamps. */
  closesAt(): number;
  /** What the player can make there. */
  makeableItems(): Makeable;
}

export const cardOrderBoards = slot<Partial<Record<BoardType, CardOrderBoard>>>(
  'cardOrderBoards',
  {},
);
