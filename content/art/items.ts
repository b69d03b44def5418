import { glassOfJuice, machinePictures } from './chef-machines';
import { closedChest, openChest } from './chest';
import { bottleItem } from './fireflies';
import { colors, type RoleName, roles } from './palette';
import { catFoodBowl } from './pet';
import type { Picture } from './picture';
import {
  at,
  box,
  clipped,
  disc,
  group,
  icon,
  line,
  oval,
  rounded,
  shape,
  shortNumber,
  vertical,
} from './svg';

/**
 * Side of an item's picture. Boards show items at 82 and producers at 88. The pictures are drawn
 * with twice as many pixels.
 */
const size = 80;
const middle = size / 2;

/**
 * Returns the picture of an item. `art` is usually the name of an icon. Composed pictures have a
 * kind before a colon: "heap:star:3", "chest:jade", "tool:magic-wand", "basket:yarn",
 * "bottle:small", "juice:carrot", "machine:oven", "snack:2".
 *
 * "@gold" at the end puts the picture on a gold base, for items beyond the last icon of their
 * chain.
 */
export function itemPicture(art: string): Picture {
  const [kind = '', foot] = art.split('@');
  const svg = foot ? onGold(drawn(kind, 0.88)) : drawn(kind, 1);
  return { width: size, height: size, svg };
}

function drawn(art: string, scale: number): string {
  const [kind = '', what = '', level] = art.split(':');
  const put: Put = (name, x, y, part) => {
    const place = [
      middle + x * size * scale,
      middle + y * size * scale,
      part * size * scale,
    ] as const;
    return name === 'high-voltage' ? bolt(...place) : icon(name, ...place);
  };
  if (kind === 'heap') return heap(what, Number(level), put);
  if (kind === 'chest') return chest(what as RoleName, false);
  if (kind === 'snack') return catFoodBowl(Number(what));
  if (kind === 'juice') return glassOfJuice(what);
  if (kind === 'machine') return at(0, 7, machinePictures[what as 'oven'].svg, 0, size / 180);
  if (kind === 'tool')
    return group({}, disc(middle, middle, middle, toolPaint), put(what, 0, 0, 0.72));
  if (what) return (arranged[art] ?? noArt(art))(put);
  return put(art, 0, scale < 1 ? -0.04 : 0, 1);
}

function noArt(art: string): never {
  throw new Error(
    `There is no item picture "${art}". Use an icon's name, or a kind that itemPicture lists.`,
  );
}

/**
 * Draws an icon at `x`, `y` from the picture's middle. All lengths are shares of the picture's
 * size.
 */
type Put = (name: string, x: number, y: number, part: number) => string;

const arranged: Readonly<Record<string, (put: Put) => string>> = {
  'jigsaw:box': (put) =>
    rounded(box(10, 20, 60, 55), 10, roles.sky.edge) +
    rounded(box(10, 20, 60, 50), 10, roles.sky.base) +
    rounded(box(5, 9, 70, 20), 8, roles.sky.edge) +
    rounded(box(5, 7, 70, 18), 8, roles.sky.light) +
    disc(middle, 47, 22, colors.cream) +
    put('puzzle-piece', 0, 0.09, 0.48),
  'cards:voucher': (put) =>
    put('admission-tickets', 0, 0, 0.9) + put('crescent-moon', 0.24, -0.2, 0.42),
  'cards:main': (put) => cardBox('sky', 'crescent-moon', put),
  'cards:season': (put) => cardBox('grape', 'cherry-blossom', put),
  'cards:chef': (put) => cardBox('rose', 'cooking', put),
  'basket:yarn': (put) =>
    put('yarn', -0.15, -0.2, 0.5) + put('thread', 0.17, -0.2, 0.46) + put('basket', 0, 0.08, 0.9),
  'board:flatbread': (put) =>
    disc(middle, middle + 3, 36, '#6E3F22') +
    disc(middle, middle - 1, 36, '#9A5E34') +
    put('flatbread', 0, -0.02, 0.8),
  'bottle:small': () => bottleItem(0.74, roles.jade.base, false),
  'bottle:middle': () => bottleItem(0.83, roles.sky.base, false),
  'bottle:large': () => bottleItem(0.92, roles.rose.base, false),
  'bottle:small-full': () => bottleItem(0.74, roles.jade.base, true),
  'bottle:middle-full': () => bottleItem(0.83, roles.sky.base, true),
  'bottle:large-full': () => bottleItem(0.92, roles.rose.base, true),
};

/**
 * Draws a box with three cards, in the colour of the chest that players see when they open the box.
 */
function cardBox(role: RoleName, emblem: string, put: Put): string {
  const { light, base, edge } = roles[role];
  const card = (x: number, y: number, angle: number, face: RoleName) =>
    at(
      x,
      y,
      rounded(box(-15, -21, 30, 42), 6, roles[face].edge) +
        rounded(box(-13.5, -19.5, 27, 39), 5, colors.cream) +
        rounded(box(-10, -16, 20, 26), 3, roles[face].base),
      angle,
    );
  return (
    rounded(box(10, 30, 60, 20), 6, edge) +
    card(24, 30, -18, 'rose') +
    card(56, 30, 18, 'jade') +
    card(middle, 24, 0, 'honey') +
    rounded(box(9, 38, 62, 39), 9, edge) +
    rounded(box(9, 38, 62, 34), 9, base) +
    rounded(box(6, 35, 68, 9), 4.5, light) +
    disc(middle, 57, 14, colors.cream) +
    put(emblem, 0, 0.21, 0.28)
  );
}

const toolPaint = vertical([
  [0, roles.grape.light],
  [0.62, roles.grape.base],
  [1, roles.grape.edge],
]);

/**
 * Draws an amount of a resource, such as stars. The levels differ in shape, so that they can be
 * distinguished when small and without colour: one icon, more icons, a jar, a basket, a chest.
 */
function heap(name: string, level: number, put: Put): string {
  const three = (y: number, part: number) =>
    put(name, -0.2, y + 0.1, part) +
    put(name, 0.2, y + 0.1, part) +
    put(name, 0, y - 0.12, part * 1.06);
  switch (level) {
    case 1:
      return put(name, 0, 0.06, 0.52);
    case 2:
      return put(name, 0, 0, 0.86);
    case 3:
      return three(0.03, 0.52);
    case 4:
      return (
        put('jar', 0, 0, 0.98) +
        put(name, -0.12, 0.2, 0.36) +
        put(name, 0.12, 0.21, 0.36) +
        put(name, 0, 0, 0.38)
      );
    case 5: {
      // The icons hide the basket's handle and lie behind its front.
      const front = clipped(`M0 ${size * 0.6}H${size}V${size}H0Z`, put('basket', 0, 0.04, 0.96));
      const back = put(name, -0.17, -0.24, 0.48) + put(name, 0.19, -0.23, 0.48);
      const sides = put(name, -0.28, -0.04, 0.46) + put(name, 0.28, -0.03, 0.46);
      return put('basket', 0, 0.04, 0.96) + back + sides + put(name, 0, -0.1, 0.62) + front;
    }
    default:
      return chest(chestOf[name] ?? 'rose', true) + three(-0.2, 0.36);
  }
}

const chestOf: Readonly<Record<string, RoleName>> = {
  star: 'rose',
  'high-voltage': 'grape',
  'gem-stone': 'sky',
  coin: 'jade',
};

function chest(role: RoleName, open: boolean): string {
  const scale = 0.27;
  const parts = open ? openChest(role) : closedChest(role);
  // The chest is drawn on 300 × 260, with its lower edge at 248.
  return at(middle - 150 * scale, size * (open ? 0.98 : 0.93) - 248 * scale, parts, 0, scale);
}

function onGold(parts: string): string {
  const foot = (y: number, paint: string) =>
    oval(middle, size * y, size * 0.42, size * 0.08, paint);
  return (
    foot(0.92, roles.honey.edge) +
    foot(0.89, '#FFC63D') +
    oval(size * 0.42, size * 0.875, size * 0.24, size * 0.03, colors.white, { opacity: 0.7 }) +
    parts +
    spark(size * 0.88, size * 0.16, size * 0.11) +
    spark(size * 0.11, size * 0.3, size * 0.08)
  );
}

export function spark(x: number, y: number, r: number, color = '#FFC63D'): string {
  const [left, right, up, down] = [x - r, x + r, y - r, y + r].map(shortNumber);
  const [cx, cy] = [shortNumber(x), shortNumber(y)];
  return shape(
    `M${cx} ${up}Q${cx} ${cy} ${right} ${cy}Q${cx} ${cy} ${cx} ${down}Q${cx} ${cy} ${left} ${cy}Q${cx} ${cy} ${cx} ${up}Z`,
    color,
  );
}

/**
 * Draws a bolt. The icon package has one, too, but it is so thin and orange that it can't be seen
 * in a wicker basket.
 */
function bolt(x: number, y: number, height: number): string {
  const outline = 'M-4-44H24L10-12H32L-14 46-4 8H-28Z';
  const gold = vertical([
    [0, '#FFF6A8'],
    [0.45, '#FFDF3D'],
    [1, '#FFB81F'],
  ]);
  const parts =
    at(0, 3, line(outline, '#D9730D', 9)) +
    line(outline, '#F29A16', 8) +
    shape(outline, gold) +
    line('M1-36L-13-4', colors.white, 5, { opacity: 0.8 });
  return at(x, y, parts, 6, height / 100);
}
