/*
 * Draws the sky and the land of a card as SVG strings, on an area of 240 by 264. Chance comes only
 * from the `Dice` passed in, and `scene.ts` hands the same one, seeded with the card's name, first
 * to `sky` and then to a landscape. Each call takes the next number, so adding, removing or
 * reordering a call changes all that is drawn after it on existing cards. Within a landscape,
 * pieces are painted from far to near.
 */
import type { Light } from '../../tables/card-albums';
import { at, box, disc, line, oval, polygon, radial, rounded, shape, vertical } from '../svg';

/** The area on which a card's picture is drawn. */
export const cardPictureArea = box(0, 0, 240, 264);

/** Returns a number between `low` and `high`. The same card gets the same numbers each time. */
export type Dice = (low: number, high: number) => number;

/**
 * Calls `draw` with 0 to `count` - 1 in ascending order, which matters when it rolls dice. A count
 * of 0 gives an empty string.
 */
export const times = (count: number, draw: (index: number) => string): string =>
  Array.from({ length: count }, (_, index) => draw(index)).join('');

/**
 * Both stops have the same colour and only the opacity drops to 0, so the rim blends into whatever
 * lies behind.
 */
export const softGlow = (
  x: number,
  y: number,
  radius: number,
  color: string,
  opacity = 0.8,
): string =>
  disc(
    x,
    y,
    radius,
    radial([
      [0, color, opacity],
      [1, color, 0],
    ]),
  );

const fade = (top: string, foot: string) =>
  vertical([
    [0, top],
    [1, foot],
  ]);

/**
 * The `Record` type makes the compiler ask for an entry when a new light is added, here and in
 * `sky`.
 */
const skies: Record<Light, readonly [top: string, horizon: string]> = {
  dawn: ['#B9B4F5', '#FFDCC8'],
  day: ['#62BDF7', '#DDF5FF'],
  sun: ['#7FD3F2', '#FFF4C2'],
  dusk: ['#8E62C9', '#FFB067'],
  lamp: ['#4A3A8F', '#F08F7A'],
  night: ['#1B1A5E', '#5B55B8'],
  grey: ['#8EA3C2', '#DCE6EE'],
};

const cloud = (x: number, y: number, size: number, opacity: number) =>
  at(
    x,
    y,
    shape(
      'M-38 12a12 12 0 0 1 4-23a19 19 0 0 1 35-8a15 15 0 0 1 24 9a11 11 0 0 1 9 22Z',
      '#FFFFFF',
      { opacity },
    ),
    0,
    size,
  );

export function sky(light: Light, dice: Dice): string {
  // Rolled for each light, even for those without a sun. Moving it into `sun` would shift the
  // numbers for all later pieces.
  const x = dice(40, 200);
  // Takes three numbers for each star: x, y and radius. The y stays within 140, the upper part of
  // the picture.
  const stars = (count: number) =>
    times(count, () => disc(dice(0, 240), dice(0, 140), dice(0.6, 1.7), '#FFF8D9'));
  // Also serves as the moon at night, with a lilac glow round the same pale disc.
  const sun = (y: number, color: string) => softGlow(x, y, 90, color) + disc(x, y, 21, '#FFF8DC');
  const clouds = (opacity: number) =>
    times(3, (index) => cloud(index * 90 + dice(0, 60), dice(24, 100), dice(0.5, 1), opacity));
  // Functions instead of finished strings, so that only the chosen light rolls dice. Strings would
  // use up numbers for all seven.
  const above: Record<Light, () => string> = {
    dawn: () => sun(122, '#FFE9B8') + clouds(0.55),
    day: () => clouds(0.95),
    sun: () => sun(46, '#FFF0A0') + clouds(0.7),
    dusk: () => sun(118, '#FFD36B') + clouds(0.25),
    lamp: () => stars(12),
    night: () => stars(34) + sun(52, '#C9C2FF'),
    grey: () => clouds(0.4) + clouds(0.3),
  };
  // The horizon's colour is reached at 0.6 of the height, about y 158, and stays the same below
  // that, where land covers most of it.
  const [top, horizon] = skies[light];
  return (
    rounded(
      cardPictureArea,
      0,
      vertical([
        [0, top],
        [0.6, horizon],
      ]),
    ) + above[light]()
  );
}

/** Draws land from the y coordinate `y` downwards, with a rolling upper edge. */
const ridge = (y: number, swell: number, top: string, foot: string, dice: Dice) =>
  shape(
    `M0 ${y + dice(-swell, swell) / 2}C50 ${y - dice(0, swell * 2)} 80 ${y + dice(-swell, swell)} 125 ${y}S200 ${y - dice(-swell, swell * 2)} 240 ${y + dice(-swell, swell) / 2}V264H0Z`,
    fade(top, foot),
  );

/**
 * `y` is the ground: the trunk goes 2 units below it and the crown reaches 67 above it, both times
 * `size`. The bright middle disc is drawn last, over the two dark ones.
 */
const tree = (x: number, y: number, size: number, light: string, dark: string) =>
  at(
    x,
    y,
    rounded(box(-3, -30, 6, 32), 3, '#96613F') +
      disc(-12, -34, 15, dark) +
      disc(12, -35, 15, dark) +
      disc(0, -48, 19, fade(light, dark)),
    0,
    size,
  );

/**
 * Stacks three triangles, each 15 higher and 8 narrower than the one before. Tier 1 has its base
 * at -15, from -16 to 16, and its tip at -47, so it overlaps the tip of tier 0 at -34.
 */
const fir = (x: number, y: number, size: number) =>
  at(
    x,
    y,
    times(3, (tier) =>
      shape(
        polygon([
          [0, -34 - tier * 13],
          [20 - tier * 4, -tier * 15],
          [tier * 4 - 20, -tier * 15],
        ]),
        fade('#FFFFFF', '#3E9C8F'),
      ),
    ),
    0,
    size,
  );

const flowers = (count: number, dice: Dice) =>
  times(count, (index) => {
    // Rolled before x because it also sets the size: flowers lower in the picture seem nearer. A y
    // of 182 gives a scale of 0.4, and 260 gives 1.375. It must stay above 150, or the scale would
    // no longer be positive.
    const y = dice(182, 260);
    const color = ['#FFFFFF', '#FFD95E', '#FF9DBB'][index % 3] as string;
    const petals = times(5, (petal) => at(0, 0, disc(0, -3, 2.2, color), petal * 72));
    return at(dice(4, 236), y, petals + disc(0, 0, 1.6, '#FFA62B'), 0, (y - 150) / 80);
  });

/**
 * Fills everything from `y` to the lower edge. A glint can start at 220 and be 32 long, so it may
 * pass the right edge; the scene clips it.
 */
const water = (y: number, top: string, foot: string, dice: Dice) =>
  rounded(box(0, y, 240, 264 - y), 0, fade(top, foot)) +
  times(14, () =>
    line(`M${dice(0, 220)} ${dice(y + 6, 258)}h${dice(10, 32)}`, '#FFFFFF', 2, { opacity: 0.45 }),
  );

function house(x: number, index: number, dice: Dice): string {
  // At most 138, so the panes end at 171 or higher, just above the door at 172. They overlap the
  // door sideways, so a lower roof would make them collide.
  const top = dice(96, 138);
  // `index` must not be negative, or the remainder would miss the list. `lane` ensures that by
  // adding the positive `-shift`.
  const wall = ['#FFF3DF', '#FFD9C9', '#E3F1E4', '#F3E3FA'][index % 4] as string;
  const pane = (left: number) =>
    rounded(box(x + left, top + 14, 15, 19), 4, '#FFD66B', {
      stroke: '#B9805A',
      'stroke-width': 2,
    });
  return [
    rounded(box(x, top, 68, 210 - top), 0, fade(wall, '#E8C9B5')),
    shape(`M${x - 8} ${top + 2}q12 -4 16 -22h52q4 18 16 22Z`, fade('#7C86B3', '#545B8C')),
    pane(11),
    pane(42),
    rounded(box(x + 23, 172, 22, 44), 10, index % 2 ? '#D9604F' : '#3FA58C'),
  ].join('');
}

/**
 * Functions that draw the landscapes: everything below the sky, in daylight. `scene.ts` tints the
 * result for other kinds of light.
 */
export const landscapes: Readonly<Record<string, (dice: Dice) => string>> = {
  meadow: (dice) =>
    ridge(146, 14, '#BFE8A6', '#8FD48A', dice) +
    times(3, () => tree(dice(10, 230), 166, dice(0.5, 0.8), '#FFD3E0', '#F79BB8')) +
    ridge(172, 8, '#9EE07C', '#4DB86A', dice) +
    flowers(26, dice),
  hills: (dice) =>
    ridge(128, 34, '#A9C8EE', '#CFE8E6', dice) +
    ridge(160, 26, '#84CFB0', '#B5E5AE', dice) +
    times(4, () => tree(dice(10, 230), 192, dice(0.35, 0.55), '#8FDC84', '#3FA56E')) +
    ridge(200, 14, '#A5E07A', '#52B567', dice),
  // The furrows are 20 apart at the top and 70 at the bottom, which gives depth. Row 4 runs
  // straight down at x 120, row 0 from 40 to -160.
  field: (dice) =>
    ridge(140, 18, '#A8D7B0', '#CDE8A8', dice) +
    tree(dice(20, 220), 160, 0.7, '#FFCB6B', '#F08A3C') +
    rounded(box(0, 156, 240, 108), 0, fade('#FFE58A', '#F0AE3C')) +
    times(9, (row) =>
      line(`M${40 + row * 20} 158L${row * 70 - 160} 264`, '#D98E2B', 3, { opacity: 0.4 }),
    ),
  // The two big trees come last and stand at the sides, partly outside the picture, so they frame
  // the middle.
  woods: (dice) =>
    ridge(150, 10, '#9CD3A8', '#6FBF8E', dice) +
    times(6, (index) =>
      tree(index * 46 + dice(-6, 16), 176, dice(1.2, 1.7), '#B4E3A0', '#63B88A'),
    ) +
    ridge(186, 8, '#8CCB6E', '#3F9460', dice) +
    tree(dice(-4, 16), 226, 3.3, '#FFD36B', '#E8873C') +
    tree(dice(226, 246), 216, 3, '#8FDC84', '#2F9467'),
  // The water starts at 158 and is drawn after the trees, whose feet at 162 it covers.
  river: (dice) =>
    ridge(132, 26, '#9DBFE6', '#B9E0D2', dice) +
    times(5, () => tree(dice(0, 240), 162, dice(0.4, 0.7), '#A5E39A', '#4BAE7C')) +
    water(158, '#A6E6EE', '#3FA9D6', dice) +
    times(4, () => oval(dice(0, 240), dice(214, 258), dice(14, 22), 6, '#58BE7D')),
  // The sand begins about 10 lower than the white ridge before it, which leaves a strip of foam
  // along the shore.
  sea: (dice) =>
    water(138, '#3FA4E8', '#8FF0E0', dice) +
    ridge(208, 7, '#FFFFFF', '#FFFFFF', dice) +
    ridge(218, 5, '#FFEDBE', '#F7CE8C', dice),
  snow: (dice) =>
    ridge(132, 34, '#FFFFFF', '#A9C0EE', dice) +
    times(6, () => fir(dice(0, 240), dice(178, 190), dice(0.6, 1.2))) +
    ridge(190, 10, '#FFFFFF', '#CFE0FA', dice),
  lane: (dice) => {
    // Starts the row left of the picture. Houses are 68 wide and 72 apart, so even at -40 the
    // fourth ends at 244, beyond the right edge. The rounded value also picks the first wall's
    // colour: -22.4 gives 22, and 22 % 4 is 2.
    const shift = dice(-40, -6);
    return (
      times(4, (index) => house(shift + index * 72, index + Math.round(-shift), dice)) +
      rounded(box(0, 206, 240, 58), 0, fade('#E6D3CB', '#BFA6B0')) +
      times(15, (stone) =>
        oval((stone % 5) * 52 + dice(0, 30), 218 + Math.floor(stone / 5) * 18, 17, 5, '#FFFFFF', {
          opacity: 0.3,
        }),
      )
    );
  },
  // Three rows of three large clouds, at 190, 218 and 246, form a floor instead of land.
  clouds: (dice) =>
    times(9, (index) =>
      cloud((index % 3) * 100 + dice(0, 40), 190 + Math.floor(index / 3) * 28, dice(1.5, 2.1), 0.7),
    ),
};
