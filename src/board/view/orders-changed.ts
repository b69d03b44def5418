import type { BoardType } from '../model/game-board-define';

/** Sent by the orders, with the type of the board whose orders came or went. */
export const OrdersChangedEvent = 'com.task.eventname.addTaskItem';

declare module '../../core/event-name' {
  interface EventPayloads {
    [OrdersChangedEvent]: [board: BoardType];
  }
}
