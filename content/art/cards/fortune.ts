/*
 * Builds the tent, its table, the closed curtain and the loose parts as SVG strings while the
 * module loads. Small helpers return fragments, which each picture joins in painting order, so a
 * later piece covers an earlier one. Positions come from arithmetic on an index instead of chance,
 * so the output is the same on each build. The tent and the table share `WIDTH`, and the card slot
 * takes its measures from `cardSize`, so these have to change together.
 */
import { colors, roles } from '../palette';
import type { Picture, Pictures } from '../picture';
import { at, box, disc, inset, line, oval, radial, rounded, shape, vertical } from '../svg';
import { cardSize, moonShape, starShape } from './frames';
import { softGlow, times } from './landscapes';

/* Pictures of the fortune teller's tent, where players merge cards to wish for a new one. */

const WIDTH = 1100;
/**
 * Fills the moon charm, the beads on the table's hem and the ball's stand, so a new tone here
 * recolours all three.
 */
const gold = vertical([
  [0, '#FFF3B0'],
  [0.5, roles.honey.light],
  [1, roles.honey.base],
]);
/**
 * `fold` is the darkest tone. The strips of `curtainHalf` begin and end with it, so that
 * neighbouring strips meet in a shadow without a visible seam.
 */
const velvet = { light: '#B04FC4', base: '#7E2FA3', fold: '#541F7E' };

/**
 * The tips of `starShape` lie 10 units from its middle, so a size of 2.6 gives a star 52 units
 * wide.
 */
const star = (x: number, y: number, size: number, opacity = 1) =>
  at(x, y, shape(starShape, '#FFEFB0', { opacity }), 0, size);
const moon = (x: number, y: number, size: number) => at(x, y, shape(moonShape, gold), 0, size);

/**
 * Scatters stars with remainders instead of random numbers. For index 3 in the tent, x is 1231 %
 * 1100 = 131, y is 1110 % 1000 = 110 and the size is 1.06. Only the middles stay within `width`
 * and `height`, so a star can reach about 11 units further. The curtain therefore passes 380,
 * which keeps its stars off the golden border at 396.
 */
const stars = (count: number, width: number, height: number, opacity: number) =>
  times(count, (index) =>
    star(
      (index * 397 + 40) % width,
      (index * index * 53 + index * 211) % height,
      0.4 + (index % 4) * 0.22,
      opacity,
    ),
  );

/**
 * `charm` brings its own position: the caller has to give it the same x as the cord, and a y a
 * little below `length`, where the glow is.
 */
const hanging = (x: number, length: number, charm: string) =>
  line(`M${x} 0V${length}`, '#E9C98A', 2.5, { opacity: 0.7 }) +
  softGlow(x, length + 16, 60, '#FFE9A0', 0.45) +
  charm;

/** The curtain at the tent's left side, gathered by a golden cord. The right side mirrors it. */
const sideDrape = [
  shape('M0 0H330C330 420 290 720 196 900C230 1040 236 1300 226 1760H0Z', velvet.base),
  ...[0, 1, 2].map((fold) =>
    line(
      `M${290 - fold * 70} 0C${290 - fold * 70} 420 ${256 - fold * 56} 720 ${178 - fold * 30} 900`,
      fold % 2 ? velvet.light : velvet.fold,
      22,
      { opacity: 0.55 },
    ),
  ),
  line('M330 0C330 420 290 720 196 900C230 1040 236 1300 226 1760', roles.honey.light, 7),
  line('M0 880Q120 930 204 896', roles.honey.base, 16),
].join('');

/**
 * The drapes come last because they hide the upper ends of both cords: at the top their edges are
 * at x 330 and, mirrored, at 770, while the cords hang at 318 and 790.
 */
export const tent: Picture = {
  width: WIDTH,
  height: 1760,
  svg: [
    rounded(
      box(0, 0, WIDTH, 1760),
      0,
      vertical([
        [0, '#221A5E'],
        [0.35, '#3D2F94'],
        [0.62, '#9A5FD0'],
      ]),
    ),
    stars(130, WIDTH, 1000, 0.9),
    softGlow(550, 760, 460, '#E7B6FF', 0.45),
    hanging(318, 590, moon(318, 610, 2.4)),
    hanging(790, 560, star(790, 582, 2.6)),
    sideDrape,
    at(WIDTH, 0, sideDrape, 0, 1, -1),
  ].join(''),
};

/**
 * The back edge rises to y 20 in the middle and the front edge sags to 660. The lines along both
 * edges in `table` repeat these curves as numbers, so they must follow any change here.
 */
const TABLE_TOP = 'M0 150Q550-110 1100 150V560Q550 760 0 560Z';

/**
 * The folds of the cloth start at y 560, above the sagging front edge. The table top is painted
 * after them and hides their upper ends.
 */
export const table: Picture = {
  width: WIDTH,
  height: 900,
  svg: [
    shape(
      'M0 400H1100V900H0Z',
      vertical([
        [0.2, velvet.fold],
        [1, '#2F1657'],
      ]),
    ),
    times(11, (fold) => line(`M${50 + fold * 100} 560V900`, velvet.base, 34, { opacity: 0.35 })),
    shape(
      TABLE_TOP,
      radial(
        [
          [0, '#6F7BEA'],
          [0.55, '#4747B8'],
          [1, '#2F2C86'],
        ],
        0.5,
        0.25,
        0.7,
      ),
    ),
    line('M0 150Q550-110 1100 150', '#A9B2FF', 6, { opacity: 0.7 }),
    oval(550, 290, 400, 215, 'none', {
      stroke: roles.honey.light,
      'stroke-width': 3,
      opacity: 0.5,
    }),
    times(36, (index) => {
      // A step of 10 degrees, so 36 stars close the ring. Index 0 is at the far right, index 9 at
      // the front.
      const turn = (index * Math.PI) / 18;
      // The radii are a little larger than those of the oval line, so the stars surround it. Each
      // third star has full size.
      return star(550 + 428 * Math.cos(turn), 290 + 236 * Math.sin(turn), index % 3 ? 0.5 : 1, 0.6);
    }),
    line('M0 560Q550 760 1100 560', roles.honey.base, 14),
    line('M0 556Q550 756 1100 556', roles.honey.light, 7),
    times(27, (index) => {
      // The middle of one of 27 equal sections, which leaves half a gap at both ends of the hem.
      const share = (index + 0.5) / 27;
      // The hem's curve has the height 560 + 400 * share * (1 - share), so starting from 580 keeps
      // each bead 20 below it. In the middle that is 680 under a hem at 660.
      return oval(share * WIDTH, 580 + 400 * share * (1 - share), 7, 13, gold);
    }),
    oval(550, 112, 190, 40, '#221A5E', { opacity: 0.4 }),
    softGlow(280, 60, 58, '#FFD98A', 0.5),
  ].join(''),
};

/** The left half of the closed curtain, stretched to the height of the screen. */
export const curtainHalf: Picture = {
  width: 420,
  height: 1500,
  svg: [
    times(6, (fold) =>
      at(
        fold * 70,
        1500,
        rounded(
          box(0, 0, 1500, 71),
          0,
          vertical([
            [0, velvet.fold],
            [0.45, velvet.light],
            [0.7, velvet.base],
            [1, velvet.fold],
          ]),
        ),
        -90,
      ),
    ),
    stars(40, 380, 1500, 0.7),
    rounded(box(396, 0, 24, 1500), 0, roles.honey.base),
    rounded(box(400, 0, 10, 1500), 0, roles.honey.light),
  ].join(''),
};

/**
 * Turns one arm with two stars round the middle in steps of 72 degrees. The arm's tip is about 188
 * from the middle, so it fits into the square at each angle. `opacity` applies to the arms only;
 * the stars stay opaque.
 */
const mist = (color: string, opacity: number): Picture => ({
  width: 400,
  height: 400,
  svg: times(5, (arm) =>
    at(
      200,
      200,
      shape('M0-30C70-70 150-40 178 60C130-10 70-30 0-30Z', color, { opacity }) +
        star(120, -110, 1.1) +
        star(168, -20, 0.6),
      arm * 72,
    ),
  ),
});

/**
 * Leaves out the lowest 5 units, where a card shows its edge, so the slot has the outline of a
 * card's face.
 */
const card = box(0, 0, cardSize.width, cardSize.height - 5);

/**
 * `ball` and `glass` have equal size, and the glass has no fill, so it can lie over the ball and
 * let it show through. `chosen` is 24 wider and 22 higher than a card, which leaves a rim round
 * one placed on its middle.
 */
export const fortuneParts: Pictures = {
  ball: {
    width: 430,
    height: 430,
    svg: disc(
      215,
      215,
      212,
      radial(
        [
          [0, '#FFE3FA'],
          [0.45, '#C99BFF'],
          [0.85, '#7C6BF0'],
          [1, '#A6D8FF'],
        ],
        0.5,
        0.56,
        0.56,
      ),
    ),
  },
  glass: {
    width: 430,
    height: 430,
    svg: [
      disc(215, 215, 210, 'none', { stroke: '#EAF4FF', 'stroke-width': 6, opacity: 0.85 }),
      line('M44 170A178 178 0 0 1 130 60', colors.white, 22, { opacity: 0.6 }),
      disc(164, 44, 11, colors.white, { opacity: 0.7 }),
      line('M392 270A186 186 0 0 1 318 370', colors.white, 9, { opacity: 0.35 }),
    ].join(''),
  },
  stand: {
    width: 330,
    height: 130,
    svg: [
      oval(165, 100, 160, 30, roles.honey.edge),
      shape('M70 40H260Q262 74 322 90Q165 150 8 90Q68 74 70 40Z', gold),
      shape('M26 4Q165 78 304 4Q300 48 256 62Q165 92 74 62Q30 48 26 4Z', gold, {
        stroke: roles.honey.edge,
        'stroke-width': 3,
        'stroke-linejoin': 'round',
      }),
      ...(
        [
          [95, 50, 8, 'sky'],
          [165, 60, 12, 'rose'],
          [235, 50, 8, 'sky'],
        ] as const
      ).map(([x, y, size, role]) =>
        disc(x, y, size, roles[role].base, { stroke: '#FFF8D9', 'stroke-width': 3 }),
      ),
    ].join(''),
  },
  mist: mist(colors.white, 0.28),
  whirl: mist('#FFF3B0', 0.9),
  slot: {
    ...cardSize,
    svg: [
      rounded(inset(card, 3), 22, '#221A5E', { opacity: 0.45 }),
      rounded(inset(card, 3), 22, 'none', {
        stroke: roles.honey.light,
        'stroke-width': 6,
        'stroke-dasharray': '20 12',
      }),
      line('M101 112V178M68 145H134', '#FFF3C4', 16),
    ].join(''),
  },
  chosen: {
    width: 226,
    height: 316,
    svg: rounded(
      box(0, 0, 226, 316),
      32,
      vertical([
        [0, roles.jade.light],
        [1, roles.jade.base],
      ]),
    ),
  },
};
