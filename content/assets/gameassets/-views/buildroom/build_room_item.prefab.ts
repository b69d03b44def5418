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

/** One line of objects in a room: the next object, its price, and how many are built. */
export const buildRoomItem = card(
  'build_room_item',
  pressable({ width, height: 112 }),
  sprite('disc', 'disc', { color: '#FFF0CF', width: 96, height: 96, x: -268, y: 3 }),
  sprite('build_2', 'plain', { width: 84, height: 84, x: -268, y: 3 }),
  label('name', { size: 31, align: 'left', width: 250, x: -76, y: 22 }),
  plate(
    'level',
    'pill/small',
    { width: 140, height: 34, x: -201, y: -22, anchorX: 0 },
    row(
      'stars',
      { anchorX: 0, width: 140, height: 34, gap: 2 },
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
