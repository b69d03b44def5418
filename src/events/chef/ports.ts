import { hook } from '../../core/port';

export const chefHooks = {
  /** Called at the end of a run, just before the kitchen's board is removed. */
  closing: hook('chef.closing'),
};
