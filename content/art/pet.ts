import { eventScene } from './event-scene';
import { cloud } from './lane';
import { colors, type RoleName, roles } from './palette';
import type { Picture } from './picture';
import { at, box, disc, icon, line, oval, rounded, shape, vertical } from './svg';

const paw = (x: number, y: number, scale: number, color: string, turn = 0): string =>
  at(
    x,
    y,
    oval(0, 3, 6, 5, color) +
      [-7, -2.5, 2.5, 7].map((toe) => disc(toe, Math.abs(toe) * 0.5 - 7, 2.4, color)).join(''),
    turn,
    scale,
  );

/**
 * Draws a bowl from the side, for a picture of 80 × 80. Draw its content first, so that the bowl
 * covers the lower part.
 */
const bowl = (role: RoleName): string =>
  shape(
    'M13 50H67L75 71Q76 77 69 77H11Q4 77 5 71z',
    vertical([
      [0, roles[role].light],
      [0.5, roles[role].base],
      [1, roles[role].edge],
    ]),
  ) +
  rounded(box(9, 45, 62, 10), 5, roles[role].light) +
  paw(40, 66, 0.9, colors.white);

const kibble = (rows: number): string =>
  Array.from({ length: rows }, (_, row) =>
    Array.from({ length: 5 - row }, (_, index) =>
      disc(20 + row * 5 + index * 10, 43 - row * 8, 6.5, (row + index) % 2 ? '#B9793F' : '#D99A55'),
    ).join(''),
  )
    .reverse()
    .join('');

const snacks: readonly (() => string)[] = [
  () => at(8, 10, kibble(1) + bowl('jade'), 0, 0.8),
  () => kibble(3) + bowl('sky'),
  () => icon('fish', 40, 26, 50, { turn: -20 }) + kibble(1) + bowl('rose'),
  () => icon('canned-food', 26, 26, 44) + icon('fish', 52, 28, 46) + kibble(1) + bowl('grape'),
  () =>
    icon('fried-shrimp', 20, 30, 38) +
    icon('tropical-fish', 58, 26, 42) +
    icon('sushi', 40, 30, 46) +
    bowl('honey') +
    icon('sparkles', 40, 11, 22),
];

/** Draws a bowl of cat food as an item. Each level has its own colour and more in the bowl. */
export const catFoodBowl = (level: number): string => snacks[level - 1]?.() ?? '';

export const emptyBowl: Picture = { width: 80, height: 80, svg: bowl('honey') };

const pane = (x: number): string =>
  rounded(box(x, 60, 150, 160), 20, colors.white) +
  rounded(
    box(x + 10, 70, 130, 140),
    12,
    vertical([
      [0, '#8FD2F8'],
      [1, '#DDF3FF'],
    ]),
  ) +
  cloud(x + 16, 130, 0.5, 0.9) +
  line(`M${x + 75} 66v148M${x + 6} 136h138`, colors.white, 7) +
  rounded(box(x - 10, 212, 170, 14), 7, '#E9B673');

/**
 * Scene at the top of the cat event's windows: a sunny corner with a cushion for the visiting cat.
 */
export const petScene = eventScene(
  rounded(
    box(0, 0, 666, 340),
    0,
    vertical([
      [0, '#FFE9BE'],
      [1, '#FFD596'],
    ]),
  ),
  ...Array.from({ length: 22 }, (_, index) =>
    paw(
      30 + (index % 8) * 86 + (index >> 3) * 30,
      36 + (index >> 3) * 84,
      1.5,
      '#FFC877',
      index * 50,
    ),
  ),
  pane(40),
  pane(476),
  rounded(box(0, 250, 666, 90), 0, '#E3A564'),
  oval(333, 272, 150, 36, roles.rose.edge),
  oval(333, 262, 150, 34, roles.rose.light),
);

/**
 * Icon of the event's entrance. The cat wears the ribbon or the crown that came with a track of the
 * pass.
 */
export const dressedCat = (worn: 'ribbon' | 'crown'): Picture => ({
  width: 68,
  height: 68,
  svg:
    icon('cat-face', 34, 38, 62) +
    (worn === 'crown' ? icon(worn, 34, 15, 32) : icon(worn, 52, 19, 28)),
});
