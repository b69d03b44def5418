import type { NodeData } from '../../src/engine/assets/format';
import type { EventLook } from './event';
import { node, type Place } from './node';
import { prop } from './offer-window';
import { icon, sprite } from './picture';
import { label } from './text';

export const spaceLook: EventLook = {
  role: 'grape',
  scene: 'remote/-spaceTravel/posters/scene',
  cast: [
    prop('rocket', 150, -170, 0, 8),
    prop('satellite', 70, -280, 86, -10),
    prop('flying-saucer', 84, 262, -34, 10),
  ],
};

/** One child for each place of five; code shows one of them. */
export const placeMedals = (name: string, size: number, place: Place): NodeData =>
  node(
    name,
    place,
    ...['1st', '2nd', '3rd'].map((nth, index) =>
      icon(`medal_${index + 1}`, `${nth}-place-medal`, size, { active: false }),
    ),
    ...[4, 5].map((number) =>
      sprite(
        `medal_${number}`,
        'round/mute',
        { width: size * 0.7, height: size * 0.7, active: false },
        label('place', { string: String(number), size: 24, look: 'mute', y: 2 }),
      ),
    ),
  );
