import { badge } from './badge';
import { bean } from './light';
import { colors, roles } from './palette';
import type { Picture, Pictures } from './picture';
import { box, disc, group, icon, inset, line, oval, radial, rounded, shape, vertical } from './svg';

const size = 99;
const whole = box(0, 0, size, size);

const square = (svg: string, reach = 0): Picture => ({
  width: size,
  height: size,
  ...(reach > 0 && { overhang: [reach, reach, reach, reach] as const }),
  svg,
});

/** Free cells in white: each board gives them its own two colours. */
function cellGround(): Picture {
  return square(
    rounded(inset(whole, 1), 16, '#F7F1EA') + rounded(inset(whole, 1, 4, 1, 1), 16, colors.white),
  );
}

/** What lies between the cells, in white. */
const field: Picture = {
  width: 64,
  height: 64,
  slice: [24, 26, 24, 24],
  svg: rounded(box(0, 0, 64, 64), 22, '#F3EDEA') + rounded(box(0, 3, 64, 61), 22, colors.white),
};

/** The cell under a thing in the hand answers: it would find its place here. */
function openCell(): Picture {
  const light = radial([
    [0, colors.white, 0.95],
    [0.7, colors.white, 0.75],
    [1, '#FFE9B5', 0.9],
  ]);
  return square(rounded(inset(whole, 3), 16, light) + frame(inset(whole, 3), 16, '#FFD98A', 4));
}

/** Here two things become one. */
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

/** The last thing of its chain. */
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

/** How much energy a product takes: one bolt, or two while the double bet is on. */
const doubleEnergy: Picture = {
  ...badge('energy'),
  svg: `${badge('energy').svg}${icon('high-voltage', 26, 24, 22)}`,
};

/** A producer rests: the disc of the clock, and the hand's way that is left. */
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

/** A soap bubble with something in it. */
function bubble(): Picture {
  const skin = radial(
    [
      [0, colors.white, 0.6],
      [0.62, '#EAF7FF', 0.5],
      [0.86, '#C4E0FF', 0.62],
      [0.95, '#E6C9FF', 0.85],
      [1, colors.white, 0.95],
    ],
    0.5,
    0.5,
    0.5,
  );
  return {
    width: 124,
    height: 124,
    svg:
      disc(62, 62, 61, skin) +
      line('M22 48A44 44 0 0 1 47 21', colors.white, 8, { opacity: 0.9 }) +
      disc(18.5, 60, 4, colors.white, { opacity: 0.9 }) +
      line('M93 97A46 46 0 0 0 104 82', colors.white, 5, { opacity: 0.6 }),
  };
}

/** A piece of the lilac cloth that flies off when what it covered is found. */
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
      bean(8, 6, 0.7),
    ),
  };
}

/** What only the board shows: its grounds, marks and the parts of its effects. */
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
  bubble: bubble(),
};
