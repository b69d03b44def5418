/*
 * Describes the flower shop as data: a street front painted to fit the given area, plants at the
 * sides, and five objects with their steps. The pictures come from the furniture drawings and are
 * placed here in room coordinates, so objects that touch, such as buckets and shelves, fit only
 * through matching numbers. The order of the steps matters, because each idle animation shows its
 * own step and the ones before it.
 */
import { cloud } from '../lane';
import { at, box } from '../svg';
import { placePart } from './drawing';
import {
  awning,
  bicycle,
  birdhouse,
  cherryTree,
  counter,
  flowerStand,
  fountain,
  fountainJets,
  frog,
  shopDoor,
  signboard,
  wateringCan,
  wreath,
} from './flower-shop-furniture';
import { drifts, falls, floats, swings, twinkles } from './life';
import { cobbledGround, paperLantern, plasterWall, skyDownTo, tiledRoof } from './outdoors';
import { iconPart, smoothKeys } from './parts';
import { bigPlant, fallingPetals, flowerBucket, hangingPlant, lotus } from './plants';
import type { RoomArt } from './room-art';
import { daylight } from './shell';
import { type Tone, tones } from './soft';

/**
 * Height at which wall and sky meet. The roof is 84 high and starts at 380 - 84 = 296, so its
 * lower edge lies exactly on this line. Sky, wall and roof all use the constant and move together.
 */
const eaves = 380;
const paving: Tone = { light: '#FDEBD6', base: '#E9C8B4', deep: '#A9757A' };

/**
 * The flower's name is also the part's name, so the buckets of one object need different flowers:
 * a second 'rose' would take the bone name and the picture entry of the first. `foot` lies
 * slightly below a shelf's upper edge. The stand's foot is 1322 and its upper shelf starts 146
 * higher, at 1176, so buckets at 1182 stand 6 inside the board.
 */
const bucket = (flower: string, color: Tone, x: number, foot: number) =>
  placePart(flower, flowerBucket(flower, color), x, foot, falls);

/**
 * Some places depend on each other. The jets start at 1134, which is 192 above the fountain's foot
 * at 1326 and so near its tip. The frog, 116 to the right and 64 above that foot, sits on the
 * front rim, and its 16 in `life` is a hop upwards because y points up in the skeleton. Moving the
 * fountain means moving jets, lotus and frog by the same amount.
 */
export const flowerShop: RoomArt = {
  id: 1060006,
  // The order is from far to near: the roof has to come after the clouds and the wall to cover
  // them. It is 30 wider than the area on both sides, so its ends stay out of view.
  shell: (area) =>
    [
      skyDownTo(area, eaves, [
        [0, '#9AD8F2'],
        [1, '#E6F5EE'],
      ]),
      cloud(110, 200, 0.9, 0.9),
      cloud(520, 120, 1.1, 0.8),
      plasterWall(area, eaves, '#FFE6EA', '#FFC9D3'),
      tiledRoof(box(area.x - 30, eaves - 84, area.width + 60, 84), tones.jade),
      cobbledGround(area, paving),
      daylight(),
    ].join(''),
  sides: [
    at(-150, 1060, bigPlant(tones.sky).svg),
    at(-140, 480, hangingPlant(tones.honey).svg),
    at(880, 1050, flowerBucket('hibiscus', tones.grape).svg, 0, 1.4),
  ].join(''),
  furniture: [
    {
      place: 1,
      name: 'counter',
      anchor: { x: 396, y: 1010 },
      steps: [
        [placePart('counter', counter, 396, 1028)],
        [
          placePart('awning', awning, 396, 574, {
            comes: 'down',
            life: { scaleY: smoothKeys(4, 1, 1.03, 1) },
          }),
        ],
        [iconPart('bouquet', 326, 868, 112), iconPart('bellhop-bell', 420, 868, 62)],
      ],
    },
    {
      place: 4,
      name: 'tree',
      anchor: { x: 630, y: 690 },
      steps: [
        [
          placePart('tree', cherryTree, 652, 1036),
          placePart('petals', fallingPetals('#FF9FBE'), 640, 620, drifts(0, -110)),
        ],
        [
          placePart('lantern', paperLantern(14), 584, 534, { ...swings(5), scale: 0.85 }),
          placePart('lantern2', paperLantern(50), 708, 530, {
            ...swings(-4),
            scale: 0.85,
            extra: true,
          }),
        ],
        [placePart('birdhouse', birdhouse, 650, 830, falls)],
        [placePart('bicycle', bicycle, 624, 1092, falls)],
      ],
    },
    {
      place: 0,
      name: 'door',
      anchor: { x: 120, y: 980 },
      steps: [
        [placePart('door', shopDoor, 120, 1026)],
        [placePart('wreath', wreath, 120, 776, falls)],
        [
          placePart('sign', signboard, 300, 490, falls),
          placePart('basket', hangingPlant(tones.honey), 76, 420, {
            ...swings(3),
            scale: 0.9,
            extra: true,
          }),
        ],
      ],
    },
    {
      place: 2,
      name: 'stand',
      anchor: { x: 186, y: 1300 },
      steps: [
        [placePart('stand', flowerStand, 186, 1322)],
        [
          bucket('tulip', tones.white, 88, 1182),
          bucket('rose', tones.sky, 186, 1182),
          bucket('hyacinth', tones.honey, 284, 1182),
        ],
        [
          bucket('sunflower', tones.jade, 76, 1284),
          bucket('hibiscus', tones.grape, 186, 1284),
          bucket('blossom', tones.rose, 296, 1284),
        ],
        [
          placePart('can', wateringCan, 404, 1140, falls),
          iconPart('butterfly', 246, 1050, 50, { ...floats(14, 8), shadow: 0, extra: true }),
        ],
      ],
    },
    {
      place: 3,
      name: 'fountain',
      anchor: { x: 540, y: 1180 },
      steps: [
        [
          placePart('fountain', fountain, 540, 1326),
          placePart('jet', fountainJets, 540, 1134, { ...twinkles(150), extra: true }),
        ],
        [
          placePart('lotus', lotus, 476, 1262, { ...floats(3), scale: 0.8 }),
          placePart('lotus2', lotus, 584, 1272, { ...floats(2), scale: 0.6, extra: true }),
        ],
        [
          placePart('frog', frog, 656, 1262, {
            ...falls,
            life: { y: smoothKeys(2, 0, 0, 0, 16, 0, 0, 0, 0, 0) },
          }),
        ],
      ],
    },
  ],
};
