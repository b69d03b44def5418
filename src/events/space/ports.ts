import { hook } from '../../core/port';

export const spaceHooks = {
  /**
   * Called when the player has reached the stage's target, and the game has tried to get the final
   * place from the server.
   */
  arrived: hook<() => void>('space.arrived'),
};
