import type { EventLook } from './event';
import { prop } from './offer-window';

export const spaceLook: EventLook = {
  role: 'grape',
  scene: 'remote/-spaceTravel/posters/scene',
  cast: [
    prop('rocket', 150, -170, 0, 8),
    prop('satellite', 70, -280, 86, -10),
    prop('flying-saucer', 84, 262, -34, 10),
  ],
};
