import { BoardController } from './board-controller';
import type { BoardData } from './board-data';
import { itemBorn } from './use-items';

/** Prevents recursion: each product changes the board, and each change calls `tryAutoProduce`. */
let isProducing = false;

/**
 * Lets each automatic producer make one item while the player is on its board. When few cells are
 * free, the producers keep their items until the player taps them.
 */
export function tryAutoProduce(board: BoardData): void {
  if (isProducing || BoardController.curBoardType !== board.boardType) return;
  isProducing = true;
  try {
    const { gameBoard } = board;
    for (const grid of gameBoard.boardGrids) {
      if (grid.isItemCanAutoProduce && gameBoard.hasRoomToSpare) itemBorn(board, grid, false);
    }
  } finally {
    isProducing = false;
  }
}
