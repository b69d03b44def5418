import type { Feature } from '../messages/feature';
import { activities } from './activities';
import { configuration } from './configuration';
import { login } from './login';
import { save } from './save';

/** All that the server can do for the game. */
export const features: readonly Feature[] = [login, configuration, save, activities];
