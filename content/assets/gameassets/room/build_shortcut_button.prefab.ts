import { label, node, plate, pressable, row, sprite } from '../../../kit';
import { buildStarIcon } from '../../../kit/build-star';

/** Steps of a line: up to five objects that are built one after the other at the same place. */
const steps = [1, 2, 3, 4, 5];

const face = (role: 'jade' | 'mute') =>
  sprite(
    role,
    `price/${role}`,
    role === 'mute' ? { active: false } : {},
    buildStarIcon('icon', 44, { x: -38, y: 4 }),
    label(`${role}_price`, { size: 32, look: role, width: 72, x: 22, y: 4 }),
  );

/**
 * A button in the room that builds the next object at this place. Above the price, it shows how
 * many objects of the line are built. Its tip points to the place.
 */
export const buildShortcutButton = node(
  'build_shortcut_button',
  {},
  node(
    'btn',
    pressable({ width: 140, height: 96, y: 52, deliberate: true }),
    face('jade'),
    face('mute'),
    sprite('up', 'badge/up', { x: 58, y: 34 }),
  ),
  plate(
    'level',
    'pill/small',
    { width: 84, height: 30, x: -10, y: 102 },
    row(
      'stars',
      { width: 84, height: 30, gap: 1 },
      ...steps.map((step) =>
        node(
          `star_${step}`,
          { width: 22, height: 22 },
          sprite('off', 'star/off', { width: 22, height: 22 }),
          sprite('on', 'star/on', { width: 22, height: 22 }),
        ),
      ),
    ),
  ),
);
