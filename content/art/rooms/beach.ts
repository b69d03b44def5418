/*
 * Draws a seaside backdrop as one string of SVG markup. `beach` first works out the paths and the
 * scattered details, then joins the layers from back to front, so a later entry covers an earlier
 * one. Horizon, shore, sun and clouds have fixed coordinates, while the box sets the outer edges.
 * The scatter comes from index arithmetic, not from chance, so the same box gives the same
 * picture.
 */
import { cloud } from '../lane';
import { colors } from '../palette';
import {
  type Box,
  box,
  clipped,
  disc,
  line,
  radial,
  rounded,
  shape,
  shortNumber,
  vertical,
} from '../svg';
import { crease, type Tone } from './soft';

export const sand: Tone = { light: '#FFF3D6', base: '#F9DFAE', deep: '#C98F5E' };

/** The y coordinates at which the sea meets the sky, and at which the sand begins. */
const horizon = 640;
const shore = 812;

const air = vertical([
  [0, '#7FCBEF'],
  [0.55, '#BDEBF4'],
  [1, '#FFF0D2'],
]);
const water = vertical([
  [0, '#8FE0E6'],
  [0.5, '#4FC3DA'],
  [1, '#8DE6DC'],
]);
const sunGlow = radial([
  [0, '#FFFBE3'],
  [0.2, '#FFF4C4', 0.9],
  [0.5, '#FFF0C0', 0.35],
  [1, '#FFF0C0', 0],
]);

/** Draws sky, sea and sand, which take the place of wall and floor. */
export function beach({ x, y, width, height }: Box): string {
  const foot = y + height;
  const right = x + width;
  // Starts one wavelength left of the box and ends beyond its right edge, so neither end of the
  // line shows. A width of 720 with `long` 180 gives 6 repeats, from x - 180 to x + 900.
  const wave = (base: number, high: number, long: number) => {
    const count = Math.ceil(width / long) + 1;
    return `M${x - long} ${base}${`q${long / 4} ${-high} ${long / 2} 0t${long / 2} 0`.repeat(count + 1)}`;
  };
  const glints = Array.from({ length: 26 }, (_, index) => {
    const share = (index * 0.618) % 1;
    const down = horizon + 16 + ((index * 37) % 130);
    // Glints grow longer and thicker towards the shore. The lowest possible `down` is 785, which
    // gives a length of 59.5, and the 90 taken off the width below keeps even that one inside the
    // box.
    const long = 16 + (down - horizon) * 0.3;
    const left = x + 20 + (width - 90) * share;
    return line(
      `M${shortNumber(left)} ${down}h${shortNumber(long)}`,
      colors.white,
      3 + (down - horizon) * 0.02,
      { opacity: 0.55 },
    );
  });
  const dunes = Array.from({ length: 40 }, (_, index) => {
    // Needs a `foot` below 922 (shore + 110). With a higher one the factor turns negative and the
    // marks climb towards the water.
    const down = shore + 70 + (((index * 83) % 100) / 100) * (foot - shore - 110);
    const left = x + 10 + (width - 60) * ((index * 0.618) % 1);
    return index % 3
      ? disc(left, down, 2.5 + (index % 4), sand.deep, { opacity: 0.22 })
      : line(`M${shortNumber(left)} ${shortNumber(down)}q14-7 30 0`, sand.deep, 3, {
          opacity: 0.2,
        });
  });
  // The raised copies of this outline show only as strips above the sand, because the sand is
  // painted over them.
  const edge = `M${x} ${shore + 16}Q${x + width * 0.2} ${shore - 26} ${x + width * 0.42} ${shore + 14}T${x + width * 0.8} ${shore + 6}T${right} ${shore + 12}V${foot}H${x}Z`;
  const beachSand = vertical([
    [0, '#EBC892'],
    [0.1, sand.base],
    [1, '#FFEBC4'],
  ]);
  return [
    rounded(box(x, y, width, horizon - y), 0, air),
    disc(170, 330, 330, sunGlow),
    disc(170, 330, 44, '#FFFDF0'),
    ...[
      [430, 300, 1.3, 0.9],
      [-150, 470, 1, 0.8],
      [640, 470, 0.8, 0.75],
      [250, 120, 1.1, 0.7],
      [840, 250, 1.2, 0.8],
    ].flatMap(([left = 0, top = 0, scale = 1, opacity = 1]) =>
      left > x && left + 140 * scale < right && top - 60 > y
        ? [cloud(left, top, scale, opacity)]
        : [],
    ),
    // An island far off.
    shape(`M${450} ${horizon + 4}q50-62 104-40t80 10 90 30Z`, '#9FD8C4'),
    shape(`M${500} ${horizon + 4}q40-34 84-20t110 20Z`, '#7FC7AC'),
    rounded(box(x, horizon, width, shore - horizon + 40), 0, water),
    rounded(box(x, horizon, width, 5), 0, colors.white, { opacity: 0.55 }),
    ...glints,
    shape(edge, '#C9F3EC', { transform: 'translate(0 -26)', opacity: 0.6 }),
    shape(edge, colors.white, { transform: 'translate(0 -12)', opacity: 0.95 }),
    shape(edge, beachSand),
    clipped(edge, crease(wave(shore + 26, 10, 180), 16, 0.35, '#B98458'), ...dunes),
  ].join('');
}
