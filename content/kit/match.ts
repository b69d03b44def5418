import type { NodeData } from '../../src/engine/assets/format';
import { node, type Place } from './node';
import { card } from './parts';
import { icon, sprite } from './picture';
import { label } from './text';

const decoration = (id: string) => `remote/-views/decorate/decorations#${id}`;

/** Width of an avatar's picture. */
const AVATAR = 120;

/** The avatar of a racer in its frame. `showFace` fills it. */
export const racerFace = (name: string, size: number, place: Place = {}): NodeData =>
  node(
    name,
    { ...place, scale: size / AVATAR },
    sprite('avatar', decoration('180101')),
    sprite('frame', decoration('180200')),
  );

/**
 * Shown during matchmaking, for a `MatchSearchView`. It is 590 × 230 and has a seat for each racer.
 * The first seat is the player's.
 */
export const matchSearch = (name: string, seats: number, place: Place = {}): NodeData =>
  card(
    name,
    { width: 590, height: 230, ...place },
    icon('search_lens', 'magnifying-glass-tilted-left', 54, { x: -160, y: 66 }),
    label('search_label', { text: 'match_searching', size: 33, x: 30, y: 66, width: 300 }),
    node(
      'search_seats',
      { y: -28 },
      ...Array.from({ length: seats }, (_, seat) =>
        racerFace('seat', 84, { x: 108 * (seat - (seats - 1) / 2), opacity: seat ? 170 : 255 }),
      ),
    ),
  );

/** Medals for the places 1 to 5, all at the same point. Code shows one of them. */
export const medalOfAnyPlace = (name: string, size: number, place: Place): NodeData =>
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
        label('place', { string: String(number), size: 27, look: 'mute', y: 2 }),
      ),
    ),
  );
