/*
 * Builds SVG pictures from small helpers that return strings, such as `arch`, `drips` and
 * `sprinkles`. House and castle are composed of these, and the scene and the backdrop then reuse
 * both at a smaller scale. Within a picture the order of the strings is the order of painting, so
 * shadows come first and toppings last. The pictures are built while the module loads, so a helper
 * that is a `const` must stand above the first picture that uses it.
 */
import { backdropSize, eventScene } from './event-scene';
import { colors, type Role, roles } from './palette';
import type { Picture } from './picture';
import {
  at,
  box,
  clipped,
  disc,
  icon,
  line,
  oval,
  polygon,
  radial,
  rounded,
  shape,
  vertical,
} from './svg';

/*
 * Pictures of the candy event and its map: icing, a chocolate road, gingerbread houses and a
 * castle.
 */

const WHITE = colors.white;
export const ICING_GROUND = '#FFD3E4';
export const ICING_HEM = '#FFF3F8';
const CARAMEL: Role = { light: '#C98A5E', base: '#96573A', edge: '#6E3B2A' };
/**
 * The castle's five gumdrops take the entries 1 to 5 and so skip the white at the start. A shorter
 * list would turn the last ones white.
 */
const SPRINKLES = ['#FFFFFF', '#FFE27A', '#8AD6FF', '#6BE3BB', '#FF8FB1', '#C6ABFF'];

/**
 * `swing` is how far the road bends to each side of the middle, and `rise` how much higher each
 * stop is than the one before.
 */
export const ROAD = { swing: 215, rise: 320 } as const;

const blend = (top: string, foot: string) =>
  vertical([
    [0, top],
    [1, foot],
  ]);

const ground = (x: number, y: number, width: number): string =>
  oval(x, y, width / 2, width / 11, '#B4487A', { opacity: 0.22 });

/** Draws sprinkles that are evenly scattered over the area, in the same places in every build. */
function sprinkles(x: number, y: number, width: number, height: number, count: number): string {
  // The fractions replace random numbers, so the result is repeatable. Index 0 lies in the middle
  // of the area; index 1 lies at 0.2549 of the width and 0.0698 of the height. These are the
  // centres of the pieces, so a piece near the border sticks out a little.
  return Array.from({ length: count }, (_, index) => {
    const [across, down] = [(0.5 + index * 0.7549) % 1, (0.5 + index * 0.5698) % 1];
    const piece = line('M-5 0H5', SPRINKLES[index % SPRINKLES.length] ?? WHITE, 6);
    return at(x + across * width, y + down * height, piece, index * 67);
  }).join('');
}

/** Draws a band of icing that runs down in drops. `x`, `y` is its upper left corner. */
function drips(x: number, y: number, width: number, count: number, color: string): string {
  const step = width / count;
  // Long and short drops alternate. With a width of 384 and a count of 8 the step is 48, and the
  // drops are 72 and 50.4 long. Each is one unit wider than its step, which closes the seam to the
  // next. An even count ends on a short drop, so a copy alongside carries on the rhythm.
  return Array.from({ length: count }, (_, index) =>
    rounded(box(x + index * step, y, step + 1, step * (index % 2 ? 1.05 : 1.5)), step, color),
  ).join('');
}

/**
 * The white line shows through the gaps between the coloured dashes. The ends must be butt: at a
 * width of 11, round ones would add 5.5 to both ends of a dash and close the gaps of 9.
 */
const cane = (path: string, color: string, width: number): string =>
  line(path, WHITE, width) +
  line(path, color, width, { 'stroke-dasharray': '9 9', 'stroke-linecap': 'butt' });

/**
 * `height` includes the round top, so it must not be less than `half`. A window with a half width
 * of 13 and a height of 34 has straight sides of 21 below an arc of radius 13.
 */
const arch = (x: number, foot: number, half: number, height: number): string =>
  `M${x - half} ${foot}v${half - height}a${half} ${half} 0 0 1 ${2 * half} 0V${foot}Z`;

const litWindow = (x: number, y: number): string =>
  shape(arch(x, y, 13, 34), blend('#FFF6C4', '#FFC94D'), { stroke: WHITE, 'stroke-width': 5 });

const door = (x: number, foot: number, half: number, { base, edge }: Role): string =>
  shape(arch(x, foot, half, 2.8 * half), blend(base, edge), { stroke: WHITE, 'stroke-width': 6 }) +
  disc(x + half / 2, foot - half, 4, '#FFE27A');

const gumdrop = (x: number, y: number, color: string): string =>
  shape(arch(x, y, 14, 22), color) + oval(x - 5, y - 15, 4, 3, WHITE, { opacity: 0.7 });

/** Outline of each kind of roof, and the `y` of its top, where the topping is placed. */
const roofs = {
  gable: ['M14 142Q2 138 12 124L98 52Q120 36 142 52L228 124Q238 138 226 142Z', 44],
  dome: ['M22 142Q4 138 14 118C34 30 206 30 226 118Q236 138 218 142Z', 52],
  cake: [
    'M20 142Q12 142 12 132V112Q12 96 30 96H52V72Q52 58 68 58H172Q188 58 188 72V96H210Q228 96 228 112V132Q228 142 220 142Z',
    58,
  ],
} as const;

/** Draws a gingerbread house, 240 × 250. */
function house(role: Role, roofKind: keyof typeof roofs, topping: string): string {
  const [roof, top] = roofs[roofKind];
  return [
    ground(120, 232, 232),
    rounded(box(34, 120, 172, 114), 16, blend('#F7C98C', '#E09B55')),
    drips(34, 134, 172, 9, '#B9733A66'),
    cane('M42 160V226M198 160V226', role.base, 11),
    litWindow(71, 208),
    litWindow(169, 208),
    door(120, 231, 22, role),
    drips(21, 126, 198, 9, WHITE),
    at(0, 6, shape(roof, role.edge)),
    shape(roof, blend(role.light, role.base)),
    clipped(roof, oval(84, 62, 84, 36, WHITE, { opacity: 0.28 }), sprinkles(40, 72, 160, 60, 13)),
    gumdrop(26, 238, '#6BE3BB'),
    gumdrop(214, 238, '#FF8FB1'),
    icon(topping, 120, top - 4, 78),
  ].join('');
}

/**
 * The shadow on the ground reaches down to 232 + 232 / 11, about 253, so the pictures are 256
 * high, a little more than the house itself.
 */
export const candyHouses: readonly Picture[] = [
  house(roles.rose, 'gable', 'strawberry'),
  house(roles.sky, 'dome', 'cookie'),
  house(roles.honey, 'cake', 'doughnut'),
  house(CARAMEL, 'gable', 'chocolate-bar'),
  house(roles.jade, 'dome', 'cherries'),
  house(roles.grape, 'cake', 'cupcake'),
].map((svg) => ({ width: 240, height: 256, svg }));

/**
 * `top` is the height of the eaves. The walls run from there down to 372 whatever `top` is, so
 * towers of different heights share one foot line. The castle paints its middle tower before the
 * front wall, which hides the lower part of it.
 */
function tower(x: number, top: number, half: number, { light, base }: Role): string {
  // The tip lies 2.1 times `half` above the eaves: for the middle tower at 124 - 109.2 = 14.8,
  // which leaves room for the ball of radius 10. The lower edge sags, so the roof looks round.
  const cone = `M${x - half - 12} ${top}Q${x - 14} ${top - 40} ${x} ${top - 2.1 * half}Q${x + 14} ${top - 40} ${x + half + 12} ${top}Q${x} ${top + 22} ${x - half - 12} ${top}Z`;
  // The stripes are longer than the roof is wide, and the clipping to the cone trims them.
  const stripes = [0, 1, 2].map((turn) =>
    line(`M${x - 70} ${top + 14 - 30 * turn}l140-40`, WHITE, 9, { opacity: 0.7 }),
  );
  return [
    rounded(box(x - half, top, 2 * half, 372 - top), 14, blend('#FFFCF4', '#FBDDB4')),
    drips(x - half, top, 2 * half, 5, light),
    shape(cone, blend(light, base)),
    clipped(cone, ...stripes),
    disc(x, top - 2.1 * half, 10, '#F0405E'),
    litWindow(x, top + 84),
  ].join('');
}

/** The castle at the end of the road, 420 × 400. */
const castle = [
  ground(210, 368, 416),
  tower(210, 124, 52, roles.rose),
  rounded(box(80, 232, 260, 140), 14, blend('#FFC2D8', '#F58DB2')),
  drips(100, 222, 220, 9, WHITE),
  ...[128, 169, 210, 251, 292].map((x, index) => gumdrop(x, 228, SPRINKLES[index + 1] ?? WHITE)),
  tower(70, 204, 42, roles.grape),
  tower(350, 204, 42, roles.sky),
  door(210, 370, 34, CARAMEL),
  icon('lollipop', 140, 336, 66, { mirrored: true }),
  icon('lollipop', 280, 336, 66),
].join('');

/**
 * The extra height holds the shadow, which ends at about 406.
 */
export const candyCastle: Picture = { width: 420, height: 410, svg: castle };

/**
 * Room for half the widest line, 48, and for its shadow, which is moved down by 9.
 */
const MARGIN = 60;
/**
 * The cosine makes the road run straight up at both ends, so that pieces meet without a kink. It
 * goes from (60, 380) through (275, 220) to (490, 60). The `Z` has to go, because a closed path
 * would also draw a straight line back to the start.
 */
const swing = polygon(
  Array.from({ length: 41 }, (_, step) => [
    MARGIN + ROAD.swing * (1 - Math.cos((Math.PI * step) / 40)),
    MARGIN + ROAD.rise * (1 - step / 40),
  ]),
).replace('Z', '');

/** One piece of the road, from a stop at the lower left to the next one at the upper right. */
export const roadPiece: Picture = {
  width: 2 * (ROAD.swing + MARGIN),
  height: ROAD.rise + 2 * MARGIN,
  svg: [
    at(0, 9, line(swing, '#EE9FC0', 96)),
    line(swing, WHITE, 96),
    line(swing, CARAMEL.base, 76),
    at(0, 4, line(swing, '#B87650', 66)),
    line(swing, '#FFF1D6', 8, { 'stroke-dasharray': '18 26' }),
  ].join(''),
};

const scallops = (down: number, color: string): string[] =>
  Array.from({ length: 20 }, (_, index) => {
    // Steps of 18 degrees put neighbours at most about 34 apart, so discs with a diameter of 40
    // overlap to a closed rim.
    const turn = (Math.PI * index) / 10;
    return disc(130 + 108 * Math.cos(turn), 104 + down + 82 * Math.sin(turn), 20, color);
  });

/** The biscuit at each stop of the road, on which the racers stand. */
export const roadStop: Picture = {
  width: 260,
  height: 220,
  svg: [
    ...scallops(12, '#D8964F'),
    ...scallops(0, '#F9CF8F'),
    oval(130, 104, 112, 86, '#F9CF8F'),
    oval(130, 108, 98, 74, '#EDB873'),
    oval(130, 103, 98, 74, blend(WHITE, '#FFEFF5')),
    sprinkles(66, 62, 128, 84, 9),
  ].join(''),
};

const PATCH = 'M30 110C0 60 70 10 150 24S300 0 340 60 330 170 240 168 70 190 30 110Z';

/**
 * The sprinkles are not clipped here, so their area has to stay inside the outline of `PATCH`.
 */
export const icingPatch = (color: string): Picture => ({
  width: 370,
  height: 196,
  svg: at(0, 8, shape(PATCH, '#F3AECA')) + shape(PATCH, color) + sprinkles(60, 44, 250, 106, 14),
});

/** Icing that drips into the map from its top. Several copies hang side by side. */
export const icingHem: Picture = {
  width: 384,
  height: 84,
  svg: clipped('M0 0H384V84H0Z', drips(0, 0, 384, 8, '#D9749F66'), drips(0, -8, 384, 8, ICING_HEM)),
};

/** Left half of the curtain of candyfloss, stretched to the height of the screen. */
export const candyfloss: Picture = {
  width: 200,
  height: 440,
  svg: ['#FFB6D3', '#FFD9E8', '#FFF3F8']
    .map((color, layer) => {
      // Each later, lighter layer ends 30 further left and leaves a strip of the one before in
      // view.
      const edge = 160 - 30 * layer;
      // Puffs are 50 apart with a radius of 38, so they overlap. The widest layer reaches 160 + 38
      // = 198, just inside the 200 of the picture.
      const puffs = Array.from({ length: 10 }, (_, index) =>
        disc(edge - 10 * ((index + layer) % 2), 50 * index + 16 * layer - 10, 38, color),
      );
      return clipped('M0 0H200V440H0Z', rounded(box(0, 0, edge, 440), 0, color), ...puffs);
    })
    .join(''),
};

const sky = (width: number, height: number): string =>
  rounded(box(0, 0, width, height), 0, blend('#BDE6FF', '#FFE3F0'));

const cloud = (x: number, y: number, scale: number): string =>
  at(
    x,
    y,
    rounded(box(-70, -4, 140, 36), 18, WHITE) + disc(-22, -2, 28, WHITE) + disc(20, -8, 34, WHITE),
    0,
    scale,
  );

const sun = radial([
  [0, '#FFF8D0', 0.9],
  [1, '#FFF8D0', 0],
]);

export const candyScene = eventScene(
  sky(666, 300),
  disc(120, 40, 200, sun),
  cloud(70, 96, 0.7),
  cloud(600, 84, 0.6),
  oval(120, 300, 260, 110, '#C8F3E0'),
  oval(480, 370, 400, 150, ICING_GROUND),
  at(330, 52, castle, 0, 0.6),
  at(215, 146, house(roles.sky, 'dome', 'cookie'), 0, 0.54),
);

/**
 * Functions above with parameters of the same names use their own values, not these.
 */
const { width, height } = backdropSize;

/**
 * A list of layers from back to front, not a finished picture. The ground from 520 down covers the
 * lower parts of the sky and hills, and the drips then cover its straight upper edge.
 */
export const candyBackdrop = [
  sky(width, 620),
  disc(160, 80, 380, sun),
  cloud(200, 250, 1.1),
  cloud(720, 150, 0.9),
  oval(160, 600, 420, 220, '#C8F3E0'),
  oval(760, 620, 420, 220, '#E4D6FF'),
  at(560, 220, castle, 0, 0.62),
  rounded(box(0, 520, width, height - 520), 0, blend(ICING_GROUND, '#FFC2DA')),
  drips(0, 496, width, 19, WHITE),
  sprinkles(0, 600, width, height - 600, 150),
];
