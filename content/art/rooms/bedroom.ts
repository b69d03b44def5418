/*
 * Describes a bedroom as data: a shell of wall and floor, decorations at the sides, and five
 * pieces of furniture. Each piece has steps, and each step lists parts with their own area and
 * markup; the first step holds the piece itself, later ones what is put on or around it. The boxes
 * below are shared by the drawing functions, but the things that lie on the furniture have
 * coordinates of their own, so moving a box means moving those too.
 */
import { softStar } from '../effects';
import { colors } from '../palette';
import { box, disc, group, icon } from '../svg';
import {
  bed,
  dressingTable,
  nightLight,
  nightstand,
  onHanger,
  pouf,
  quilt,
  starGarland,
  wardrobe,
} from './bedroom-furniture';
import { rug } from './living-room-furniture';
import { curtains, iconPart, part, smoothKeys } from './parts';
import type { Part, RoomArt } from './room-art';
import { daylight, floorLine, panelling, plankFloor, wallpaper } from './shell';
import { glow, standingIcon, type Tone, tones } from './soft';
import { nightView, windowFrame } from './window';

/**
 * The window's part area, the curtains and the three twinkling stars are placed round or inside
 * this box by hand and don't follow it.
 */
const pane = box(246, 306, 258, 306);
/**
 * From this box `wardrobe` gets a rail from 660 to 669 and a shelf from about 874 to 886. The
 * hangers at 664 and the hat and handbag at 882 rely on that.
 */
const closet = box(552, 600, 170, 416);
/**
 * The mirror's frame rises 190 above this box, which is why the vanity's part area starts at 660
 * and not at 850.
 */
const vanity = box(30, 850, 188, 166);
const cot = box(26, 1000, 504, 296);
/**
 * The legs stand out below this box and the top board 8 to each side, so the part area of the
 * nightstand is larger.
 */
const chest = box(556, 1136, 136, 150);
const pale: Tone = { light: '#FBE6CF', base: '#EFCDAE', deep: '#A9755F' };

const starMotif = (x: number, y: number): string =>
  group({}, softStar(x, y, 9, colors.white), disc(x + 18, y + 22, 2.5, colors.white));

/**
 * The first and last keys are equal, so the loop has no jump. `from` must lie between 0 and 255
 * and sets the rhythm: 60 gives 60, 195, 60, 255, 60, whereas 200 gives 200, 55, 200, 255, 200.
 * Different values keep the stars from twinkling alike.
 */
const twinkle = (name: string, x: number, y: number, size: number, from: number): Part =>
  part(name, [x - size, y - size, size * 2, size * 2], softStar(x, y, size * 0.9, '#FFF3C4'), {
    comes: 'light',
    extra: true,
    life: { opacity: smoothKeys(4, from, 255 - from, from, 255, from) },
  });

/**
 * The order of the furniture isn't that of `place`: the bed has place 0 but comes fourth. Don't
 * use one as an index for the other.
 */
export const bedroom: RoomArt = {
  id: 1060003,
  shell: (area) =>
    [
      wallpaper(area, { upper: '#EEE6FD', lower: '#D3C5F0' }, starMotif),
      panelling(area, floorLine - 160),
      plankFloor(area, pale),
      daylight(),
    ].join(''),
  sides: [standingIcon('potted-plant', -168, 1046, 220), standingIcon('kite', 912, 1000, 170)].join(
    '',
  ),
  furniture: [
    {
      place: 1,
      name: 'window',
      anchor: { x: 375, y: 410 },
      steps: [
        [
          part('window', [206, 284, 338, 362], windowFrame(pane, nightView())),
          twinkle('star1', 330, 348, 11, 60),
          twinkle('star2', 292, 400, 8, 200),
          twinkle('star3', 474, 440, 9, 120),
        ],
        curtains(210, 268, 330, 380, tones.sky),
      ],
    },
    {
      place: 2,
      name: 'wardrobe',
      anchor: { x: 637, y: 620 },
      steps: [
        [part('wardrobe', [544, 596, 186, 428], wardrobe(closet, tones.white, tones.grape))],
        [
          part('dress', [566, 656, 76, 120], onHanger(604, 664, icon('dress', 604, 730, 92)), {
            comes: 'falling',
          }),
          part('coat', [634, 656, 76, 120], onHanger(670, 664, icon('coat', 670, 728, 84)), {
            comes: 'falling',
          }),
          iconPart('womans-hat', 604, 882, 62, { shadow: 0 }),
          iconPart('handbag', 672, 882, 54, { shadow: 0 }),
        ],
      ],
    },
    {
      place: 4,
      name: 'vanity',
      anchor: { x: 124, y: 690 },
      steps: [
        [
          part('vanity', [22, 660, 204, 358], dressingTable(vanity, tones.rose)),
          part('pouf', [198, 958, 102, 72], pouf(250, 974, tones.honey), { extra: true }),
        ],
        [
          iconPart('lotion-bottle', 60, 860, 64),
          iconPart('lipstick', 196, 858, 48),
          iconPart('ribbon', 104, 862, 50),
          iconPart('nail-polish', 158, 860, 46),
        ],
      ],
    },
    {
      place: 0,
      name: 'bed',
      anchor: { x: 240, y: 1090 },
      steps: [
        [
          part('rug', [10, 1168, 690, 170], rug(355, 1248, 345, 84, tones.grape, tones.rose), {
            behind: true,
            extra: true,
          }),
          { name: 'bed', area: cot, svg: bed(cot, tones.oak) },
        ],
        [part('quilt', [52, 1104, 276, 148], quilt(box(52, 1108, 276, 130)), { comes: 'down' })],
        [
          iconPart('teddy-bear', 372, 1124, 122),
          part('garland', [256, 690, 286, 92], starGarland(256, 704, 286), {
            comes: 'down',
            extra: true,
            behind: true,
          }),
        ],
      ],
    },
    {
      place: 3,
      name: 'nightstand',
      anchor: { x: 624, y: 1120 },
      steps: [
        [part('nightstand', [548, 1136, 152, 168], nightstand(chest, tones.sky))],
        [iconPart('alarm-clock', 588, 1146, 66)],
        [
          part('light', [614, 1046, 82, 96], nightLight(656, 1144, tones.coral), {
            glow: glow(656, 1092, 130, 0.95),
            reach: 110,
          }),
        ],
      ],
    },
  ],
};
