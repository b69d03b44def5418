import { hook } from '../../core/port';

/** Called when new tasks have come while the game is open. */
export const tasksRenewed = hook('taskPass.renewed');
