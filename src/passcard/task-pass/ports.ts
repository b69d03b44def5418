import { hook } from '../../core/port';

/** A new day's tasks have come while the game runs. */
export const tasksRenewed = hook('taskPass.renewed');
