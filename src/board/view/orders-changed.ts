import type { BoardType } from '../model/game-board-define';

/** Sent with the type of a board when orders were added to it or removed. */
export const OrdersChangedEvent = 'com.task.eventname.addTaskItem';

declare module '../../core/event-name' {
  interface EventPayloads {
    [OrdersChangedEvent]: [board: BoardType];
  }
}
