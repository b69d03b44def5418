/*
 * Describes an event's look as plain data: a role, a backdrop path and three props.
 */
import type { EventLook } from './event';
import { sceneProp } from './offer-window';

/**
 * The `sceneProp` calls run once, on import, so whatever uses this look shares their results.
 */
export const spaceLook: EventLook = {
  role: 'grape',
  scene: 'remote/-spaceTravel/posters/scene',
  cast: [
    sceneProp('rocket', 150, -170, 0, 8),
    sceneProp('satellite', 70, -280, 86, -10),
    sceneProp('flying-saucer', 84, 262, -34, 10),
  ],
};
