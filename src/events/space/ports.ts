import { hook } from '../../core/port';

export const spaceHooks = {
  /** The player has reached the stage's target, and the place is as well known as it can be. */
  arrived: hook<() => void>('space.arrived'),
};
