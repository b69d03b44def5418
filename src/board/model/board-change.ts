import { countAct } from '../../core/acts';
import type { BoardData } from './board-data';
import { boardHooks, orders, player } from './ports';

/** Ends a step that changed a board: once for each step, when all of it is done. */
export function publishBoardChange(board: BoardData): void {
  countAct();
  for (const { freeItem: item } of board.gameBoard.boardGrids) {
    if (item && !player.hasDiscovered(item.itemId)) player.discover(item.itemId);
  }
  markWantedItems(board);
  boardHooks.changed.emit(board);
}

/** Notes on each item whether an order asks for it. Sealed and covered ones don't count. */
export function markWantedItems({ boardType, gameBoard }: BoardData): void {
  const wanted = new Set(orders.getAllNeedItemIds(boardType));
  for (const { item } of gameBoard.boardGrids) {
    if (item) item.taskNeed = !item.isFrozen && wanted.has(item.itemId);
  }
}
