import { hook } from '../../core/port';

export const chefHooks = {
  /** The run is over, and its board is about to go. */
  closing: hook('chef.closing'),
};
