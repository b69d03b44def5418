import { hook } from '../../core/port';

/**
 * Called when the player needed energy but closed the energy window without getting any. Listeners
 * can offer a reminder.
 */
export const energyDeclined = hook('energy.declined');
