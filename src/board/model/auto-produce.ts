import { BoardController } from './board-controller';
import type { BoardData } from './board-data';
import { itemBorn } from './use-items';

/** Each product changes the board, which would ask for the next one at once. */
let isProducing = false;

/**
 * One product from each producer that needs no tap, while the player is on its board. Where room is short
 * they keep what they have, for the player to tap.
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
