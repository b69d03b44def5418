import type { BoardData } from '../model/board-data';
import type { BoardType } from '../model/game-board-define';
import { orders } from '../model/ports';

/** Sent by the orders, with the type of the board whose orders came or went. */
export const OrdersChangedEvent = 'com.task.eventname.addTaskItem';

/** Notes on each thing whether an order asks for it. What is fixed doesn't count. */
export function markWantedItems({ boardType, gameBoard }: BoardData): void {
  const wanted = new Set(orders.getAllNeedItemIds(boardType));
  for (const { item } of gameBoard.boardGrids) {
    if (item) item.taskNeed = !item.isFrozen && wanted.has(item.itemId);
  }
}

declare module '../../core/event-name' {
  interface EventPayloads {
    [OrdersChangedEvent]: [board: BoardType];
  }
}
