/*
 * Describes the study as data: a background `shell` built for a given area, fixed scenery at the
 * sides, and five pieces of furniture whose steps list the parts that make them up. Drawings are
 * placed by naming a room coordinate for their origin, so parts that rest on one another are tied
 * together only by matching numbers. The bookcase is the exception: its books, owl and plant take
 * their height from the shelf geometry. After moving a hearth, desk or piano, move the parts of
 * its later steps too.
 */
import { colors } from '../palette';
import { at, box, shape } from '../svg';
import { cup } from './dining-furniture';
import { placePart } from './drawing';
import { drifts, falls, swings } from './life';
import { books, rug, shelf, shelfY } from './living-room-furniture';
import { iconPart, part, smoothKeys } from './parts';
import { bigPlant } from './plants';
import type { Part, RoomArt } from './room-art';
import { daylight, floorLine, panelling, plankFloor, wallpaper } from './shell';
import { glow, standingIcon, type Tone, tones } from './soft';
import {
  desk,
  deskLamp,
  fire,
  globe,
  hearth,
  ladder,
  logs,
  musicNotes,
  piano,
  planetMobile,
  portrait,
  sheetMusic,
  starryWindow,
  telescope,
} from './study-furniture';

/**
 * Shared by the shelf drawing and `onFloor`, so resizing it moves the shelves and what stands on
 * them together. The globe and the ladder have fixed positions and do not follow.
 */
const bookcase = box(20, 530, 214, 488);
const floors = 5;
const onFloor = (floor: number) => shelfY(bookcase, floor, floors);
const darkHoney: Tone = { light: '#E6B078', base: '#CB8B58', deep: '#7C4436' };

/**
 * Relative curves run from the top point clockwise round a shape 16 wide and 22 high, centred on
 * x, y.
 */
const diamondMotif = (x: number, y: number): string =>
  shape(`M${x} ${y - 11}q2 8 8 11q-6 3-8 11q-2-8-8-11q6-3 8-11Z`, colors.white);

/**
 * The area reserves 20 by 70 for each book, the largest size the formulas below can yield, so a
 * row cannot outgrow it. Rows with six books leave room for an ornament: on floor 1 they end by x
 * 158, and the owl of size 60 is placed at 188.
 */
function bookRow(floor: number, x: number, count: number): Part {
  const row = Array.from({ length: count }, (_, index) => {
    // Sizes come from the position instead of a random source, so a row looks the same on every
    // build. Floor 1, index 2 gives seed 17, hence width 17 + 1 = 18 and height 52 + 51 % 19 = 65.
    const seed = index * 5 + floor * 7;
    return [seed, 17 + (seed % 4), 52 + ((seed * 3) % 19)] as const;
  });
  const foot = onFloor(floor);
  return part(`books${floor}`, [x, foot - 70, count * 20, 70], books(x, foot, row), {
    ...falls,
    extra: floor > 1,
  });
}

/**
 * List order and `place` are separate: the window comes first yet has place 2. Hearth numbers hang
 * together: its origin at y 1024 puts the firebox floor at 1008, where the logs lie, and the
 * mantel top at 786, just above the 790 of candle and clock. The flame's key lists begin and end
 * on the same value, so repeating them causes no jump. Sheet music at 1176 meets the keyboard's
 * upper edge, 1304 - 128.
 */
export const study: RoomArt = {
  id: 1060005,
  // The layers are joined in paint order: panelling over wallpaper, then the floor, with daylight
  // last so that it falls on all of them.
  shell: (area) =>
    [
      wallpaper(area, { upper: '#DAE3FC', lower: '#AFC0F0' }, diamondMotif),
      panelling(area, floorLine - 160),
      plankFloor(area, darkHoney),
      daylight(),
    ].join(''),
  sides: [at(-150, 1060, bigPlant(tones.rose).svg), standingIcon('books', 890, 1050, 140)].join(''),
  furniture: [
    {
      place: 2,
      name: 'window',
      anchor: { x: 590, y: 650 },
      steps: [
        [placePart('window', starryWindow, 590, 740)],
        [placePart('telescope', telescope, 620, 1056)],
        [placePart('planets', planetMobile, 352, 310, swings(3))],
      ],
    },
    {
      place: 1,
      name: 'hearth',
      anchor: { x: 386, y: 810 },
      steps: [
        [placePart('hearth', hearth, 386, 1024)],
        [
          placePart('fire', fire, 386, 992, {
            glow: glow(386, 960, 150, 0.7),
            reach: 120,
            life: {
              scaleY: smoothKeys(4, 1, 1.1, 0.94, 1.08, 0.97, 1.12, 0.95, 1.06, 1),
              angle: smoothKeys(4, 0, 3, -3, 2, -3, 2, 0),
            },
          }),
          placePart('logs', logs, 386, 1008, falls),
        ],
        [
          placePart('portrait', portrait, 386, 660, falls),
          iconPart('candle', 280, 790, 62, { extra: true }),
          iconPart('mantelpiece-clock', 490, 790, 60, { extra: true }),
        ],
      ],
    },
    {
      place: 0,
      name: 'bookcase',
      anchor: { x: 127, y: 700 },
      steps: [
        [{ name: 'bookcase', area: bookcase, svg: shelf(bookcase, tones.walnut, floors) }],
        [
          bookRow(0, 38, 9),
          bookRow(1, 38, 6),
          bookRow(2, 98, 6),
          bookRow(3, 38, 9),
          bookRow(4, 38, 9),
        ],
        [
          placePart('globe', globe, 160, 532, falls),
          iconPart('owl', 188, onFloor(1), 60, { shadow: 0, extra: true }),
          iconPart('potted-plant', 66, onFloor(2), 60, { shadow: 0, extra: true }),
        ],
        [placePart('ladder', ladder, 186, 1066)],
      ],
    },
    {
      place: 3,
      name: 'desk',
      anchor: { x: 170, y: 1290 },
      steps: [
        [
          part('rug', [24, 1176, 700, 164], rug(374, 1250, 346, 78, tones.rose, tones.honey), {
            extra: true,
          }),
          placePart('desk', desk, 204, 1296),
        ],
        [
          iconPart('laptop', 212, 1160, 124),
          part('cup', [292, 1120, 52, 34], cup(314, 1154, tones.rose), { ...falls, extra: true }),
        ],
        [
          placePart('lamp', deskLamp, 98, 1152, {
            ...falls,
            glow: glow(98, 1086, 120, 0.8),
            reach: 90,
          }),
        ],
      ],
    },
    {
      place: 4,
      name: 'piano',
      anchor: { x: 576, y: 1110 },
      steps: [
        [placePart('piano', piano, 580, 1304)],
        [
          placePart('music', sheetMusic, 580, 1176, falls),
          placePart('notes', musicNotes, 520, 1060, drifts(0, 50)),
        ],
        [iconPart('violin', 414, 1322, 140)],
      ],
    },
  ],
};
