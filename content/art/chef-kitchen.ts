/*
 * Draws the chef board's backdrop, the scene for the event's windows, and a hat, a plate and order
 * card walls to match. Small helpers return SVG markup for tiles, shelves, rails and lamps at a
 * given point. The two large pictures join such pieces in painting order, so whatever comes later
 * covers what came before.
 */
import { machinePictures } from './chef-machines';
import { backdropSize, eventScene } from './event-scene';
import { orderCardWall } from './order';
import { colors, roles } from './palette';
import type { Picture } from './picture';
import { at, box, disc, icon, line, oval, rounded, shape, vertical } from './svg';

/*
 * Pictures of the chef event's kitchen: butter-yellow walls, white and jade tiles, and a rail with
 * food and pans.
 */

const plaster = vertical([
  [0, '#FFD98F'],
  [1, '#FFF0CF'],
]);
const wood = '#D9985C';

/**
 * Fills a grid from its upper left corner, row by row. The backdrop's 15 × 19 tiles of 60 cover
 * exactly 900 × 1140, from y 360 down to the floor at 1500.
 */
function tiles(x: number, y: number, columns: number, rows: number, side: number, tint: string) {
  return Array.from({ length: columns * rows }, (_, index) => {
    // With 15 columns, index 17 is column 2 of row 1. The sum 3 is odd, so that tile gets the
    // tint, and its neighbours are cream.
    const [column, row] = [index % columns, Math.floor(index / columns)];
    // Each tile gives up 1 on every side, so a gap of 2 shows the wall painted beneath as grout.
    const area = box(x + column * side + 1, y + row * side + 1, side - 2, side - 2);
    return rounded(area, side / 9, (column + row) % 2 ? tint : colors.cream);
  }).join('');
}

/**
 * Here `y` is the top of the board. The board comes last and covers the feet of the icons, which
 * reach slightly below that edge.
 */
const shelf = (x: number, y: number, size: number, names: readonly string[]): string =>
  names.map((name, index) => icon(name, x + size * (index + 0.6), y - size * 0.44, size)).join('') +
  rounded(box(x, y, size * (names.length + 0.2), 12), 6, wood);

const rail = (x: number, y: number, size: number, names: readonly string[]): string =>
  line(`M${x} ${y}h${size * names.length}`, wood, 7) +
  names
    .map((name, index) => {
      const hook = x + size * (index + 0.5);
      // The hook ends at y + 16 but the icon begins at y + 10, so the icon hides the hook's lower
      // end.
      return line(`M${hook} ${y}v16`, colors.soft, 3) + icon(name, hook, y + 10 + size / 2, size);
    })
    .join('');

/**
 * The cord ends at `y`, and the bulb's middle is 34 lower. The shade is painted last to cover the
 * cord's end and the upper half of the bulb.
 */
const lamp = (x: number, y: number): string =>
  disc(x, y + 34, 70, '#FFFBE0', { opacity: 0.5 }) +
  line(`M${x} 0V${y}`, wood, 4) +
  disc(x, y + 34, 13, colors.white) +
  shape(`M${x - 42} ${y + 34}a42 38 0 0 1 84 0Z`, roles.rose.light);

/** Background of the chef board. */
export const kitchenBackdrop: Picture = {
  ...backdropSize,
  svg: [
    rounded(box(0, 0, 900, 620), 0, plaster),
    lamp(250, 130),
    lamp(650, 130),
    shelf(60, 300, 70, ['jar', 'honey-pot', 'salt']),
    rail(600, 236, 76, ['garlic', 'cooking', 'hot-pepper']),
    rounded(box(0, 360, 900, 1140), 0, '#EBDCC0'),
    tiles(0, 360, 15, 19, 60, '#C6EBDB'),
    rounded(box(0, 1500, 900, 260), 0, '#E8B27C'),
    line('M0 1570H900M0 1640H900M0 1710H900', wood, 3),
    rounded(box(0, 1488, 900, 20), 0, wood),
    rounded(box(0, 0, 900, 1760), 0, '#FFF6E8', { opacity: 0.25 }),
  ].join(''),
};

/** Scene at the top of the chef event's windows. */
export const kitchenScene = eventScene(
  rounded(box(0, 0, 666, 340), 0, plaster),
  rounded(box(0, 168, 666, 172), 0, '#EBDCC0'),
  tiles(-3, 168, 16, 4, 42, '#A8E3CC'),
  shelf(20, 112, 50, ['jar', 'honey-pot', 'salt']),
  rail(490, 54, 52, ['garlic', 'cooking', 'hot-pepper']),
  at(26, 132, machinePictures.oven.svg),
  at(466, 132, machinePictures.juicer.svg),
  rounded(box(0, 278, 666, 62), 0, wood),
);

export const chefHat: Picture = {
  width: 96,
  height: 84,
  svg: [
    ...[
      [24, 34, 22],
      [72, 34, 22],
      [48, 27, 26],
    ].flatMap(([x = 0, y = 0, r = 0]) => [
      disc(x, y + 2, r, colors.lip),
      disc(x, y, r, colors.white),
    ]),
    rounded(box(22, 44, 52, 38), 7, colors.lip),
    rounded(box(22, 40, 52, 38), 7, colors.white),
    line('M37 48V60M48 46V60M59 48V60', colors.porcelain, 3),
    rounded(box(22, 66, 52, 8), 2, roles.rose.base),
  ].join(''),
};

/**
 * The blue ring consists of two half arcs, because an SVG arc that ends where it starts draws
 * nothing.
 */
export const dishPlate: Picture = {
  width: 260,
  height: 84,
  svg:
    oval(130, 48, 128, 35, colors.lip) +
    oval(130, 40, 128, 36, colors.white) +
    line('M20 40a110 28 0 1 0 220 0a110 28 0 1 0 -220 0', roles.sky.light, 3) +
    oval(130, 42, 84, 20, colors.porcelain),
};

/**
 * Back walls of the order cards on the chef board, for waiting orders and for those that can be
 * delivered.
 */
export const kitchenOrderWalls = {
  chef_normal_bg: orderCardWall({ posts: '#C9803F', sky: '#FFD98F', ground: '#FFF6E2' }),
  chef_complete_bg: orderCardWall({ posts: roles.jade.edge, sky: '#FFE9A0', ground: '#E2FAEC' }),
};
