import { hook } from '../../core/port';

/**
 * The player needed energy and closed the energy window without getting any. Listeners can offer a
 * reminder.
 */
export const energyDeclined = hook('energy.declined');
