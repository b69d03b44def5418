/*
 * Draws a butterfly of a given size and a garden scene. The butterfly is one wing used twice, the
 * second time mirrored, with the body painted last over the seam. The scene's layers run from back
 * to front.
 */
import { eventScene } from './event-scene';
import { cloud, hills, sky } from './lane';
import { colors } from './palette';
import type { Picture } from './picture';
import { at, box, disc, icon, line, oval, rounded, shape, vertical } from './svg';

/**
 * Spreads the tints evenly: three get the stops 0, 0.5 and 1. At least two are needed, because one
 * would divide 0 by 0.
 */
const rainbow = (...tints: string[]) =>
  vertical(
    tints.map((tint, index) => [index / (tints.length - 1), tint]),
    0.4,
  );

const UPPER = 'M2-2C8-34 40-50 50-36C58-20 40 2 2 4Z';
const LOWER = 'M2 2C34-2 46 16 38 32C28 48 6 32 2 2Z';

const wing = [
  line(UPPER + LOWER, colors.white, 6),
  shape(LOWER, rainbow('#FFDC6B', '#6BE3BB', '#3C9BF2')),
  shape(UPPER, rainbow('#8B66EA', '#F0567C', '#FFA62B')),
  disc(38, -28, 6, colors.white, { opacity: 0.85 }),
  disc(26, -14, 3.5, colors.white, { opacity: 0.7 }),
  disc(27, 23, 4.5, colors.white, { opacity: 0.85 }),
  line('M1-18Q4-32 12-37', colors.ink, 2.4),
  disc(12, -37, 2.6, colors.ink),
].join('');

export const rainbowButterfly = (size: number): Picture => ({
  width: size,
  height: size,
  svg: at(
    size / 2,
    size / 2,
    wing + at(0, 0, wing, 0, 1, -1) + oval(0, 5, 4.5, 19, colors.ink) + disc(0, -16, 6, colors.ink),
    0,
    size / 116,
  ),
});

const lawn = vertical([
  [0, '#A9DE9B'],
  [1, '#7CC88A'],
]);

/**
 * The lawn starts at 252 and hides the feet of the pickets, which reach down to 266.
 */
const pickets = Array.from({ length: 17 }, (_, index) =>
  rounded(box(index * 41 - 4, 186, 24, 80), 12, '#FFFCF4'),
);

/**
 * Five kinds fill six places, so the last place shows a tulip again.
 */
const bed = ['tulip', 'blossom', 'hibiscus', 'hyacinth', 'cherry-blossom'];

/** Scene at the top of the butterfly event's windows: the garden behind the lane, at noon. */
export const gardenScene = eventScene(
  sky(666, 620),
  cloud(40, 70, 0.7, 0.85),
  cloud(520, 84, 0.8, 0.85),
  hills(666, 270),
  rounded(box(0, 214, 666, 12), 0, '#EFE0CB'),
  ...pickets,
  rounded(box(0, 252, 666, 90), 0, lawn),
  icon('sunflower', 604, 196, 150),
  icon('sunflower', 22, 220, 110, { mirrored: true }),
  ...[0, 1, 2, 3, 4, 5].map((index) =>
    icon(bed[index % bed.length] ?? '', 250 + index * 60, 256 + (index % 2) * 12, 64),
  ),
);
