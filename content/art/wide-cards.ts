import { spark } from './effects';
import { colors, type RoleName, roles } from './palette';
import type { Picture } from './picture';
import {
  at,
  box,
  clipped,
  disc,
  icon,
  inset,
  line,
  oval,
  radial,
  rounded,
  shape,
  vertical,
} from './svg';

/*
 * Business cards as they are shown behind the rows of rankings. Each has the colour and the motif
 * that the same card has in `decorations.atlas.ts`. The texts of the row lie over the card, so
 * everything bold is where no text is: above and below the row's score, and in two corners.
 */

const area = box(0, 0, 600, 112);
/** The part of a card that shows its scene: everything inside the rim, and the path round it. */
const scene = inset(area, 6, 6, 6, 12);
const sceneOutline = `M${scene.x} ${scene.y + 22}q0-22 22-22h${scene.width - 44}q22 0 22 22v${scene.height - 44}q0 22-22 22h${44 - scene.width}q-22 0-22-22Z`;

const fading = radial([
  [0, colors.white, 0.75],
  [0.55, colors.white, 0.55],
  [1, colors.white, 0],
]);
/** Light behind the place and the name, so that they are easy to read. */
const light = oval(52, 52, 56, 56, fading) + oval(215, 58, 180, 74, fading);

/**
 * A card with its scene, which is cut off at the rim, and with icons that may lie over the rim. To
 * fill a wide row, the card is stretched behind the player's name. So the scene must look the same
 * at each `x` from 200 to 230.
 */
function card(
  role: RoleName,
  [top, middle, foot]: readonly [string, string, string],
  things: readonly string[],
  icons: readonly string[],
): Picture {
  const sky = vertical([
    [0, top],
    [0.5, middle],
    [1, foot],
  ]);
  return {
    width: area.width,
    height: area.height,
    overhang: [8, 8, 8, 8],
    slice: [210, 0, 380, 0],
    svg: [
      rounded(inset(area, 0, 8, 0, 0), 28, roles[role].base),
      rounded(inset(area, 0, 0, 0, 6), 28, roles[role].light),
      rounded(inset(scene, -2), 24, colors.white),
      clipped(sceneOutline, rounded(area, 0, sky), light, ...things),
      ...icons,
    ].join(''),
  };
}

/** Two layers of ground, or of water, that rise towards both ends of the card. */
function ground(far: string, near: string): string {
  const layer = (left: number, middle: number, right: number, tint: string) =>
    shape(
      `M0 ${left}C90 ${left} 130 ${middle} 200 ${middle}H230C400 ${middle} 440 ${right} 600 ${right}V112H0Z`,
      tint,
      { opacity: 0.6 },
    );
  return layer(78, 95, 70, far) + layer(91, 103, 86, near);
}

const petal = (x: number, y: number, turn: number) =>
  at(x, y, shape('M0-8C7-7 8 3 0 9-8 3-7-7 0-8Z', '#FF8FA8'), turn);

const twigs =
  'M610 26C566 2 520 26 470 12C440 4 420 10 390 2M560 10C546 26 532 30 516 32M-6 88C20 104 60 88 104 102';

export const springCard = card(
  'rose',
  ['#FFE9EC', '#FFD6DF', '#FFBFCD'],
  [
    ground('#FFA9BC', '#FF8FA8'),
    line(twigs, '#B97A80', 5),
    petal(98, 18, 20),
    petal(300, 90, 60),
    petal(372, 88, 110),
  ],
  [
    icon('cherry-blossom', 583, 11, 42, { turn: 12 }),
    icon('cherry-blossom', 545, 15, 26),
    icon('cherry-blossom', 502, 14, 32),
    icon('cherry-blossom', 462, 10, 20),
    icon('cherry-blossom', 418, 8, 26),
    icon('cherry-blossom', 16, 92, 40, { turn: -14 }),
    icon('cherry-blossom', 54, 95, 24),
    icon('cherry-blossom', 84, 97, 16),
  ],
);

const bubble = (x: number, y: number, radius: number) =>
  disc(x, y, radius, colors.white, { opacity: 0.55 }) +
  disc(x - radius * 0.3, y - radius * 0.3, radius * 0.3, colors.white);

export const seaCard = card(
  'sky',
  ['#DDF6FF', '#C2ECFF', '#9BDDFF'],
  [
    bubble(84, 32, 4),
    bubble(96, 20, 6),
    bubble(346, 22, 6),
    bubble(404, 20, 9),
    bubble(424, 30, 5),
    bubble(496, 18, 8),
    bubble(516, 24, 4),
    bubble(566, 20, 6),
    ground('#6CCBF8', '#3FAAEE'),
  ],
  [
    icon('coral', 20, 84, 42),
    icon('spiral-shell', 352, 90, 26, { turn: 12 }),
    icon('tropical-fish', 436, 90, 28),
    icon('coral', 578, 84, 42),
  ],
);

const cloud = (x: number, width: number, height: number) =>
  oval(x, 112, width, height, colors.white, { opacity: 0.65 });

export const nightCard = card(
  'grape',
  ['#B9A0FF', '#D4C1FF', '#FFD9E8'],
  [
    disc(574, 22, 70, fading),
    spark(98, 18, 0.9),
    spark(346, 20, 0.9),
    spark(392, 24, 1.2),
    spark(440, 16, 0.7),
    spark(484, 18),
    cloud(30, 90, 28),
    cloud(110, 70, 17),
    cloud(410, 70, 17),
    cloud(530, 120, 32),
  ],
  [
    icon('glowing-star', 578, 15, 46, { turn: 12 }),
    icon('crescent-moon', 22, 88, 44, { turn: -14 }),
  ],
);

export const autumnCard = card(
  'honey',
  ['#FFF1C4', '#FFE3A0', '#FFD27A'],
  [ground('#FFB655', '#FF9A3C')],
  [
    icon('maple-leaf', 372, 88, 26, { turn: 24 }),
    icon('fallen-leaf', 418, 18, 26, { turn: 30 }),
    icon('maple-leaf', 470, 14, 20, { turn: -30 }),
    icon('fallen-leaf', 540, 12, 32, { turn: -30 }),
    icon('maple-leaf', 580, 14, 46, { turn: 12 }),
    icon('maple-leaf', 20, 90, 42, { turn: -20 }),
    icon('chestnut', 96, 93, 26),
  ],
);
