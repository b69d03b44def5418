import { hook } from '../../core/port';

/** The player has left the energy window empty-handed: the moment to offer a reminder. */
export const energyDeclined = hook('energy.declined');
