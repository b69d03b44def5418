import { BoardController } from './board-controller';
import type { BoardData } from './board-data';
import { itemBorn } from './use-items';

/** Each product changes the board, which would ask for the next one at once. */
let isProducing = false;

/** One product from each producer that needs no tap, while the player is on its board. */
export function tryAutoProduce(board: BoardData): void {
  if (isProducing || BoardController.curBoardType !== board.boardType) return;
  isProducing = true;
  try {
    for (const grid of board.gameBoard.boardGrids) {
      if (grid.isItemCanAutoProduce) itemBorn(board, grid, false);
    }
  } finally {
    isProducing = false;
  }
}
