import type { BoardType } from '../board/model/game-board-define';
import { slot } from '../core/port';
import type { TaskRow } from './base-task';

/** A board besides the main one. */
export interface EventBoard {
  /** The player can go there now. */
  isOpen(): boolean;
  enter(): void;
}

const closed: EventBoard = { isOpen: () => false, enter: () => {} };

/** What orders ask of the rest of the game. */
export const taskPorts = slot('taskPorts', {
  /** Takes things off the boards that no later order wants; the row names their chains. */
  recycleItems: (_row: TaskRow): void => {},
  /** Shows what a thing is and where it comes from. */
  explainItem: (_itemId: string): void => {},
  /** There are stars enough for something in the room that belongs to the board. */
  canBuild: (_board: BoardType): boolean => false,
  /** Goes there. */
  jumpToBuild: (_board: BoardType): void => {},
});

/** The main board's strip leads to the first of them that is open. */
export const eventBoards = slot('eventBoards', { cup: closed, chef: closed });
