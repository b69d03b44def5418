import { cloud, sky } from '../../../../../art/lane';
import type { Picture } from '../../../../../art/picture';
import { box, disc, icon, line, oval, rounded, vertical } from '../../../../../art/svg';

const width = 900;
const height = 1760;
const shore = 560;

const sea = vertical([
  [0, '#8FDDF0'],
  [1, '#C8F1F0'],
]);
const sand = vertical([
  [0, '#FBE9C6'],
  [1, '#F3D9AE'],
]);

/** Things that the sea has left on the beach, from top to bottom. */
const props = [
  'spiral-shell',
  'coral',
  'crab',
  'beach-with-umbrella',
  'spiral-shell',
  'umbrella-on-ground',
];

/**
 * The beach at the end of the lane. It is the board theme for players who have won the summer cup.
 */
export const summerBackdrop: Picture = {
  width,
  height,
  svg: [
    sky(width, height),
    disc(690, 210, 74, '#FFF1B8', { opacity: 0.9 }),
    cloud(90, 180, 1.1, 0.85),
    cloud(470, 120, 0.8, 0.7),
    rounded(box(0, 400, width, 240), 0, sea),
    ...[430, 462, 500].map((y, index) =>
      line(`M${60 + index * 90} ${y}q30 -12 60 0t60 0t60 0`, '#FFFFFF', 5, { opacity: 0.7 }),
    ),
    oval(450, shore + 40, 620, 74, '#FFFFFF', { opacity: 0.8 }),
    oval(450, shore + 62, 640, 80, '#FBE9C6'),
    rounded(box(0, shore + 62, width, height - shore - 62), 0, sand),
    icon('palm-tree', 120, 450, 260),
    icon('palm-tree', 800, 470, 220, { mirrored: true }),
    ...props.map((name, index) =>
      icon(name, 90 + ((index * 317) % 730), 760 + index * 165, 84, {
        turn: ((index * 37) % 30) - 15,
        opacity: 0.35,
      }),
    ),
    rounded(box(0, 0, width, height), 0, '#FFF6E8', { opacity: 0.22 }),
  ].join(''),
};
