import { at, box, clipped } from '../svg';
import { catBody, catCollar, catHead, catHeadAsleep, catTail } from './cat';
import { cutOut, type RoomArt } from './room-art';
import { daylight, floorLine, flowerMotif, panelling, planks, wallpaper } from './shell';
import { dotPattern, pillow, sofa, starPattern } from './sofa';
import { ovalPath, roundedPath, stands, tones } from './soft';
import {
  armchair,
  books,
  floorLamp,
  framed,
  hillsPicture,
  roundTable,
  rug,
  shelf,
  shelfFoot,
} from './things';
import { curtain, curtainRod, lateSun, sunOnFloor, windowFrame } from './window';

const pane = box(236, 300, 278, 286);
const couch = box(134, 776, 392, 236);
const bookcase = box(560, 640, 168, 372);
const chair = box(500, 1096, 212, 208);
const onFloor = (floor: number) => shelfFoot(bookcase, floor);
const sun = sunOnFloor(250, 1064, 230, 190);
const carpet = { x: 338, y: 1214, rx: 306, ry: 106 };

export const livingRoom: RoomArt = {
  id: 1060001,
  shell: (area) =>
    [
      wallpaper(area, { upper: '#DDF1E4', lower: '#B9DFCF' }, flowerMotif),
      panelling(area, floorLine - 160),
      planks(area, tones.oak),
      daylight(),
    ].join(''),
  lines: [
    {
      place: 0,
      name: 'window',
      anchor: { x: 375, y: 400 },
      cutOut: cutOut(
        roundedPath(box(214, 278, 322, 330), 18),
        roundedPath(box(196, 594, 358, 26), 11),
      ),
      steps: [
        [
          { name: 'sun', area: box(250, 1064, 370, 190), svg: sun, reach: 120, comes: 'light' },
          { name: 'window', area: box(196, 278, 358, 342), svg: windowFrame(pane, lateSun()) },
        ],
        [
          {
            name: 'left',
            area: box(190, 262, 106, 374),
            svg: curtain(200, 268, 366, tones.honey, 1),
            comes: 'down',
            life: {
              scaleX: [
                [0, 1, 'sineInOut'],
                [1.8, 1.045, 'sineInOut'],
                [3.6, 1],
              ],
            },
          },
          {
            name: 'right',
            area: box(454, 262, 106, 374),
            svg: curtain(550, 268, 366, tones.honey, -1),
            comes: 'down',
            life: {
              scaleX: [
                [0, 1, 'sineInOut'],
                [0.5, 1, 'sineInOut'],
                [2.2, 1.045, 'sineInOut'],
                [4, 1],
              ],
            },
          },
          {
            name: 'rod',
            area: box(156, 246, 438, 32),
            svg: curtainRod(176, 262, 398),
            comes: 'falling',
          },
        ],
      ],
    },
    {
      place: 2,
      name: 'shelf',
      anchor: { x: 644, y: 660 },
      cutOut: cutOut(roundedPath(bookcase, 18)),
      steps: [
        [{ name: 'shelf', area: bookcase, svg: shelf(bookcase, tones.oak) }],
        [
          {
            name: 'clock',
            area: box(574, onFloor(0) - 64, 64, 64),
            svg: stands('mantelpiece-clock', 606, onFloor(0), 66, { shadow: 0 }),
            comes: 'falling',
          },
          {
            name: 'books',
            area: box(578, onFloor(0) - 60, 138, onFloor(3) - onFloor(0) + 60),
            svg: [
              books(640, onFloor(0), [
                [0, 17, 54],
                [1, 15, 60],
                [3, 18, 50],
                [2, 15, 57],
              ]),
              books(580, onFloor(1), [
                [4, 18, 58],
                [2, 18, 50],
                [0, 15, 60],
                [1, 17, 54],
              ]),
              books(654, onFloor(3), [
                [3, 16, 52],
                [5, 18, 46],
                [4, 15, 58],
              ]),
            ].join(''),
            comes: 'falling',
          },
        ],
        [
          {
            name: 'bear',
            area: box(578, onFloor(2) - 64, 64, 64),
            svg: stands('teddy-bear', 610, onFloor(2), 66, { shadow: 0 }),
            comes: 'falling',
          },
          {
            name: 'vase',
            area: box(648, onFloor(2) - 62, 62, 62),
            svg: stands('amphora', 678, onFloor(2), 62, { shadow: 0 }),
            comes: 'falling',
          },
          {
            name: 'plant',
            area: box(656, onFloor(1) - 62, 60, 62),
            svg: stands('potted-plant', 686, onFloor(1), 62, { shadow: 0 }),
            comes: 'falling',
          },
          {
            name: 'basket',
            area: box(580, onFloor(3) - 62, 64, 62),
            svg: stands('basket', 612, onFloor(3), 64, { shadow: 0 }),
            comes: 'falling',
          },
        ],
      ],
    },
    {
      place: 1,
      name: 'sofa',
      anchor: { x: 330, y: 800 },
      cutOut: cutOut(
        roundedPath(box(161, 776, 338, 200), [56, 56, 20, 20]),
        roundedPath(box(134, 847, 392, 165), 30),
      ),
      steps: [
        [{ name: 'sofa', area: box(134, 776, 392, 262), svg: sofa(couch, tones.rose) }],
        [
          {
            name: 'star',
            area: box(180, 832, 84, 84),
            svg: pillow(222, 872, -10, tones.cream, starPattern),
            comes: 'falling',
          },
          {
            name: 'dots',
            area: box(394, 832, 84, 84),
            svg: pillow(436, 872, 9, tones.jade, dotPattern),
            comes: 'falling',
          },
        ],
        [
          {
            name: 'lamp',
            area: box(4, 710, 140, 316),
            svg: floorLamp(74, 1026, 316, tones.honey),
            reach: 110,
            behind: true,
          },
          {
            name: 'frame',
            area: box(64, 586, 104, 104),
            svg: framed(box(64, 586, 104, 104), tones.oak, hillsPicture),
            comes: 'falling',
            behind: true,
          },
        ],
      ],
    },
    {
      place: 3,
      name: 'rug',
      anchor: { x: 296, y: 1150 },
      cutOut: cutOut(ovalPath(carpet.x, carpet.y, carpet.rx, carpet.ry)),
      steps: [
        [
          {
            name: 'rug',
            area: box(32, 1108, 612, 222),
            svg:
              rug(carpet.x, carpet.y, carpet.rx, carpet.ry, tones.sky, tones.coral) +
              clipped(ovalPath(carpet.x, carpet.y, carpet.rx, carpet.ry), sun),
          },
        ],
        [
          {
            name: 'table',
            area: box(180, 1126, 232, 98),
            svg: roundTable(296, 1156, 232, 66, tones.oak),
          },
          {
            name: 'teapot',
            area: box(214, 1074, 88, 86),
            svg: stands('teapot', 258, 1158, 86),
            comes: 'falling',
          },
          {
            name: 'cake',
            area: box(310, 1100, 64, 64),
            svg: stands('shortcake', 342, 1164, 64),
            comes: 'falling',
          },
        ],
      ],
    },
    {
      place: 4,
      name: 'armchair',
      anchor: { x: 606, y: 1120 },
      cutOut: cutOut(
        roundedPath(box(523, 1096, 166, 160), [64, 64, 20, 20]),
        roundedPath(box(500, 1175, 212, 129), 26),
      ),
      steps: [
        [{ name: 'armchair', area: box(500, 1096, 212, 226), svg: armchair(chair, tones.grape) }],
        [
          {
            name: 'tail',
            area: box(640, 1190, 70, 66),
            svg: at(606, 1262, catTail),
            pivot: { x: 646, y: 1250 },
            life: {
              angle: [
                [0, 0, 'sineInOut'],
                [0.9, -9, 'sineInOut'],
                [1.8, 4, 'sineInOut'],
                [2.8, -5, 'sineInOut'],
                [4, 0],
              ],
            },
          },
          {
            name: 'body',
            area: box(546, 1170, 120, 96),
            svg: at(606, 1262, catBody),
            life: {
              scaleY: [
                [0, 1, 'sineInOut'],
                [1, 1.035, 'sineInOut'],
                [2, 1, 'sineInOut'],
                [3, 1.035, 'sineInOut'],
                [4, 1],
              ],
            },
          },
          {
            name: 'head',
            area: box(550, 1070, 112, 122),
            svg: at(606, 1178, catCollar) + at(606, 1144, catHead),
            looks: { asleep: at(606, 1178, catCollar) + at(606, 1144, catHeadAsleep) },
            life: {
              y: [
                [0, 0, 'sineInOut'],
                [1, 3, 'sineInOut'],
                [2, 0, 'sineInOut'],
                [3, 3, 'sineInOut'],
                [4, 0],
              ],
              angle: [
                [0, 0],
                [2.2, 0, 'sineInOut'],
                [2.7, 5, 'sineInOut'],
                [3.4, 5, 'sineInOut'],
                [4, 0],
              ],
              picture: [
                [0, 'head'],
                [1.2, 'asleep'],
                [1.35, 'head'],
                [1.6, 'asleep'],
                [1.75, 'head'],
              ],
            },
          },
        ],
      ],
    },
  ],
};
