import { colors } from '../palette';
import { at, disc } from '../svg';
import {
  bathMat,
  bathtub,
  bubbles,
  curtainRail,
  foam,
  foldedTowels,
  mirror,
  porthole,
  rolledTowels,
  rubberDuck,
  shower,
  showerCurtain,
  showerSpray,
  slippers,
  toothMug,
  towelRack,
  washstand,
} from './bathroom-furniture';
import { placePart, slab } from './drawing';
import { wallTiles } from './kitchen-furniture';
import { drifts, falls, floats, sways, swings } from './life';
import { iconPart } from './parts';
import { bigPlant, hangingPlant } from './plants';
import type { RoomArt } from './room-art';
import { daylight, floorLine, tiledFloor, wallpaper } from './shell';
import { standingIcon, tones } from './soft';

const bubbleMotif = (x: number, y: number): string =>
  disc(x, y, 10, colors.white, { opacity: 0.55 }) + disc(x - 3, y - 3, 3.5, colors.white);

export const bathroom: RoomArt = {
  id: 1060004,
  shell: (area) =>
    [
      wallpaper(area, { upper: '#D2F0F8', lower: '#9FD6E8' }, bubbleMotif),
      wallTiles(
        { x: area.x - 52, width: area.width + 104, y: floorLine - 236, height: 208 },
        '#BFE3F7',
      ),
      slab([area.x - 20, floorLine - 250, area.width + 40, 20], 8, tones.sky),
      slab([area.x - 20, floorLine - 28, area.width + 40, 32], 5, tones.white),
      tiledFloor(area, tones.white, { light: '#D8EFFA', base: '#B5DDF2', deep: '#5F96C0' }),
      daylight(),
      at(310, 376, porthole),
    ].join(''),
  sides: [standingIcon('basket', -150, 1050, 160), at(890, 1060, bigPlant(tones.honey).svg)].join(
    '',
  ),
  furniture: [
    {
      place: 2,
      name: 'shower',
      anchor: { x: 430, y: 570 },
      steps: [
        [
          placePart('shower', shower, 330, 890),
          placePart('spray', showerSpray, 442, 680, drifts(0, -60)),
        ],
        [
          placePart('rail', curtainRail, 490, 520, { ...falls, extra: true }),
          placePart('curtain', showerCurtain, 650, 520, swings(1)),
        ],
        [placePart('plant', hangingPlant(tones.coral), 536, 268, swings(4))],
      ],
    },
    {
      place: 1,
      name: 'basin',
      anchor: { x: 120, y: 1010 },
      steps: [
        [placePart('washstand', washstand, 120, 1024)],
        [placePart('mirror', mirror, 120, 668, falls)],
        [placePart('mug', toothMug, 42, 856, falls), iconPart('soap', 196, 858, 52)],
      ],
    },
    {
      place: 0,
      name: 'tub',
      anchor: { x: 486, y: 1050 },
      steps: [
        [placePart('tub', bathtub, 486, 1072)],
        [
          placePart('foam', foam, 486, 906),
          placePart('bubbles', bubbles, 400, 780, drifts(0, 70)),
          placePart('bubbles2', bubbles, 590, 800, { ...drifts(1.4, 90), scale: 0.8 }),
        ],
        [placePart('duck', rubberDuck, 506, 914, floats(5, 6))],
      ],
    },
    {
      place: 4,
      name: 'mat',
      anchor: { x: 236, y: 1190 },
      steps: [
        [placePart('mat', bathMat, 330, 1236)],
        [placePart('slippers', slippers, 270, 1262, falls)],
        [placePart('plant', bigPlant(tones.honey), 104, 1270, sways(1.5))],
      ],
    },
    {
      place: 3,
      name: 'rack',
      anchor: { x: 626, y: 1150 },
      steps: [
        [placePart('rack', towelRack, 626, 1310)],
        [
          placePart('rolled', rolledTowels, 626, 1213, falls),
          placePart('folded', foldedTowels, 626, 1281, falls),
        ],
        [
          iconPart('sponge', 568, 1140, 60),
          iconPart('roll-of-paper', 632, 1138, 62),
          iconPart('lotion-bottle', 690, 1138, 66, { extra: true }),
        ],
      ],
    },
  ],
};
