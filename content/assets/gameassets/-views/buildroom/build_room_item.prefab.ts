import { card, label, node, plate, pressable, row, sprite } from '../../../../kit';
import { buildStarIcon } from '../../../../kit/build-star';

const width = 674;
/**
 * Steps of a line: up to five objects that are built one after the other at the same place. Each of
 * them gets a star.
 */
const steps = [1, 2, 3, 4, 5];

const price = (role: 'jade' | 'mute') =>
  plate(
    role,
    `button/${role}-74`,
    { width: 176, height: 74, ...(role === 'mute' && { active: false }) },
    buildStarIcon('icon', 46, { x: -42, y: 4 }),
    label(`${role}_price`, { size: 33, look: role, width: 86, x: 24, y: 4 }),
  );

/** A disc with the picture of an object. */
const objectPicture = (name: string, size: number, x: number) => [
  sprite(`${name}_disc`, 'disc', { color: '#FFF0CF', width: size, height: size, x, y: 3 }),
  sprite(name, 'plain', { width: 0.875 * size, height: 0.875 * size, x, y: 3 }),
];

/**
 * One line of objects in a room: the newest object, the next one with its price, and how many are
 * built.
 */
export const buildRoomItem = card(
  'build_room_item',
  pressable({ width, height: 112 }),
  node('newest', { x: -294 }, ...objectPicture('build_1', 64, 0)),
  node('next', { x: -198 }, ...objectPicture('build_2', 96, 0)),
  sprite('build_arrow', 'badge/up', { x: -258, y: 3, angle: -90, scale: 0.75 }),
  label('name', { size: 31, align: 'left', width: 260, x: -8, y: 22 }),
  plate(
    'level',
    'pill/small',
    { width: 140, height: 34, x: -138, y: -22, anchorX: 0 },
    sprite('rest', 'plain', { color: '#8A6482', width: 100, height: 6, x: 21, anchorX: 0 }),
    node(
      'progress',
      { x: 21, components: [['ProgressBar']] },
      sprite('bar', 'plain', { color: '#FFC63D', width: 100, height: 6, anchorX: 0 }),
    ),
    row(
      'stars',
      { anchorX: 0, width: 140, height: 34, gap: 13 },
      ...steps.map((step) =>
        node(
          `star_${step}`,
          { width: 25, height: 25 },
          sprite('off', 'star/off', { width: 25, height: 25 }),
          sprite('on', 'star/on', { width: 25, height: 25 }),
        ),
      ),
    ),
  ),
  node(
    'enter_btn',
    pressable({ width: 190, height: 96, x: 224, y: 2, deliberate: true }),
    price('jade'),
    price('mute'),
  ),
  sprite('done', 'badge/tick', { width: 58, height: 58, x: 224, y: 2, active: false }),
);
