/*
 * Draws a palm in two pieces: a trunk that stands in a mound of sand, and a crown of six leaves
 * and three coconuts. Each returns an SVG string and knows nothing of the other, so the caller has
 * to line them up. The trunk leans to the right and ends around `x + 46`, `foot - height`, which
 * is where the crown's leaves have to meet.
 */
import { at, blurred, clipped, disc, line, shape, shortNumber } from '../svg';
import { sand } from './beach';
import { contactShadow, mixColors, ovalPath, softShape, type Tone, tones } from './soft';

const leafy: Tone = { light: '#B8EB8E', base: '#5FC07B', deep: '#24785B' };

/** Draws a palm leaf that bends under its own weight. It grows from 0, 0 to the right. */
function palmLeaf(length: number, color: Tone): string {
  // The tip lies below the starting point, since y grows downwards: a leaf of length 150 ends at
  // 150, 63.
  const tip = `${length} ${length * 0.42}`;
  const blade = `M0 0C${length * 0.3} ${-length * 0.34} ${length * 0.8} ${-length * 0.22} ${tip}C${length * 0.72} ${length * 0.06} ${length * 0.4} ${length * 0.02} 0 12Z`;
  // Notches along the leaf, which start on a curve that sinks with the blade. At share 0.5 and
  // length 100 one starts at 50, 7.5 and runs 6 to the left and 14 down; the clip cuts off what
  // passes the edge.
  const cuts = [0.34, 0.5, 0.66, 0.8].map((share) =>
    line(
      `M${length * share} ${length * (share * share * 0.62 - 0.2 * share + 0.02)}l${-length * 0.06} ${length * 0.14}`,
      color.deep,
      4,
      { opacity: 0.45 },
    ),
  );
  return [
    softShape(blade, color, { reach: length * 0.09, shine: 0.6 }),
    clipped(
      blade,
      line(
        `M0 4C${length * 0.34} ${-length * 0.18} ${length * 0.72} ${-length * 0.12} ${tip}`,
        color.light,
        5,
        { opacity: 0.8 },
      ),
      ...cuts,
    ),
  ].join('');
}

/**
 * The two marks are arcs that end 0.1 beside their start, because SVG leaves out an arc whose ends
 * coincide.
 */
const coconut = (x: number, y: number): string =>
  at(
    x,
    y,
    blurred(2, 0.4, disc(2, 4, 14, '#3B1F2B')) +
      softShape(
        ovalPath(0, 0, 14, 14),
        { light: '#C98F68', base: '#8E5642', deep: '#4B2434' },
        { reach: 7 },
      ) +
      shape('M-5-3a2 2 0 1 0 .1 0M2-5a2 2 0 1 0 .1 0', '#4B2434'),
  );

/** Draws a palm's trunk. The crown is drawn separately, because it moves in the wind. */
export function palmTrunk(x: number, foot: number, height: number): string {
  const top = foot - height;
  const bend = 46;
  const trunk = `M${x - 24} ${foot}C${x - 16} ${foot - height * 0.4} ${x + bend - 34} ${top + height * 0.34} ${x + bend - 14} ${top}H${x + bend + 14}C${x + bend} ${top + height * 0.36} ${x + 18} ${foot - height * 0.4} ${x + 26} ${foot}Z`;
  // The square of the share makes the rings follow the bend, which grows towards the top: halfway
  // up the shift is 11.5 of 46. Rings are 54 wide, more than the trunk, so they need the clip.
  const rings = Array.from({ length: 12 }, (_, index) => {
    const share = (index + 0.6) / 12;
    const middle = x + bend * share * share;
    return line(
      `M${shortNumber(middle - 26)} ${shortNumber(foot - height * share)}q26 13 54 0`,
      tones.walnut.deep,
      5,
      { opacity: 0.34 },
    );
  });
  // The sand comes last and rises to 16 above `foot`, which hides the trunk's flat lower end.
  return [
    contactShadow(x + 10, foot + 2, 170, 34),
    softShape(trunk, { light: '#F3C99A', base: '#CF9266', deep: '#7A4440' }, { reach: 11 }),
    clipped(trunk, ...rings),
    softShape(`M${x - 52} ${foot + 10}q16-26 52-26t54 26Z`, sand, { reach: 8, shade: 0.3 }),
  ].join('');
}

/** Draws a palm's crown. Its leaves meet at `x`, `y`. */
export function palmCrown(x: number, y: number): string {
  const leaves = [
    [-168, 150, -1],
    [14, 170, 1],
    [-138, 168, -1],
    [-16, 176, 1],
    [-104, 150, -1],
    [-52, 158, 1],
  ] as const;
  // For the first two leaves, which are painted first and so lie behind the others.
  const dark: Tone = { ...leafy, light: leafy.base, base: mixColors(leafy.base, leafy.deep, 0.45) };
  // Leaves with side -1 are mirrored, so that they droop downwards on the left too. A mirrored
  // leaf already points left, hence the added 180: -168 becomes a turn of 12.
  return at(
    x,
    y,
    [
      ...leaves.map(([turn, length, side], index) =>
        at(
          0,
          0,
          palmLeaf(length, index < 2 ? dark : leafy),
          side === 1 ? turn : turn + 180,
          1,
          side,
        ),
      ),
      coconut(-13, 12),
      coconut(14, 14),
      coconut(1, 24),
    ].join(''),
  );
}
