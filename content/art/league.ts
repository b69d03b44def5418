/*
 * Turns short badge descriptions into SVG pictures and paints the sky behind the league page. A
 * description passes through `badgePicture` to `drawBadge`, which joins wings, laurel, ribbon,
 * crown, shield and centre as strings, back to front, round 0, 0. `badgePicture` then scales the
 * result, moves it to the picture's middle and adds the motif on top. The table of pictures is
 * built once, when the module loads. `leagueSky` is separate and shares only small helpers such as
 * `times`.
 */
import { softStar, spark } from './effects';
import { highlight } from './light';
import { colors, type Role, roles } from './palette';
import type { Picture, Pictures } from './picture';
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
 * Badges of the leagues, each drawn round 0, 0 on a square of 240. Each grade adds something to the
 * badge of the grade below.
 */

const wood = { light: '#E9C08C', base: '#C48F55', edge: '#87562B' };
const bronze = { light: '#FFC59A', base: '#DD8548', edge: '#984A22' };
const silver = { light: '#FFFFFF', base: '#C2CCE4', edge: '#7480A8' };
const gold = { light: '#FFF0A0', base: '#FFC02E', edge: '#C4760C' };
const ice = { light: '#FFFFFF', base: '#A5E6FF', edge: '#4A8FCB' };
const leaf = { light: '#C5F08A', base: '#72C24B', edge: '#3F8A32' };
const night = { light: '#8E6BF0', base: '#4A2FA8', edge: '#2B1A6B' };

interface Badge {
  readonly metal: Role;
  readonly field: Role;
  /**
   * Also colours the jewel of the crown. Without a ribbon, the jewel takes the colours of `field`.
   */
  readonly ribbon?: Role;
  /** Numbers of laurel leaves and of feathers at each side. */
  readonly leaves?: number;
  readonly feathers?: number;
  /** Number of points of the crown. */
  readonly crown?: number;
  /** Number of corners of the gem in the middle. A badge without gem and motif has a star there. */
  readonly gem?: number;
  /** Name of an icon that takes the place of the gem. */
  readonly motif?: string;
  readonly halo?: boolean;
}

/**
 * The position in this list becomes the number in the picture's name, so a grade inserted in the
 * middle renames all grades after it.
 */
const grades: readonly Badge[] = [
  { metal: wood, field: { ...leaf, light: '#FFFBE0', base: '#E6F5B8' }, motif: 'seedling' },
  { metal: bronze, field: { ...bronze, light: '#D67F48', base: '#AD5A2A' }, ribbon: roles.jade },
  {
    metal: silver,
    field: { ...silver, light: '#9FB0DA', base: '#7485BA' },
    ribbon: roles.sky,
    leaves: 3,
  },
  {
    metal: gold,
    field: { ...gold, light: '#FFA83A', base: '#E07A14' },
    ribbon: roles.rose,
    leaves: 5,
  },
  { metal: gold, field: roles.jade, ribbon: roles.jade, feathers: 2, gem: 4 },
  { metal: silver, field: roles.sky, ribbon: roles.sky, feathers: 3, gem: 6 },
  { metal: gold, field: roles.rose, ribbon: roles.rose, feathers: 4, gem: 5 },
  { metal: gold, field: roles.grape, ribbon: roles.grape, feathers: 4, gem: 8, crown: 3 },
  {
    metal: ice,
    field: { ...night, light: '#4F8BEA', base: '#2853B8' },
    ribbon: roles.sky,
    feathers: 5,
    motif: 'gem-stone',
    crown: 5,
  },
  {
    metal: gold,
    field: night,
    ribbon: roles.rose,
    feathers: 5,
    motif: 'glowing-star',
    crown: 5,
    halo: true,
  },
];

/**
 * Spans -60 to 60 across and -66 to 76 down. `drawBadge` uses it at full size for the metal rim
 * and at 0.8 for the field, so a new outline changes both.
 */
const SHIELD =
  'M0-66C18-54 40-52 54-52Q60-52 60-45V4C60 40 30 62 0 76C-30 62-60 40-60 4V-45Q-60-52-54-52C-40-52-18-54 0-66Z';

const sheen = ({ light, base }: Role) =>
  vertical(
    [
      [0, light],
      [0.7, base],
    ],
    0.3,
  );
/**
 * The face covers the inner half of the line, which leaves 2.5 of the edge colour visible outside.
 * The copy 3 lower makes the bottom edge thicker.
 */
const outlined = (path: string, role: Role) =>
  at(0, 3, line(path, role.edge, 5)) + line(path, role.edge, 5) + shape(path, sheen(role));
/**
 * The second copy is mirrored, so `half` has to be drawn for the right side, where x is positive.
 */
const both = (half: string) => half + at(0, 0, half, 0, 1, -1);
const times = (count: number, draw: (index: number) => string) =>
  Array.from({ length: count }, (_, index) => draw(index)).join('');
/**
 * Turns run clockwise from the top, with y down: 0 gives [0, -radius] and 0.25 gives [radius, 0].
 */
const around = (radius: number, turns: number) =>
  [radius * Math.sin(2 * Math.PI * turns), -radius * Math.cos(2 * Math.PI * turns)] as const;

function wing(feathers: number, metal: Role): string {
  return times(feathers, (index) => {
    // The lowest feather comes first, so that each higher one overlaps the one below it.
    const fromTop = feathers - 1 - index;
    // Each step down is 7 shorter. With five feathers the top one is 87 long and the lowest 59.
    const length = 62 + feathers * 5 - fromTop * 7;
    const feather = `M0-11C${length * 0.5}-9 ${length * 0.8}-12 ${length}-20C${length + 2} 4 ${length * 0.7} 15 0 13Z`;
    const plume = fromTop % 2 ? { ...metal, base: metal.light, light: colors.white } : metal;
    return at(40, -8 + fromTop * 10, outlined(feather, plume), -30 + fromTop * 17);
  });
}

const laurel = (leaves: number, metal: Role): string =>
  times(leaves, (index) => {
    // Leaves fill five places from the bottom upwards. Three leaves take places 2 to 4, at 0.324
    // to 0.408 of a turn; five begin at 0.24, just above the right-hand point.
    const [x, y] = around(68, 0.24 + (5 - leaves + index) * 0.042);
    const blade = outlined('M0 0C-13-10-11-30 0-40C11-30 13-10 0 0Z', metal);
    return at(x - 4, y + 6, blade, 26 + (5 - leaves + index) * 17);
  });

function crown(points: number, metal: Role, jewel: Role): string {
  const width = 14 + points * 5;
  const tips = Array.from({ length: points }, (_, index) => {
    // Runs from -1 at the left tip to 1 at the right. It needs at least two points, because one
    // would divide zero by zero.
    const across = (2 * index) / (points - 1) - 1;
    return [across * width, -42 + Math.abs(across) * 13] as const;
  });
  // Before each tip but the first comes a notch, half a step to the left. Three points have a
  // `width` of 29, so the tips are at -29, 0 and 29 and the notches at -14.5 and 14.5.
  const rim = tips.flatMap(([x, y], index) =>
    index === 0 ? [[x, y] as const] : [[x - width / (points - 1), -17] as const, [x, y] as const],
  );
  const band = polygon([[6 - width, 6], ...rim, [width - 6, 6]]);
  const pearls = tips.map(
    ([x, y]) => disc(x, y, 6, metal.edge) + disc(x, y - 1, 4.4, colors.white),
  );
  return at(0, -66, outlined(band, metal) + pearls.join('') + disc(0, -11, 6, sheen(jewel)));
}

function gem(corners: number, { light, base, edge }: Role): string {
  // `index` may be a fraction, or equal to `corners`, which leads back to the first corner. The
  // facets rely on both.
  const corner = (radius: number, index: number) => around(radius, index / corners);
  const ring = (radius: number) =>
    polygon(Array.from({ length: corners }, (_, index) => corner(radius, index)));
  const size = corners < 5 ? 38 : 33;
  const facets = times(corners, (index) => {
    const [x, y] = corner(1, index + 0.5);
    // Compares the facet's direction with a light from the upper left; the result lies between -1
    // and 1. With four corners, the upper left facet gets 0.99 and turns almost fully white, the
    // upper right one 0.14, and the lower right one -0.99, which darkens it with `edge`.
    const lit = -x * 0.6 - y * 0.8;
    const facet = polygon([[0, 0], corner(size, index), corner(size, index + 1)]);
    return shape(facet, lit > 0 ? colors.white : edge, { opacity: Math.abs(lit) * 0.7 });
  });
  const table = sheen({ light: colors.white, base: light, edge });
  return (
    line(ring(size), colors.white, 7) +
    shape(ring(size), base) +
    facets +
    shape(ring(size * 0.55), table) +
    spark(-14, -16, 0.9)
  );
}

function drawBadge(badge: Badge): string {
  const { metal, field, ribbon, leaves = 0, feathers = 0 } = badge;
  // Each beam's foot is 1.4 sixteenths of a turn wide, so neighbours overlap and leave no gaps.
  // Long golden beams alternate with shorter rose ones.
  const beams = times(16, (index) =>
    shape(
      polygon([
        around(60, (index - 0.7) / 16),
        around(index % 2 ? 102 : 118, index / 16),
        around(60, (index + 0.7) / 16),
      ]),
      index % 2 ? roles.rose.light : gold.light,
    ),
  );
  const gloss = clipped(SHIELD, oval(-26, -52, 78, 52, colors.white, { opacity: 0.2 }));
  const star =
    softStar(0, 6, 35, metal.edge) +
    softStar(0, 2, 35, metal.light) +
    softStar(0, 3, 20, metal.base);
  // The order is the stacking order. Ribbon and crown come before the shield so that it covers
  // their inner ends. With a motif the centre stays empty here, because `badgePicture` adds the
  // icon.
  return [
    badge.halo ? beams : '',
    both(wing(feathers, metal) + laurel(leaves, metal)),
    ribbon ? both(outlined('M4 50L40 36L62 92L40 88L28 106Z', ribbon)) : '',
    badge.crown ? crown(badge.crown, metal, ribbon ?? field) : '',
    at(0, 4, outlined(SHIELD, { ...metal, light: metal.edge, base: metal.edge })),
    outlined(SHIELD, metal),
    at(0, 1, line(SHIELD, metal.edge, 5) + shape(SHIELD, sheen(field)) + gloss, 0, 0.8),
    badge.gem ? at(0, 3, gem(badge.gem, field)) : badge.motif ? '' : star,
    highlight(-55, -47, 0.8),
    feathers >= 3 ? spark(70, -70, 1.2) + spark(-78, 62, 0.9) : '',
  ].join('');
}

/**
 * Draws a badge as a picture of `size`. `reach` is the width and height of the part of the drawing
 * that the picture shows. Small badges use a lower `reach`, which cuts off the empty border.
 */
function badgePicture(badge: Badge, size: number, reach = 250): Picture {
  // Rounded to two decimals: 260 / 250 gives 1.04, and 80 / 244 gives 0.33.
  const scale = Math.round((size / reach) * 100) / 100;
  const middle = size / 2;
  // The icon lies outside the scaled group, so its position and size are multiplied by `scale`
  // here.
  const motif = badge.motif ? icon(badge.motif, middle, middle + 2 * scale, 74 * scale) : '';
  return { width: size, height: size, svg: at(middle, middle, drawBadge(badge), 0, scale) + motif };
}

/**
 * Wings reach furthest out, then laurel, so they need more of the drawing. A plain badge can be
 * shown larger, at 0.37 instead of 0.33.
 */
const smallReach = ({ feathers, leaves }: Badge) => (feathers ? 244 : leaves ? 226 : 216);

/**
 * Gives each grade two entries, from `grade/1` and `small/1` upwards.
 */
export const leaguePictures: Pictures = {
  ...Object.fromEntries(
    grades.flatMap((badge, index) => [
      [`grade/${index + 1}`, badgePicture(badge, 260)],
      [`small/${index + 1}`, badgePicture(badge, 80, smallReach(badge))],
    ]),
  ),
  league: badgePicture({ metal: gold, field: roles.grape, ribbon: roles.rose }, 260),
  peak: badgePicture(
    {
      metal: gold,
      field: roles.sky,
      ribbon: roles.grape,
      leaves: 5,
      crown: 3,
      motif: 'snow-capped-mountain',
    },
    260,
  ),
  region: badgePicture(
    { metal: gold, field: roles.jade, ribbon: roles.rose, leaves: 5, motif: 'house-with-garden' },
    260,
  ),
  city: badgePicture(
    { metal: silver, field: roles.rose, ribbon: roles.sky, leaves: 3, motif: 'cityscape' },
    260,
  ),
};

/**
 * The evening sky over the lane's roofs, behind the league page. The page's sheet covers everything
 * below the roofs.
 */
export function leagueSky(): Picture {
  const [width, height] = [1000, 560];
  const dusk = vertical([
    [0, '#4B34A6'],
    [0.55, '#8B66EA'],
    [1, '#FFB0BC'],
  ]);
  // Remainders scatter the stars without random numbers, so the picture is the same on each call.
  // They stay above y 420, while the highest roof ridge can't rise above 432.
  const stars = times(46, (index) => {
    const [x, y] = [(index * 377) % width, (index * index * 53 + 20) % 420];
    return index % 4 === 0
      ? spark(x, y, 0.6 + (index % 3) * 0.25, '#FFF3B8')
      : disc(x, y, 1.6 + (index % 3), colors.white, { opacity: 0.55 });
  });
  // Houses are 104 wide and start 116 apart. The first begins at -16 and the last ends at 1016, so
  // the row runs past both sides of the picture.
  const roofs = times(9, (index) => {
    const [x, top] = [index * 116 - 16, 470 + ((index * 37) % 44)];
    const house = polygon([
      [x, height],
      [x, top],
      [x + 52, top - 38],
      [x + 104, top],
      [x + 104, height],
    ]);
    const light = rounded(box(x + 42, top + 2, 20, 24), 6, '#FFE9A6');
    return line(house, '#8560D0', 10) + shape(house, '#8560D0') + light;
  });
  // The centre lies 60 below the picture, so only the upper part of the glow shows, rising from
  // behind the roofs to y 200.
  const glow = disc(
    500,
    620,
    420,
    radial([
      [0, '#FFE9C0', 0.7],
      [1, '#FFE9C0', 0],
    ]),
  );
  return { width, height, svg: rounded(box(0, 0, width, height), 0, dusk) + glow + stars + roofs };
}
