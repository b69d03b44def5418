/*
 * Lays out one room of the map as a stack of shop pictures. The dark layers come first, `lit`
 * covers them with bright ones and the NPC, and the cover, frame, awning and lamps go on top. The
 * nodes for the locked, progress and button states start active together, so code must hide those
 * that don't fit the room.
 */
import type { NodeData } from '../../../../../src/engine/assets/format';
import {
  button,
  icon,
  label,
  node,
  type Place,
  plate,
  pressable,
  progressBar,
  roundButton,
  row,
  sentence,
  sprite,
} from '../../../../kit';

const shops = 'remote/-views/roomroadmap/shops';
/**
 * Without a `place`, a layer gets no offset of its own in the shop. The `seal` is the one layer
 * that passes a position.
 */
const layer = (name: string, picture: string, place: Place = {}): NodeData =>
  sprite(name, `${shops}#${picture}`, place);

/** Positions of the middle of the shop's window and of its counter. */
const glass = { x: -187, y: -35.5 } as const;
/**
 * `locked`, `progress` and `buttons` are all placed here and would overlap if shown together. The
 * NPC takes the same x, and is drawn before `counter-light` so that it stands behind the counter.
 */
const counter = { x: 114, y: -127 } as const;

/**
 * A room on the map, which looks like a small shop: closed and covered with cloth, or open with an
 * NPC at the counter.
 */
export const roomOnMap = node(
  'road_map_cell',
  { width: 750, height: 480 },
  node(
    'shop',
    { width: 680, height: 440 },
    layer('wall', 'wall-dark'),
    layer('dark_counter', 'counter-dark'),
    node(
      'lit',
      {},
      layer('lit_wall', 'wall-rose'),
      node(
        'npc',
        { x: counter.x, y: -112, scale: 1.08 },
        sprite('body', 'npc1/body', { y: 90 }),
        sprite('head', 'npc1/head', { y: 90 }),
      ),
      layer('counter', 'counter-light'),
      sprite('thumbnail', 'plain', pressable({ ...glass, width: 194, height: 287, active: false })),
    ),
    layer('cover', 'cover'),
    layer('frame', 'frame'),
    layer('awning', 'awning-mute'),
    layer('lamps', 'lamps-off'),
    node('lights', {}, layer('lit_awning', 'awning-rose'), layer('lit_lamps', 'lamps-on')),
    plate(
      'sign',
      `${shops}#sign`,
      { width: 320, height: 66, y: 156 },
      label('count_label', { string: '1-1', size: 27, look: 'soft', x: -108, y: 4, width: 70 }),
      label('name_label', { key: 'room_living', size: 36, x: 18, y: 4, width: 190 }),
    ),
    node(
      'locked',
      counter,
      icon('lock', 'locked', 92, pressable({ y: 135 })),
      sentence('when', { text: 'map_locked', look: 'soft', width: 320, y: 2 }),
    ),
    node(
      'progress',
      counter,
      progressBar('progress_bar', { width: 300, progress: 0.4 }),
      label('progress_label', { string: '4/12', size: 27, look: 'number' }),
    ),
    row(
      'buttons',
      { ...counter, width: 340, height: 80, gap: 20 },
      button('watch_btn', { text: 'map_watch', role: 'sky', height: 74, width: 200 }),
      roundButton('share_button', 'loudspeaker', { role: 'sky', size: 76 }),
    ),
    layer('done', 'seal', { x: -92, y: 78 }),
    node('unlock_spine', {
      ...glass,
      scale: 2.6,
      active: false,
      components: [
        ['Skeleton', { data: { $asset: 'gameassets/-views/main/burst', type: 'skeleton' } }],
      ],
    }),
  ),
);
