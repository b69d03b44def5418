import { box } from '../svg';
import { beach } from './beach';
import { deckChair, parasol, sandcastle, shellPath, surfboard } from './beach-furniture';
import { hut, lightString, windChime } from './hut';
import { palmCrown, palmTrunk } from './palm';
import { iconPart, part, smoothKeys } from './parts';
import type { RoomArt } from './room-art';
import { tones } from './soft';

const house = box(398, 500, 320, 420);

export const beachHut: RoomArt = {
  id: 1530001,
  shell: beach,
  sides: [
    palmTrunk(-284, 1010, 430),
    palmCrown(-238, 584),
    palmTrunk(936, 990, 380),
    palmCrown(982, 614),
  ].join(''),
  furniture: [
    {
      place: 1,
      name: 'hut',
      anchor: { x: 558, y: 560 },
      steps: [
        [{ name: 'hut', area: house, svg: hut(house) }],
        [
          part('lights', [392, 668, 332, 92], lightString(392, 674, 332, 34, 9), {
            comes: 'down',
            life: { opacity: smoothKeys(4, 255, 205, 255, 220, 255) },
          }),
        ],
        [
          part('chime', [642, 672, 64, 118], windChime(674, 676), {
            comes: 'down',
            life: { angle: smoothKeys(4, 0, 7, -6, 4, -3, 0) },
          }),
        ],
      ],
    },
    {
      place: 2,
      name: 'castle',
      anchor: { x: 560, y: 1130 },
      steps: [
        [
          part('castle', [430, 1080, 260, 218], sandcastle(560, 1290)),
          iconPart('bucket', 700, 1312, 62, { extra: true }),
        ],
        [
          part(
            'path',
            [290, 930, 240, 380],
            shellPath([
              [494, 946, 26],
              [462, 978, 29],
              [486, 1014, 32],
              [448, 1050, 34],
              [410, 1092, 36],
              [430, 1140, 38],
              [394, 1190, 41],
              [352, 1240, 44],
              [384, 1296, 47],
            ]),
            { comes: 'light', behind: true, extra: true },
          ),
          iconPart('spiral-shell', 300, 1262, 58),
          iconPart('crab', 262, 1316, 78, {
            life: { x: smoothKeys(6, 0, 26, 26, -14, 0), angle: smoothKeys(6, 0, 5, -5, 5, 0) },
          }),
        ],
      ],
    },
    {
      place: 0,
      name: 'parasol',
      anchor: { x: 176, y: 830 },
      steps: [
        [part('parasol', [18, 790, 316, 356], parasol(176, 1140, 346, tones.rose))],
        [
          part('chair', [76, 1000, 274, 160], deckChair(212, 1156, tones.sky)),
          iconPart('tropical-drink', 362, 1164, 66, { extra: true }),
        ],
        [part('board', [326, 742, 92, 236], surfboard(372, 978, 236, tones.jade))],
        [
          part('trunk', [10, 478, 112, 474], palmTrunk(60, 948, 470), { behind: true }),
          part('crown', [-60, 340, 340, 260], palmCrown(106, 478), {
            behind: true,
            pivot: { x: 106, y: 478 },
            life: { angle: smoothKeys(5, 0, 2.5, -2, 1.5, 0) },
          }),
        ],
      ],
    },
  ],
};
