import type { Feature } from '../messages/feature';
import { activities } from './activities';
import { configuration } from './configuration';
import { login } from './login';
import { payment } from './payment';
import { save } from './save';
import { storeCards } from './store-cards';

/** All that the server can do for the game. */
export const features: readonly Feature[] = [
  login,
  configuration,
  save,
  activities,
  payment,
  storeCards,
];
