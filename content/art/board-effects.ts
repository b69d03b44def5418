import { badge } from './badge';
import { spark } from './items';
import { highlight } from './light';
import { colors, roles } from './palette';
import type { Picture, Pictures } from './picture';
import {
  at,
  box,
  clipped,
  disc,
  group,
  icon,
  inset,
  line,
  oval,
  radial,
  rounded,
  shape,
  vertical,
} from './svg';

const size = 99;
const whole = box(0, 0, size, size);

const square = (svg: string, reach = 0): Picture => ({
  width: size,
  height: size,
  ...(reach > 0 && { overhang: [reach, reach, reach, reach] as const }),
  svg,
});

/**
 * Ground of a free cell. It is white, because each board tints its cells in two colours of its own.
 */
function cellGround(): Picture {
  return square(
    rounded(inset(whole, 1), 16, '#F7F1EA') + rounded(inset(whole, 1, 4, 1, 1), 16, colors.white),
  );
}

/** The ground that is visible between the cells. It is white, because each board tints it. */
const field: Picture = {
  width: 64,
  height: 64,
  slice: [24, 26, 24, 24],
  svg: rounded(box(0, 0, 64, 64), 22, '#F3EDEA') + rounded(box(0, 3, 64, 61), 22, colors.white),
};

/** Marks the cell under a dragged item if the item can be dropped there. */
function openCell(): Picture {
  const light = radial([
    [0, colors.white, 0.95],
    [0.7, colors.white, 0.75],
    [1, '#FFE9B5', 0.9],
  ]);
  return square(rounded(inset(whole, 3), 16, light) + frame(inset(whole, 3), 16, '#FFD98A', 4));
}

/** Marks the cell under a dragged item if the dragged item would merge with the one in the cell. */
function mergingCell(): Picture {
  const area = inset(whole, -3);
  const light = radial([
    [0, colors.white],
    [0.55, '#E4FFF3'],
    [1, roles.jade.light],
  ]);
  return square(
    rounded(inset(area, -6), 26, roles.jade.light, { opacity: 0.35 }) +
      rounded(area, 20, light) +
      frame(inset(area, 2.5), 18, colors.white, 5) +
      frame(inset(area, 0.5), 20, roles.jade.base, 3),
    12,
  );
}

const frame = (area: ReturnType<typeof box>, radius: number, color: string, width: number) =>
  rounded(area, radius, 'none', { stroke: color, 'stroke-width': width });

/** Marks an item that is the last of its chain. */
const crown: Picture = {
  width: 36,
  height: 36,
  svg:
    disc(18, 20, 16, colors.ink, { opacity: 0.16 }) +
    disc(18, 18, 16, colors.white) +
    disc(18, 18, 13.2, roles.honey.edge) +
    disc(18, 17.3, 12.6, roles.honey.base) +
    shape('M9.6 13.2l4.3 3.3L18 10.4l4.1 6.1 4.3-3.3-1.7 10.2H11.3Z', colors.white),
};

/**
 * Marks a producer while the double bet is on, when a tap costs twice the energy. Otherwise
 * `power_1` shows a single bolt.
 */
const doubleEnergy: Picture = {
  ...badge('energy'),
  svg: `${badge('energy').svg}${icon('high-voltage', 26, 24, 22)}`,
};

/**
 * Clock on a resting producer or an unlocking box. On this face lies `clockTime` or `boxTime`,
 * which shrinks with the time left.
 */
const clockFace: Picture = {
  width: 36,
  height: 36,
  overhang: [0, 0, 0, 2],
  svg:
    disc(18, 20, 18, colors.ink, { opacity: 0.16 }) +
    disc(18, 18, 18, colors.white) +
    disc(18, 18, 15, roles.sky.edge) +
    disc(18, 18, 12.6, '#E8F5FF'),
};
const clockTime: Picture = {
  width: 26,
  height: 26,
  svg: disc(13, 13, 12.6, roles.sky.base) + oval(13, 7, 8, 4, colors.white, { opacity: 0.28 }),
};
const boxTime: Picture = { width: 26, height: 26, svg: disc(13, 13, 12.6, roles.honey.base) };

const BUBBLE = 124;

/**
 * Lies behind the item in a bubble. It is bright enough to stand out on any cell, even on a covered
 * one.
 */
function bubbleBack(): Picture {
  const middle = BUBBLE / 2;
  const halo = radial([
    [0.7, colors.white, 0.95],
    [0.84, '#FFF3B8', 0.6],
    [1, '#FFF3B8', 0],
  ]);
  const water = radial(
    [
      [0, colors.white],
      [0.55, '#EDFBFF'],
      [0.85, '#B4ECFF'],
      [1, '#FFC9EC'],
    ],
    0.44,
    0.4,
    0.62,
  );
  return {
    width: BUBBLE,
    height: BUBBLE,
    overhang: [16, 16, 16, 16],
    svg:
      disc(middle, middle, middle + 16, halo) +
      disc(middle, middle + 4, middle, roles.sky.edge, { opacity: 0.3 }) +
      disc(middle, middle, middle, colors.white) +
      disc(middle, middle, middle - 3, '#CFEBFF') +
      disc(middle, middle, middle - 10, water),
  };
}

/** Ring in a bubble's rim that shows the time left. */
const bubbleRing: Picture = {
  width: BUBBLE,
  height: BUBBLE,
  svg:
    disc(62, 62, 55.5, 'none', { stroke: roles.sky.base, 'stroke-width': 7 }) +
    disc(62, 62, 56.5, 'none', { stroke: roles.sky.light, 'stroke-width': 2.5 }),
};

/** Lies over the item in a bubble. It has only highlights, so that the item keeps its colours. */
const bubbleShine: Picture = {
  width: BUBBLE,
  height: BUBBLE,
  overhang: [4, 6, 6, 0],
  svg:
    line('M22 50A42 42 0 0 1 46 23', colors.white, 7, { opacity: 0.95 }) +
    disc(20, 62, 3.6, colors.white) +
    line('M90 95A44 44 0 0 0 101 80', colors.white, 4.5, { opacity: 0.8 }) +
    spark(108, 16, 20, colors.white) +
    spark(108, 16, 12, roles.honey.light) +
    spark(11, 102, 13, colors.white),
};

/** Rays behind a box on the board that is ready to give items. */
function readyRays(): Picture {
  const light = radial([
    [0, '#FFF8D0'],
    [1, '#FFD45E'],
  ]);
  const rays = Array.from({ length: 10 }, (_, index) =>
    at(size / 2, size / 2, shape('M0 0L-12-70H12Z', colors.white), index * 36),
  );
  const inside = 'M18 3H81Q96 3 96 18V81Q96 96 81 96H18Q3 96 3 81V18Q3 3 18 3Z';
  return square(shape(inside, light) + clipped(inside, group({ opacity: 0.6 }, ...rays)));
}

/** A splinter of ice, drawn in white so that the effect can tint it. */
const shard: Picture = {
  width: 36,
  height: 44,
  svg: shape('M16 2L34 16 24 42 2 28Z', '#DDE9F2') + shape('M16 2L22 22 2 28Z', colors.white),
};

/**
 * A scrap of the lilac cloth that covers undiscovered items. It flies off when the item is found.
 */
function clothPiece(): Picture {
  const fabric = vertical([
    [0, '#E3D6F3'],
    [1, '#C4B0DD'],
  ]);
  return {
    width: 44,
    height: 44,
    svg: group(
      {},
      rounded(box(2, 4, 40, 38), 12, '#A48DC2'),
      rounded(box(2, 2, 40, 36), 12, fabric),
      highlight(8, 6, 0.7),
    ),
  };
}

/** Pictures that only boards need: grounds, marks and parts of effects. */
export const boardEffects: Pictures = {
  field,
  grid_white: cellGround(),
  'mark/open': openCell(),
  'mark/merge': mergingCell(),
  power_1: badge('energy'),
  power_2: doubleEnergy,
  max: crown,
  'clock/face': clockFace,
  'clock/cool_down': clockTime,
  'clock/unlocking': boxTime,
  'effect/cloth': clothPiece(),
  'effect/shard': shard,
  ready: readyRays(),
  'bubble/back': bubbleBack(),
  'bubble/ring': bubbleRing,
  'bubble/shine': bubbleShine,
};
