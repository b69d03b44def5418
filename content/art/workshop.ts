/*
 * Draws a toymaker's room in a hollow tree for three uses: an event's scene, the tower of a pass
 * and a tall backdrop. The helpers return SVG strings and share the wood and brass colours; the
 * exports place them at different sizes. Order is depth: the wall fills the whole area, so it has
 * to come first.
 */
import { backdropSize, eventScene } from './event-scene';
import { roles } from './palette';
import type { Picture } from './picture';
import { at, box, clipped, disc, icon, line, oval, radial, rounded, shape, vertical } from './svg';

const WOOD = { light: '#F0BE84', base: '#D99A5B', dark: '#B5763F' };
const BRASS = '#F6C45C';

/**
 * Joins `count` drawings, and gives an empty string for 0. For `wall(666, 340)` the count is 666 /
 * 74 = 9, with lines from x 37 to 629.
 */
const times = (count: number, draw: (index: number) => string): string =>
  Array.from({ length: count }, (_, index) => draw(index)).join('');

/** Draws the inside of a hollow tree: upright boards in lamplight. */
const wall = (width: number, height: number): string =>
  rounded(
    box(0, 0, width, height),
    0,
    vertical([
      [0, '#FFE3C2'],
      [1, '#FDC9A2'],
    ]),
  ) +
  times(Math.ceil(width / 74), (index) =>
    line(`M${37 + index * 74} 0v${height}`, '#F0AE80', 3, { opacity: 0.45 }),
  );

/**
 * Drawn round the origin with teeth that reach 52, then scaled, so `radius` is measured to the
 * tips. The disc of 39 covers the inner ends of the teeth, which start at 28.
 */
const cog = (x: number, y: number, radius: number, color: string, turn = 0): string =>
  at(
    x,
    y,
    times(8, (tooth) => at(0, 0, rounded(box(-9, -52, 18, 24), 5, color), tooth * 45)) +
      disc(0, 0, 39, color) +
      disc(0, 0, 26, '#FFFFFF', { opacity: 0.3 }) +
      disc(0, 0, 12, '#FFF3DF'),
    turn,
    radius / 52,
  );

/**
 * Drawn with a radius of 100 and scaled afterwards. The hills end in an arc of 86, the radius of
 * the glass, so they stay off the frame; the bars reach 88 to leave no gap.
 */
const roundWindow = (x: number, y: number, radius: number): string =>
  at(
    x,
    y,
    disc(0, 0, 100, WOOD.base) +
      disc(
        0,
        0,
        86,
        vertical([
          [0, '#D9F7E4'],
          [1, '#8FDDB4'],
        ]),
      ) +
      shape('M-80 32Q-44 -6 -8 30Q34 -14 82 26A86 86 0 0 1 -80 32z', '#5FC796') +
      line('M0 -88V88M-88 0H88', WOOD.light, 8),
    0,
    radius / 100,
  );

/**
 * `y` is the top of the board. The icons end 2 below it, and the board is drawn last to cover
 * that, so they seem to stand on it. Three goods give a board 168 wide.
 */
const shelf = (x: number, y: number, goods: readonly string[]): string =>
  goods.map((name, index) => icon(name, x + 30 + index * 54, y - 24, 52)).join('') +
  rounded(box(x, y, goods.length * 54 + 6, 12), 6, WOOD.dark);

const lamp = (x: number, y: number): string =>
  disc(
    x,
    y + 8,
    38,
    radial([
      [0, '#FFFBD9'],
      [1, '#FFFBD900'],
    ]),
  ) +
  oval(x, y + 8, 8, 11, '#FFD95E') +
  oval(x - 8, y - 4, 11, 6, roles.jade.base) +
  oval(x + 8, y - 4, 11, 6, roles.jade.light);

/** Draws a vine with lamps that hangs in arcs across the room. */
const garland = (width: number, y: number): string =>
  times(Math.ceil(width / 150), (index) => {
    const x = index * 150 - 20;
    // The curve sags by half of its control point's 48, so its lowest point is 24 down. The lamp's
    // leaves lie 4 above its `y`, at 28 - 4 = 24, right on the vine.
    return line(`M${x} ${y}q75 48 150 0`, roles.jade.edge, 4) + lamp(x + 75, y + 28);
  });

const bench = (width: number, y: number, height: number): string =>
  rounded(box(0, y, width, height), 0, WOOD.base) + rounded(box(0, y, width, 16), 0, WOOD.light);

export const workshopScene = eventScene(
  wall(666, 340),
  cog(20, 230, 62, '#F3B183'),
  cog(640, 222, 54, '#F3B183', 20),
  roundWindow(333, 170, 118),
  shelf(24, 150, ['teddy-bear', 'drum', 'kite']),
  shelf(474, 150, ['wrapped-gift', 'yo-yo', 'locomotive']),
  garland(666, 30),
  bench(666, 256, 84),
);

/**
 * The cogs cross the left edge (20 - 60 = -40), and the clip cuts them off along the rounded
 * outline.
 */
export const passTower: Picture = {
  width: 644,
  height: 860,
  svg: clipped(
    'M24 0H620Q644 0 644 24V836Q644 860 620 860H24Q0 860 0 836V24Q0 0 24 0Z',
    wall(644, 860),
    cog(30, 130, 44, '#F3B183'),
    cog(20, 340, 60, BRASS),
    cog(92, 408, 38, '#F3B183', 20),
    roundWindow(66, 720, 52),
    garland(644, 8),
  ),
};

const { width, height } = backdropSize;

/**
 * Layers from back to front, left as a list instead of one string. The pale veil must stay last,
 * because it softens everything before it.
 */
export const workshopHall: readonly string[] = [
  wall(width, height),
  roundWindow(450, 330, 150),
  cog(130, 360, 96, BRASS),
  cog(236, 470, 58, '#F3B183', 20),
  cog(780, 330, 84, '#F3B183', 10),
  cog(690, 440, 54, BRASS),
  garland(width, 130),
  bench(width, 1500, height - 1500),
  rounded(box(0, 0, width, height), 0, '#FFF6E8', { opacity: 0.3 }),
];

export const bellToken: Picture = { width: 64, height: 64, svg: icon('bell', 32, 32, 64) };

/**
 * Glow round a board cell, which is 99 wide. Its middle is transparent, so that the item stays
 * visible.
 */
export const producerLight: Picture = {
  width: 116,
  height: 116,
  svg: [
    [18, 0.3],
    [11, 0.85],
    [4, 1],
  ]
    .map(([thickness = 0, opacity = 0]) =>
      line(
        'M30 11H86Q105 11 105 30V86Q105 105 86 105H30Q11 105 11 86V30Q11 11 30 11z',
        opacity < 1 ? roles.jade.base : '#E9FFF4',
        thickness,
        { opacity },
      ),
    )
    .join(''),
};
