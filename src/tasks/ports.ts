import type { TaskRow } from './base-task';

/** What orders ask of the rest of the game. */
export const taskPorts = {
  /** Takes things off the boards that no later order wants; the row names their chains. */
  recycleItems: (_row: TaskRow): void => {},
};
