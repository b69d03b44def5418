/*
 * Describes one room as plain data. The shell paints the scenery, `sides` sets four scaled firs at
 * fixed points, `snow` hands over the flakes, and each piece of furniture holds a list of steps
 * with one or more parts. The drawings come from the neighbouring snow modules and are only
 * positioned here, mostly by their origin on the ground. Nothing is computed from the size of the
 * room, so every coordinate here has to agree with the others by hand.
 */
import { at } from '../svg';
import { placePart } from './drawing';
import { lightString } from './hut';
import { drifts, falls, twinkles } from './life';
import { iconPart, part, smoothKeys } from './parts';
import type { RoomArt } from './room-art';
import { fir, flakes, snowfield } from './snow';
import {
  baubles,
  cabin,
  frozenPond,
  hatAndScarf,
  lampPost,
  smoke,
  snowman,
  treeStar,
  woodpile,
  wreath,
} from './snow-furniture';

/**
 * Decorations repeat the origin of what they decorate: fir and baubles share 566, 1060 and the
 * scale 0.94, snowman and woollens share 170, 1290. Change such pairs together. The smoke depends
 * on the cabin too: its chimney cap has its middle at 112 and its top at -384, which gives 362 and
 * 566 here, just below the smoke at 560. The pond stands before the snowman, so `place` isn't the
 * index in the list.
 */
export const snowCabin: RoomArt = {
  id: 1530002,
  shell: snowfield,
  sides: [
    at(-230, 960, fir.svg, 0, 0.8),
    at(-110, 1120, fir.svg, 0, 0.55),
    at(880, 950, fir.svg, 0, 0.7),
    at(980, 1130, fir.svg, 0, 0.6),
  ].join(''),
  snow: flakes,
  furniture: [
    {
      place: 0,
      name: 'cabin',
      anchor: { x: 250, y: 700 },
      steps: [
        [placePart('cabin', cabin, 250, 950)],
        [
          placePart('logs', woodpile, 70, 1010, falls),
          placePart('wreath', wreath, 250, 854, falls),
          placePart('smoke', smoke, 362, 560, drifts(0.4, 60)),
        ],
        [part('lights', [84, 748, 332, 70], lightString(84, 754, 332, 22, 9), twinkles(190))],
      ],
    },
    {
      place: 1,
      name: 'tree',
      anchor: { x: 566, y: 850 },
      steps: [
        [placePart('fir', fir, 566, 1060, { scale: 0.94 })],
        [placePart('baubles', baubles, 566, 1060, { ...twinkles(215), scale: 0.94 })],
        [
          placePart('star', treeStar, 566, 686, {
            ...falls,
            reach: 60,
            life: { angle: smoothKeys(4, 0, 8, -8, 0) },
          }),
          iconPart('wrapped-gift', 492, 1086, 76, { extra: true }),
          iconPart('teddy-bear', 642, 1090, 78, { extra: true }),
        ],
      ],
    },
    {
      place: 3,
      name: 'pond',
      anchor: { x: 556, y: 1190 },
      steps: [
        [placePart('pond', frozenPond, 556, 1240, { comes: 'light' })],
        [placePart('lamp', lampPost, 700, 1316, { reach: 80 })],
        [
          iconPart('penguin', 520, 1250, 116, {
            life: { x: smoothKeys(6, 0, 70, -50, 0), angle: smoothKeys(6, 0, -8, 8, 0) },
          }),
          iconPart('curling-stone', 618, 1262, 48, { extra: true }),
        ],
      ],
    },
    {
      place: 2,
      name: 'snowman',
      anchor: { x: 170, y: 1110 },
      steps: [
        [placePart('snowman', snowman, 170, 1290)],
        [placePart('woollens', hatAndScarf, 170, 1290, falls)],
        [
          iconPart('sled', 310, 1326, 124),
          iconPart('rabbit', 62, 1326, 74, {
            extra: true,
            life: { y: smoothKeys(3, 0, 0, 16, 0, 0) },
          }),
        ],
      ],
    },
  ],
};
