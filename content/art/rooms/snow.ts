/*
 * Paints the winter scenery and supplies the snow that the furniture is made of. The scene is
 * stacked from the sky down to the footprints, and its outlines are waves repeated until they span
 * the area. What looks scattered is derived from x coordinates instead of random numbers, so the
 * same area gives the same picture. Mountains, moon and footprints have fixed places, whatever the
 * area.
 */
import { colors } from '../palette';
import type { Pictures } from '../picture';
import { at, type Box, disc, line, oval, radial, shape, vertical } from '../svg';
import { type Drawing, drawing, slab, times, withOpacity } from './drawing';
import { skyDownTo } from './outdoors';
import { evenlySpacedXs } from './shell';
import { contactShadow, glow, softShape, type Tone, tones } from './soft';

/**
 * The deep shade is also used flat, for the footprints and the specks on the yard, so a change
 * shows there too.
 */
export const snow: Tone = { light: '#FFFFFF', base: '#F3F3FF', deep: '#9A9BDB' };

/** Snowflakes: a crystal seen from close by, and a soft speck seen from afar. */
export const flakes: Pictures = {
  crystal: {
    width: 44,
    height: 44,
    svg: times(6, (index) =>
      at(22, 22, line('M0 0V-17M-5-14L0-9L5-14', '#FFFFFF', 4, { opacity: 0.95 }), index * 60),
    ),
  },
  speck: {
    width: 28,
    height: 28,
    svg: disc(
      14,
      14,
      13,
      radial([
        [0, '#FFFFFF'],
        [0.5, '#FFFFFF', 0.9],
        [1, '#FFFFFF', 0],
      ]),
    ),
  },
};

/** The y coordinates at which the hills meet the sky, and at which the yard begins. */
const horizon = 760;
/**
 * Other heights are offsets from these two. The sky, for instance, ends at 820, just below the
 * lowest dip of the far hills at 815.
 */
const yard = 850;

const field = vertical([
  [0, '#D5D5F7'],
  [0.25, '#EFEDFD'],
  [1, '#FBF6FF'],
]);
/**
 * Both ends are transparent and the peak is at 72%, so the light fades slowly upwards and quickly
 * downwards.
 */
const northernLight = (color: string) =>
  vertical([
    [0, color, 0],
    [0.72, color, 0.6],
    [1, color, 0],
  ]);

/** Returns the outline of a line of soft hills, closed along the lower edge of the area. */
function hills({ x, y, width, height }: Box, base: number, high: number, long: number): string {
  // Starts at a multiple of `long` at or left of the area, so that hills keep their place when the
  // area grows. With x -100, width 950 and `long` 480, the line starts at -480 and needs three
  // waves, ending at 960.
  const first = Math.floor(x / long) * long;
  const count = Math.ceil((x + width - first) / long);
  // `t` mirrors the control point, so each hump is followed by an equal dip. A curve gets only
  // halfway to its control point: `high` 50 means 25 up and 25 down.
  const humps = `q${long / 4} ${-high} ${long / 2} 0t${long / 2} 0`.repeat(count);
  return `M${first} ${base}${humps}V${y + height}H${first}Z`;
}

/**
 * The three bites of the snow cap's ragged edge add up to -0.8 of `half` and a height of 0, which
 * leads exactly back to its start. The last shape shades the right flank, away from the light.
 */
const mountain = (x: number, half: number, high: number, color: string): string =>
  at(
    x,
    horizon + 40,
    shape(`M${-half} 0L-22 ${24 - high}Q0 ${-high} 22 ${24 - high}L${half} 0Z`, color) +
      shape(
        `M${-half * 0.4} ${-high * 0.62}L-22 ${24 - high}Q0 ${-high} 22 ${24 - high}L${half * 0.4} ${-high * 0.62}` +
          `q${-half * 0.14} 34 ${-half * 0.27} -8q${-half * 0.12} 62 ${-half * 0.27} 4q${-half * 0.12} 30 ${-half * 0.26} 4Z`,
        '#F7F2FF',
      ) +
      shape(`M10 ${14 - high}L${half} 0H${half * 0.2}Z`, '#5B55B0', { opacity: 0.16 }),
  );

const farFir = (x: number, foot: number, size: number): string =>
  at(x, foot, shape('M0-74l17 30h-8l15 24h-9l15 24h-60l15-24h-9l15-24h-8Z', '#7F92CE'), 0, size);

/** Draws mountains and a snowy yard at dusk, which take the place of wall and floor. */
export function snowfield(area: Box): string {
  // The lower edge runs back with the same number and length of waves as the upper one. Both
  // counts must match for the outline to close at -420.
  const band = (top: number, color: string, long: number) =>
    shape(
      `M-420 ${top}${`q${long / 4}-90 ${long / 2} 0t${long / 2} 0`.repeat(3)}v130${`q${-long / 4} 70 ${-long / 2} 0t${-long / 2} 0`.repeat(3)}Z`,
      northernLight(color),
    );
  const sparkle = (from: number, deep: number, step: number, color: string) =>
    evenlySpacedXs(area, step)
      .map((x) => {
        // `%` keeps the sign of its left side, so a negative x needs `Math.abs`: -47 would
        // otherwise give a radius of 1.6 - 2.
        const seed = Math.abs(Math.round(x));
        // For x 46 in the sky, 46 * 46 * 7 % 470 is 242, so the speck is at y 302 with a radius of
        // 2.6.
        return disc(x, from + ((seed * seed * 7) % deep), 1.6 + (seed % 3), color);
      })
      .join('');
  return [
    skyDownTo(area, horizon + 60, [
      [0, '#6C6CCB'],
      [0.5, '#A99BE6'],
      [1, '#FFD6D8'],
    ]),
    band(250, '#8CFFD9', 560),
    band(350, '#FFC2EE', 700),
    withOpacity(0.8, sparkle(60, 470, 23, colors.white)),
    glow(560, 300, 130, 0.7),
    disc(560, 300, 38, '#FFF9DE'),
    mountain(-190, 300, 300, '#A9A2E4'),
    mountain(900, 320, 320, '#A9A2E4'),
    mountain(470, 330, 350, '#A9A2E4'),
    mountain(130, 290, 270, '#9894DD'),
    shape(hills(area, horizon + 30, 50, 620), '#DAD6F8'),
    ...evenlySpacedXs(area, 47).map((x) => {
      // Varies the foot between 6 and 22 above the yard and the size between 0.7 and 1.22. At x 94
      // the foot is at 835 and the size is 1.22.
      const seed = Math.abs(Math.round(x));
      return farFir(x, yard - 6 - (seed % 17), 0.7 + (seed % 5) * 0.13);
    }),
    shape(hills(area, yard, 26, 480), field),
    withOpacity(0.5, shape(hills(area, 1090, 34, 700), colors.white)),
    withOpacity(0.35, sparkle(yard + 40, 620, 19, snow.deep)),
    // Footprints that lead up to the door.
    withOpacity(
      0.22,
      times(9, (step) =>
        oval(
          400 - step * step * 1.6 + (step % 2) * 26,
          1380 - step * 46,
          11 - step * 0.5,
          7,
          snow.deep,
        ),
      ),
    ),
  ].join('');
}

/** Draws snow that has drifted against the bottom of a thing of this width. */
export const snowDrift = (width: number): string =>
  softShape(`M${-width / 2} 10Q${-width * 0.4} -16 0 -12T${width / 2} 10Z`, snow, {
    reach: 7,
    shade: 0.3,
  });

/** A fir with four tiers of branches, each covered with snow. */
export const fir: Drawing = drawing(
  [-140, -420, 280, 420],
  contactShadow(0, 2, 270, 40),
  slab([-20, -70, 40, 70], 8, tones.walnut),
  times(4, (tier) => {
    // Tiers are 138 high but only 78 apart, so each covers the top 60 of the one below. They have
    // to be drawn from the bottom up.
    const [half, foot] = [140 - tier * 27, -48 - tier * 78];
    const top = foot - 138;
    // Runs from right to left in three scallops of two thirds of `wide`, which together return to
    // the left corner.
    const hem = (wide: number) => `q${-wide / 3} 26 ${(-wide * 2) / 3} 0`.repeat(3);
    // Both cones of a tier share `top`, so the snow sits on the tip while its higher, narrower hem
    // leaves the green visible.
    const cone = (wide: number, base: number) =>
      `M${-wide} ${base}Q${-wide * 0.4} ${base - 46} -8 ${top + 6}Q0 ${top - 4} 8 ${top + 6}Q${wide * 0.4} ${base - 46} ${wide} ${base}${hem(wide)}Z`;
    return (
      softShape(cone(half, foot), tones.pine, { reach: 13 }) +
      softShape(cone(half * 0.66, foot - 40), snow, { reach: 8, shade: 0.35 })
    );
  }),
  snowDrift(130),
);
