/*
 * Describes the ferry landing as data: a river background, fixed plants at the sides, and five
 * objects that are built step by step. The skeleton code turns each object into a skeleton of its
 * own, where step n gives the animations `Upgrade` n and `NormalIdle` n, and the latter shows
 * steps 1 to n together. Part names serve as keys for bones and pictures, so a name may return in
 * another object but not within the same one. Motion options are spread first, so that a `scale`,
 * `name` or `extra` after them adds to them or wins.
 */
import { at } from '../svg';
import { placePart } from './drawing';
import {
  boat,
  boatCanopy,
  bridge,
  fishingRod,
  floatingLamp,
  jetty,
  kite,
  koi,
  lanternPole,
  lifebuoy,
  lilyPads,
  railing,
  reeds,
  streetLamp,
  willow,
  willowShoots,
} from './ferry-furniture';
import { falls, floats, sways, swings } from './life';
import { paperLantern } from './outdoors';
import { iconPart, smoothKeys } from './parts';
import { lotus } from './plants';
import { river } from './river';
import type { RoomArt } from './room-art';
import { glow, tones } from './soft';

/** Motion of the boat and of everything on board, so that they rise and sink together. */
const aboard = floats(4);
/**
 * Lets swans and koi glide to `way` and back while they rock between 5 and -5 degrees. For
 * `swims(-18)` x runs 0, -18, 0. Both lists start and end at 0, so the loop closes without a jump
 * and also joins the upgrade, which only fades the part in over 0.8 seconds. `as const` keeps
 * 'light' a literal, because `comes` accepts only a few names.
 */
const swims = (way: number) =>
  ({
    comes: 'light',
    life: { x: smoothKeys(4, 0, way, 0), angle: smoothKeys(4, 0, 5, -5, 4, 0) },
  }) as const;

/**
 * Places are room coordinates with y growing downwards. The skeleton subtracts `anchor` and flips
 * y, so a pivot at 440, 800 with the bridge's anchor 440, 600 gives a bone at 0, -200. `extra`
 * parts don't count towards the area that smoke hides and appear only after it clears. `behind`
 * gives the bridge's poles order 0 instead of 1. The street lamp's `reach` of 80 instead of 36
 * leaves more room around its picture for the glow.
 */
export const ferry: RoomArt = {
  id: 1060008,
  shell: river,
  sides: [
    at(-150, 1260, reeds.svg),
    at(890, 1250, reeds.svg),
    at(880, 790, willow.svg, 0, 0.8),
    at(880, 466, willowShoots.svg, 0, 0.8),
  ].join(''),
  furniture: [
    {
      place: 4,
      name: 'willow',
      anchor: { x: 136, y: 600 },
      steps: [
        [
          placePart('willow', willow, 96, 786),
          placePart('shoots', willowShoots, 96, 384, swings(1.5)),
        ],
        [
          placePart('reeds', reeds, 70, 930, { ...sways(3), scale: 0.8 }),
          placePart('reeds2', reeds, 76, 1280, { ...sways(-2), extra: true }),
        ],
        [placePart('kite', kite, 540, 326, floats(12, 4))],
      ],
    },
    {
      place: 1,
      name: 'bridge',
      anchor: { x: 440, y: 600 },
      steps: [
        [placePart('bridge', bridge, 440, 800)],
        [placePart('railing', railing, 440, 800)],
        [
          placePart('pole', lanternPole, 274, 684, { behind: true, extra: true }),
          placePart('lantern', paperLantern(8), 320, 502, { ...swings(5), scale: 0.7 }),
          placePart('pole2', lanternPole, 606, 684, { behind: true, extra: true }),
          placePart('lantern2', paperLantern(8), 652, 502, {
            ...swings(-5),
            scale: 0.7,
            extra: true,
          }),
        ],
        [
          iconPart('swan', 470, 800, 92, { ...swims(-18), shadow: 0 }),
          iconPart('swan', 392, 812, 58, { ...swims(-12), name: 'cygnet', shadow: 0, extra: true }),
        ],
      ],
    },
    {
      place: 2,
      name: 'boat',
      isAfloat: true,
      anchor: { x: 400, y: 1040 },
      steps: [
        [placePart('boat', boat, 390, 1010, aboard)],
        [placePart('canopy', boatCanopy, 420, 950, aboard)],
        [
          placePart('pole', lanternPole, 570, 934, { ...aboard, scale: 0.66, extra: true }),
          placePart('lantern', paperLantern(6, tones.honey), 601, 814, { ...aboard, scale: 0.6 }),
        ],
        [
          iconPart('pineapple', 236, 946, 72, { ...aboard, shadow: 0 }),
          iconPart('watermelon', 280, 952, 62, { ...aboard, shadow: 0 }),
          iconPart('peach', 322, 954, 44, { ...aboard, shadow: 0 }),
        ],
      ],
    },
    {
      place: 3,
      name: 'lotus',
      isAfloat: true,
      anchor: { x: 100, y: 1046 },
      steps: [
        [placePart('pads', lilyPads, 160, 1110)],
        [
          placePart('lotus', lotus, 90, 1070, floats(2)),
          placePart('lotus2', lotus, 180, 1136, { ...floats(3), extra: true }),
          placePart('lotus3', lotus, 200, 1076, { ...floats(2), scale: 0.62, extra: true }),
        ],
        [
          placePart('koi', koi(tones.white, '#FF7A52'), 372, 1076, swims(-20)),
          placePart('koi2', koi(tones.coral, '#FFF6E6'), 350, 1146, {
            ...swims(-14),
            scale: 0.8,
            extra: true,
          }),
        ],
        [
          placePart('lamp', floatingLamp, 160, 984, floats(4, 4)),
          placePart('lamp2', floatingLamp, 200, 880, {
            ...floats(3, -4),
            scale: 0.75,
            extra: true,
          }),
          placePart('lamp3', floatingLamp, 580, 1046, { ...floats(4, 3), scale: 0.9, extra: true }),
        ],
      ],
    },
    {
      place: 0,
      name: 'jetty',
      anchor: { x: 600, y: 1130 },
      steps: [
        [placePart('jetty', jetty, 596, 1260)],
        [placePart('lamp', streetLamp, 672, 1176, { glow: glow(672, 912, 110), reach: 80 })],
        [placePart('buoy', lifebuoy, 672, 1060, falls)],
        [
          placePart('rod', fishingRod, 566, 1150, sways(2)),
          iconPart('bucket', 596, 1190, 58, { extra: true }),
        ],
      ],
    },
  ],
};
