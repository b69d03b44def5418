/*
 * Composes the kitchen from the drawings of the furniture modules: a shell for wall and floor, two
 * things at the sides, and five pieces of furniture that are built in steps. The boxes at the top
 * place the big pieces. The areas of the parts and the things that stand on the furniture are
 * mostly written as plain numbers that fit these boxes, so moving a box means moving them as well.
 */
import { box } from '../svg';
import { cup, diningTable, plate, stool } from './dining-furniture';
import { pottedPlant, vase } from './flowers';
import {
  dresser,
  dresserShelfY,
  fridge,
  fryingPan,
  magnets,
  soupPot,
  steamWisp,
  stove,
  wallTiles,
} from './kitchen-furniture';
import { iconPart, part, smoothKeys } from './parts';
import type { Part, RoomArt } from './room-art';
import { daylight, floorLine, flowerMotif, tiledFloor, wallpaper } from './shell';
import { softBox, standingIcon, tones } from './soft';
import { sunOnFloor, sunsetView, valance, windowFrame } from './window';

/**
 * The part `window` reserves more than this, from 212 to 538 across, and the flowerpots stand at y
 * = 566, below the lower edge at 552.
 */
const pane = box(252, 316, 246, 236);
/**
 * The burners of this stove lie at x = 303 and 441. The pan at 304, the pot at 441 and the two
 * wisps of steam, 17 to either side of the pot's middle, depend on that.
 */
const range = box(222, 800, 300, 216);
/**
 * The dresser's worktop sticks out by 16 on either side and its top board rises by 6. That is why
 * its part starts at 14, 616 and is 190 wide.
 */
const cabinet = box(30, 622, 158, 396);
/**
 * Serves as the box for the drawing and as the area of the part, so the feet end below that area.
 * It stands on the same line as the cupboard, 626 + 392 = 622 + 396 = 1018.
 */
const cooler = box(560, 626, 164, 392);
/**
 * The plates at 246 and 466 stand 110 to either side of this x.
 */
const table = { x: 356, y: 1152, width: 404, height: 156 };
/**
 * Ties the jars and the teapot to the boards of the dresser, so they follow when `cabinet` changes
 * its height: floor 0 is at about 735 and floor 1 at about 834.
 */
const onShelf = (floor: 0 | 1 | 2) => dresserShelfY(cabinet, floor);
/**
 * 252, 1056 and 180 appear again in the area of the part `sun`.
 */
const sun = sunOnFloor(252, 1056, 220, 180);

/** Steam that rises from the pot and fades. It is invisible while the room stands still. */
const steam = (name: string, x: number, start: number): Part =>
  part(name, [x - 14, 624, 28, 66], steamWisp(x, 690), {
    comes: 'light',
    behind: true,
    extra: true,
    life: {
      opacity: [
        [start, 0, 'sineOut'],
        [start + 0.8, 230, 'sineInOut'],
        [start + 2.6, 0],
      ],
      y: [
        [start, -8],
        [start + 2.6, 36],
      ],
    },
  });

/**
 * A later step adds things that stand on, or stick to, what an earlier step has built. `place` has
 * each number from 0 to 4 once and doesn't follow the order of the list. Parts of one piece need
 * different names, as in `plate` and `plate2`, because the names become the keys of their
 * pictures. The second wisp of steam starts at 1.4 seconds, before the first has faded out at 2.6.
 */
export const kitchen: RoomArt = {
  id: 1060002,
  // Painted from back to front. The tiles are 208 high, exactly four rows of 52, and end where the
  // lower moulding begins, 28 above the floor line. The upper moulding overlaps their upper edge
  // by 6. Both mouldings run 20 past the area on either side, which keeps their rounded ends out
  // of it. The daylight comes last, over everything else.
  shell: (area) =>
    [
      wallpaper(area, { upper: '#FFF3D6', lower: '#FFDFAE' }, flowerMotif),
      wallTiles({ ...area, y: floorLine - 236, height: 208 }, '#BFEBDD'),
      softBox(box(area.x - 20, floorLine - 250, area.width + 40, 20), 8, tones.white, {
        reach: 7,
        shade: 0.3,
      }),
      softBox(box(area.x - 20, floorLine - 28, area.width + 40, 32), 5, tones.white, {
        reach: 8,
        shade: 0.3,
      }),
      tiledFloor(area, tones.cream, { light: '#D3F1E6', base: '#B4E3D3', deep: '#5FA890' }),
      daylight(),
    ].join(''),
  sides: [
    standingIcon('potted-plant', -168, 1046, 220),
    standingIcon('basket', 900, 1040, 150),
  ].join(''),
  furniture: [
    {
      place: 4,
      name: 'window',
      anchor: { x: 375, y: 410 },
      steps: [
        [
          part('sun', [252, 1056, 360, 180], sun, { reach: 120, comes: 'light', extra: true }),
          part('window', [212, 294, 326, 292], windowFrame(pane, sunsetView())),
          part('valance', [222, 284, 306, 84], valance(222, 290, 306, 66, tones.jade), {
            comes: 'down',
            life: { scaleY: smoothKeys(4, 1, 1.05, 1, 1.03, 1) },
          }),
        ],
        [
          part('mint', [252, 490, 66, 76], pottedPlant('herb', 285, 566, tones.coral), {
            comes: 'falling',
          }),
          iconPart('potted-plant', 375, 568, 86),
          part('tulip', [432, 480, 66, 86], pottedPlant('tulip', 465, 566, tones.sky), {
            comes: 'falling',
          }),
        ],
      ],
    },
    {
      place: 1,
      name: 'cupboard',
      anchor: { x: 109, y: 640 },
      steps: [
        [part('cupboard', [14, 616, 190, 402], dresser(cabinet, tones.jade))],
        [
          iconPart('honey-pot', 76, onShelf(0), 62, { shadow: 0 }),
          iconPart('jar', 142, onShelf(0), 62, { shadow: 0 }),
          iconPart('teapot', 78, onShelf(1), 66, { shadow: 0 }),
          iconPart('salt', 146, onShelf(1), 56, { shadow: 0 }),
        ],
      ],
    },
    {
      place: 3,
      name: 'fridge',
      anchor: { x: 642, y: 640 },
      steps: [
        [{ name: 'fridge', area: cooler, svg: fridge(cooler, tones.sky) }],
        [part('magnets', [600, 800, 100, 190], magnets(656, 884), { comes: 'falling' })],
      ],
    },
    {
      place: 0,
      name: 'stove',
      anchor: { x: 372, y: 800 },
      steps: [
        [part('stove', [212, 800, 320, 224], stove(range, tones.coral))],
        [part('pan', [196, 772, 170, 42], fryingPan(304, 786), { comes: 'falling' })],
        [
          part('pot', [356, 692, 170, 112], soupPot(441, 804, tones.rose), { comes: 'falling' }),
          steam('steam0', 424, 0),
          steam('steam1', 458, 1.4),
        ],
      ],
    },
    {
      place: 2,
      name: 'table',
      anchor: { x: 356, y: 1120 },
      steps: [
        [
          part('stool', [66, 1160, 96, 86], stool(112, 1176, tones.honey), { extra: true }),
          part('stool2', [552, 1160, 96, 86], stool(602, 1176, tones.honey), { extra: true }),
          part(
            'table',
            [152, 1098, 408, 210],
            diningTable(table.x, table.y, table.width, table.height),
          ),
        ],
        [
          part('plate', [200, 1142, 92, 28], plate(246, 1156, tones.sky), { comes: 'falling' }),
          part('plate2', [420, 1142, 92, 28], plate(466, 1156, tones.sky), {
            extra: true,
            comes: 'falling',
          }),
          iconPart('croissant', 246, 1160, 60, { shadow: 0 }),
          iconPart('pancakes', 466, 1162, 60, { shadow: 0, extra: true }),
          part('cup', [300, 1146, 52, 34], cup(322, 1180, tones.coral), { comes: 'falling' }),
          part('cup2', [378, 1146, 52, 34], cup(400, 1180, tones.jade), {
            extra: true,
            comes: 'falling',
          }),
        ],
        [
          part(
            'flowers',
            [304, 1022, 112, 124],
            vase(360, 1146, tones.sky, ['rose', 'sunflower', 'tulip']),
            { comes: 'falling' },
          ),
        ],
      ],
    },
  ],
};
