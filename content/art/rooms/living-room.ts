/*
 * Describes one room as data: the shell of walls and floor, the decoration at its sides, and five
 * pieces of furniture that are built up in steps. Parts are SVG strings in the coordinates of the
 * room, each with the area it covers. The boxes at the top are shared between drawings, but the
 * window, sofa and armchair repeat their position as numbers in the area of their part, so both
 * have to change together. The strings are made once, when the module loads, except the shell,
 * which waits for the area it has to fill.
 */
import { box, clipped } from '../svg';
import { cat } from './cat';
import {
  armchair,
  books,
  floorLamp,
  framedPicture,
  hillsPicture,
  roundTable,
  rug,
  shelf,
  shelfY,
} from './living-room-furniture';
import { curtains, iconPart, part } from './parts';
import type { Part, RoomArt } from './room-art';
import { daylight, floorLine, flowerMotif, panelling, plankFloor, wallpaper } from './shell';
import { dotPattern, pillow, sofa, starPattern } from './sofa';
import { glow, ovalPath, standingIcon, tones } from './soft';
import { sunOnFloor, sunsetView, windowFrame } from './window';

const pane = box(236, 300, 278, 286);
const couch = box(134, 776, 392, 236);
const bookcase = box(560, 640, 168, 372);
const chair = box(500, 1096, 212, 208);
/**
 * Returns the y on which things stand on a shelf of the bookcase. Only the height follows the
 * bookcase; the x positions in the furniture list are written out and have to be moved by hand.
 */
const onFloor = (floor: number) => shelfY(bookcase, floor);
/**
 * Used twice: as a part that lies on the floor, and again clipped to the rug, which would
 * otherwise show no sunlight where it covers the floor.
 */
const sun = sunOnFloor(250, 1064, 230, 190);
/**
 * Has the same four numbers as the `rug` call in the furniture list. If they differ, the sunlight
 * no longer ends at the rug's edge.
 */
const carpet = ovalPath(338, 1214, 306, 106);

/** `bindings` are the numbers of the books' colours, from left to right. */
function bookRow(name: string, x: number, floor: number, bindings: readonly number[]): Part {
  // Each book is 14 to 18 wide and 48 to 60 high, computed from colour and position, so a row
  // looks uneven but comes out the same each time. Bindings 0, 1, 3, 2 give the widths 14, 17, 16,
  // 17 and the heights 48, 58, 58, 49.
  const row = bindings.map(
    (binding, index) =>
      [binding, 14 + ((index * 2 + binding) % 5), 48 + ((index * 7 + binding * 3) % 13)] as const,
  );
  // Adds a gap of 1 after each book, so the row in that example takes 15 + 18 + 17 + 18 = 68.
  const width = row.reduce((sum, [, wide]) => sum + wide + 1, 0);
  // The area can be a fixed 60 high because the remainder of 13 keeps books from getting taller.
  return part(name, [x, onFloor(floor) - 60, width, 60], books(x, onFloor(floor), row), {
    comes: 'falling',
  });
}

/**
 * The furniture is listed with the places 0, 2, 1, 3, 4, so an index in this array is not a place.
 * Each step is a list of parts; `curtains` and `cat` stand without brackets because they are used
 * as whole steps.
 */
export const livingRoom: RoomArt = {
  id: 1060001,
  // SVG paints in this order, so the daylight has to come last to lie over wallpaper, panelling
  // and floor.
  shell: (area) =>
    [
      wallpaper(area, { upper: '#DDF1E4', lower: '#B9DFCF' }, flowerMotif),
      panelling(area, floorLine - 160),
      plankFloor(area, tones.oak),
      daylight(),
    ].join(''),
  sides: [
    framedPicture(box(-222, 540, 130, 130), tones.oak, hillsPicture),
    standingIcon('potted-plant', -168, 1046, 220),
    framedPicture(box(874, 560, 104, 104), tones.walnut, hillsPicture),
    standingIcon('guitar', 926, 1036, 210),
  ].join(''),
  furniture: [
    {
      place: 0,
      name: 'window',
      anchor: { x: 375, y: 400 },
      steps: [
        [
          part('sun', [250, 1064, 370, 190], sun, { reach: 120, comes: 'light', extra: true }),
          part('window', [196, 278, 358, 342], windowFrame(pane, sunsetView())),
        ],
        curtains(200, 262, 350, 366, tones.honey),
      ],
    },
    {
      place: 2,
      name: 'shelf',
      anchor: { x: 644, y: 660 },
      steps: [
        [{ name: 'shelf', area: bookcase, svg: shelf(bookcase, tones.oak) }],
        [
          iconPart('mantelpiece-clock', 606, onFloor(0), 66, { shadow: 0 }),
          bookRow('books0', 640, 0, [0, 1, 3, 2]),
          { ...bookRow('books1', 580, 1, [4, 2, 0, 1]), extra: true },
          { ...bookRow('books3', 654, 3, [3, 5, 4]), extra: true },
        ],
        [
          iconPart('teddy-bear', 610, onFloor(2), 66, { shadow: 0 }),
          iconPart('amphora', 678, onFloor(2), 62, { shadow: 0 }),
          iconPart('potted-plant', 686, onFloor(1), 62, { shadow: 0, extra: true }),
          iconPart('basket', 612, onFloor(3), 64, { shadow: 0, extra: true }),
        ],
      ],
    },
    {
      place: 1,
      name: 'sofa',
      anchor: { x: 330, y: 800 },
      steps: [
        [part('sofa', [134, 776, 392, 262], sofa(couch, tones.rose))],
        [
          part('star', [180, 832, 84, 84], pillow(222, 872, -10, tones.cream, starPattern), {
            comes: 'falling',
          }),
          part('dots', [394, 832, 84, 84], pillow(436, 872, 9, tones.jade, dotPattern), {
            comes: 'falling',
            extra: true,
          }),
        ],
        [
          part('lamp', [4, 710, 140, 316], floorLamp(74, 1026, 316, tones.honey), {
            glow: glow(74, 794, 170, 0.85),
            reach: 110,
            behind: true,
          }),
          part(
            'frame',
            [64, 586, 104, 104],
            framedPicture(box(64, 586, 104, 104), tones.oak, hillsPicture),
            {
              comes: 'falling',
              behind: true,
              extra: true,
            },
          ),
        ],
      ],
    },
    {
      place: 3,
      name: 'rug',
      anchor: { x: 296, y: 1150 },
      steps: [
        [
          part(
            'rug',
            [32, 1108, 612, 222],
            rug(338, 1214, 306, 106, tones.sky, tones.coral) + clipped(carpet, sun),
          ),
        ],
        [
          part('table', [180, 1126, 232, 98], roundTable(296, 1156, 232, 66, tones.oak)),
          iconPart('teapot', 258, 1158, 86),
          iconPart('shortcake', 342, 1164, 64),
        ],
      ],
    },
    {
      place: 4,
      name: 'armchair',
      anchor: { x: 606, y: 1120 },
      steps: [
        [part('armchair', [500, 1096, 212, 226], armchair(chair, tones.grape))],
        cat(606, 1262),
      ],
    },
  ],
};
