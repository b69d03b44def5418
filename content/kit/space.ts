import type { EventLook } from './event';
import { floatingIcon } from './offer-window';

export const spaceLook: EventLook = {
  role: 'grape',
  scene: 'remote/-spaceTravel/posters/scene',
  cast: [
    floatingIcon('rocket', 150, -170, 0, 8),
    floatingIcon('satellite', 70, -280, 86, -10),
    floatingIcon('flying-saucer', 84, 262, -34, 10),
  ],
};
