/*
 * Arranges the tea house as data: a background shell that ends with a latticed beam, scenery at
 * the sides, and five pieces of furniture made up of steps of placed parts. Drawings keep their
 * own local coordinates, and the room supplies the point where each origin goes. What stands on,
 * or hangs from, something else therefore depends on numbers that agree with the other drawing's
 * geometry. Reused drawings appear under numbered names such as `lantern2`, so that part names
 * stay distinct within the room.
 */
import { colors } from '../palette';
import { at, type Box, box, line, rounded } from '../svg';
import { type Drawing, drawing, placePart, slab } from './drawing';
import { steamWisp } from './kitchen-furniture';
import { drifts, falls, sways, swings } from './life';
import type { RoomArt } from './room-art';
import { daylight, evenlySpacedXs, floorLine, panelling, plankFloor, wallpaper } from './shell';
import { type Tone, tones } from './soft';
import {
  bamboo,
  birdcage,
  bonsai,
  cushion,
  foldingScreen,
  hangingScroll,
  kettle,
  moonWindow,
  orchid,
  palaceLantern,
  steamers,
  strawMat,
  sweets,
  teaCabinet,
  teaCaddy,
  teaSet,
  teaStove,
  teaTable,
  zither,
} from './tea-house-furniture';

/**
 * Height of the lower end of the latticework. The walnut beam covers y 244 to 270, and the
 * lanterns hang from 266, which is inside it; they do not follow if this value changes.
 */
const beam = 250;
const redwood: Tone = { light: '#E8B08C', base: '#CE8A68', deep: '#7C3F3E' };
/**
 * Wraps one wisp as a drawing with its foot at the origin, so it can be placed both at the
 * kettle's spout and above the steamers.
 */
const steam: Drawing = drawing([-14, -66, 28, 66], steamWisp(0, 0));

const cloudMotif = (x: number, y: number): string =>
  line(`M${x - 13} ${y + 5}h20a6 6 0 1 0-5-9a7 7 0 1 0-12 4`, colors.white, 3);

/** Draws a beam across the room, with latticework above it. */
function lattice(area: Box): string {
  // Starts one step of 56 left of the area, so a cell cut by the edge is still drawn. The ties are
  // 14 long on either side of a square 28 wide, together exactly one step, so neighbouring cells
  // join up. The square runs from y 196 to 228, and the ties meet its sides halfway, at 212.
  const bars = evenlySpacedXs(box(area.x - 56, 0, area.width + 56, 0), 56).map(
    (x) => `M${x} ${beam - 76}v76M${x} ${beam - 38}h14m28 0h14M${x + 14} ${beam - 54}h28v32h-28Z`,
  );
  // Paper lies at the back, then the bars; the rail and the beam come last to cover the bar ends
  // at y 174 and 250.
  return [
    rounded(box(area.x, beam - 76, area.width, 76), 0, '#FFF6DA'),
    line(bars.join(''), tones.oak.base, 5),
    rounded(box(area.x, beam - 86, area.width, 14), 0, tones.oak.base),
    slab([area.x - 20, beam - 6, area.width + 40, 26], 6, tones.walnut),
  ].join('');
}

/**
 * The x is the middle of the tin and `foot` the height it stands on.
 */
const tin = (name: string, color: Tone, x: number, foot: number) =>
  placePart(name, teaCaddy(color), x, foot, falls);

/**
 * With the cabinet at y 1022, its niche floors are at 760 and 842, the two heights used for the
 * tins. The kettle at 322, 862 has its spout tip at 244, 782, so its steam starts just above at
 * 244, 776. The birdcage at 440, 338 hangs from the moon window's round frame. The screen is
 * listed before the mat although its `place` is higher, so keep list order and `place` apart when
 * editing.
 */
export const teaHouse: RoomArt = {
  id: 1060007,
  // The lattice comes after daylight and is therefore not tinted by it, unlike walls and floor.
  shell: (area) =>
    [
      wallpaper(area, { upper: '#E9F3CC', lower: '#C6DFA4' }, cloudMotif),
      panelling(area, floorLine - 160, tones.cream),
      plankFloor(area, redwood),
      daylight(),
      lattice(area),
    ].join(''),
  sides: [
    at(-140, 1050, bamboo.svg),
    at(890, 1050, bamboo.svg),
    at(-140, 480, hangingScroll.svg),
  ].join(''),
  furniture: [
    {
      place: 0,
      name: 'window',
      anchor: { x: 375, y: 450 },
      steps: [
        [placePart('window', moonWindow, 375, 494)],
        [placePart('bamboo', bamboo, 280, 664, { ...sways(2), scale: 0.86 })],
        [
          placePart('lantern', palaceLantern, 146, 266, swings(3)),
          placePart('lantern2', palaceLantern, 604, 266, { ...swings(-3), extra: true }),
        ],
        [placePart('cage', birdcage, 440, 338, swings(4))],
      ],
    },
    {
      place: 1,
      name: 'cabinet',
      anchor: { x: 120, y: 980 },
      steps: [
        [placePart('cabinet', teaCabinet, 120, 1022)],
        [
          tin('tin', tones.jade, 60, 760),
          tin('tin2', tones.rose, 108, 760),
          tin('tin3', tones.honey, 175, 760),
          tin('tin4', tones.sky, 65, 842),
          tin('tin5', tones.red, 132, 842),
          tin('tin6', tones.grape, 180, 842),
        ],
        [placePart('bonsai', bonsai, 160, 660, falls)],
        [placePart('orchid', orchid, 84, 1140, sways(2))],
      ],
    },
    {
      place: 2,
      name: 'stove',
      anchor: { x: 380, y: 990 },
      steps: [
        [placePart('stove', teaStove, 380, 1026)],
        [
          placePart('kettle', kettle, 322, 862, falls),
          placePart('steam', steam, 244, 776, drifts(0, 40)),
        ],
        [
          placePart('steamers', steamers, 446, 862, falls),
          placePart('steam2', steam, 446, 732, drifts(1.4, 40)),
        ],
      ],
    },
    {
      place: 4,
      name: 'screen',
      anchor: { x: 636, y: 790 },
      steps: [
        [placePart('screen', foldingScreen, 636, 1030)],
        [placePart('zither', zither, 612, 1118)],
        [placePart('scroll', hangingScroll, 620, 476, { comes: 'down' })],
      ],
    },
    {
      place: 3,
      name: 'mat',
      anchor: { x: 190, y: 1230 },
      steps: [
        [placePart('mat', strawMat, 375, 1236)],
        [
          placePart('table', teaTable, 375, 1270),
          placePart('cushion', cushion(tones.rose), 158, 1270, { ...falls, extra: true }),
          placePart('cushion2', cushion(tones.sky), 592, 1270, { ...falls, extra: true }),
        ],
        [placePart('tea', teaSet, 366, 1178, falls)],
        [placePart('sweets', sweets, 474, 1184, falls)],
      ],
    },
  ],
};
