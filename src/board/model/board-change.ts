import { countAsPlay } from '../../core/acts';
import type { BoardData } from './board-data';
import { boardHooks, orders, player } from './ports';

/**
 * Records items that the player has now discovered, marks the items that orders want, and notifies
 * the listeners. Call this once after each move (of the player or of the game), when all its
 * changes are made.
 */
export function announceChangeAndDiscoveries(board: BoardData): void {
  countAsPlay();
  for (const { freeItem: item } of board.gameBoard.boardGrids) {
    if (item && !player.hasDiscovered(item.itemId)) player.discover(item.itemId);
  }
  markWantedItems(board);
  boardHooks.changed.emit(board);
}

/** Marks the items that an order wants. Sealed and covered items don't count. */
export function markWantedItems({ boardType, gameBoard }: BoardData): void {
  const wanted = new Set(orders.getAllNeedItemIds(boardType));
  for (const { item } of gameBoard.boardGrids) {
    if (item) item.taskNeed = !item.isFrozen && wanted.has(item.itemId);
  }
}
