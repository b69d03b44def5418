/*
 * Puts the moonlit courtyard together: a fixed backdrop and five pieces of furniture, each built
 * up in steps. A step is a list of parts, and `placePart` sets the origin of a drawing at a point
 * of the room, which is also the point it turns and grows round unless a pivot is given. Movement
 * comes from the helpers for swinging, floating and the like, or from keys written here. Parts
 * that touch are matched only by their coordinates, so moving one means moving its partners.
 */
import { softStar } from '../effects';
import { type NpcId, npcs } from '../npc';
import { at, type Box, box, disc, rounded, vertical } from '../svg';
import { cat } from './cat';
import {
  chrysanthemums,
  fallenBlossoms,
  feastTable,
  firework,
  guest,
  mooncakes,
  moonGate,
  oldTree,
  osmanthusBlossoms,
  osmanthusSpray,
  pergola,
  rabbitLantern,
  skyLantern,
  steppingStones,
  stoneLantern,
  swing,
  treeCrown,
  wishTag,
  wisteria,
} from './courtyard-furniture';
import { placePart, scatter, withOpacity } from './drawing';
import { drifts, falls, floats, swings, twinkles } from './life';
import { grassTufts, paperLantern, plasterWall, skyDownTo, tiledRoof } from './outdoors';
import { iconPart, smoothKeys } from './parts';
import { fallingPetals } from './plants';
import type { Part, RoomArt } from './room-art';
import { floorLine, wallShadeOnFloor } from './shell';
import { glow, tones } from './soft';
import { teaSet } from './tea-house-furniture';

/**
 * The sky ends and the wall starts at this height. The tiles on the wall take up the 44 above it.
 */
const wallTop = 760;
const lawn = vertical([
  [0, '#6FB594'],
  [0.3, '#93CDA0'],
  [1, '#5E9F92'],
]);

/** Draws the courtyard in the night of the full moon. */
const yard = (area: Box): string =>
  [
    skyDownTo(area, wallTop, [
      [0, '#45479A'],
      [0.55, '#8672C4'],
      [1, '#F2B4C4'],
    ]),
    scatter([375, 240, 680, 400], 110, (x, y, index) =>
      index % 6 ? disc(x, y, 1.4 + (index % 3) * 0.5, '#FFF6D8') : softStar(x, y, 7, '#FFEDB4'),
    ),
    glow(574, 400, 200, 0.8),
    disc(574, 400, 82, '#FFF4C8'),
    withOpacity(
      0.45,
      disc(548, 374, 17, '#F6DC9A'),
      disc(604, 424, 22, '#F6DC9A'),
      disc(556, 440, 9, '#F6DC9A'),
    ),
    plasterWall(area, wallTop, '#EADCF0', '#D9C6E4'),
    tiledRoof(box(area.x - 30, wallTop - 44, area.width + 60, 44), tones.slate),
    rounded(box(area.x, floorLine, area.width, area.y + area.height - floorLine), 0, lawn),
    grassTufts(area, floorLine + 40, '#D2F0B8'),
    wallShadeOnFloor(area),
  ].join('');

/**
 * Makes a firework that bursts again and again. The drawing has its origin in the middle, so it
 * grows evenly to all sides. `start` delays the burst, and the values 0, 1 and 2 let the three go
 * off in turn. Only the one with 0 is not marked as extra.
 */
const bursts = (
  name: string,
  color: string,
  x: number,
  y: number,
  scale: number,
  start: number,
): Part => {
  // The size drops to a tenth just after the opacity has reached 0 at `start` + 0.4, so the jump
  // is hardly seen. It then grows back to full size by `start` + 1.2.
  const grows = [
    [0, 1],
    [start + 0.4, 1],
    [start + 0.41, 0.1, 'sineOut'],
    [start + 1.2, 1],
  ] as const;
  // The burst fades out, then returns within 0.2 while it is still growing. First and last value
  // are the same, as with the size, so a repeat does not jump. With a `start` of 0, the first two
  // keys share the same time and value.
  const opacity = [
    [0, 255],
    [start, 255],
    [start + 0.4, 0],
    [start + 0.6, 255],
  ] as const;
  return placePart(name, firework(color), x, y, {
    scale,
    extra: start > 0,
    life: { scaleX: grows, scaleY: grows, opacity },
  });
};

/**
 * Places at the table. The outer guests come first, so that each guest is drawn in front of the
 * neighbour further out. The host comes last.
 */
const seats: readonly (readonly [who: NpcId, x: number, foot: number])[] = [
  ['npc8', 166, 1226],
  ['npc7', 603, 1232],
  ['npc6', 220, 1210],
  ['npc5', 560, 1210],
  ['npc4', 276, 1202],
  ['npc9', 504, 1202],
  ['npc2', 332, 1198],
  ['npc3', 448, 1198],
  ['npc1', 390, 1200],
];

/**
 * The cut lower ends must lie below the far rim of the table. The table top has its middle at 1326
 * - 96 = 1230 and its far rim at 1180, so the host at 1200 is covered by 20; further out the rim
 * comes down, and so do the seats. Even indexes are the left side and the host, odd ones the right
 * side, so the two sides sway in opposite directions. The first six seats, the outer ones, are
 * extra.
 */
const party = seats.map(([who, x, foot], index) =>
  placePart(who, guest(npcs[who]), x, foot, {
    scale: 0.68,
    behind: true,
    extra: index < 6,
    life: { angle: smoothKeys(4, 0, index % 2 ? 4 : -4, 0, index % 2 ? -3 : 3, 0) },
  }),
);

/**
 * The order of the list is not the order of `place`: the table with 4 comes before the lanterns
 * with 3. Tree, crown and blossoms share the point 144, 1050. The swing hangs at 760, on the beam
 * of the pergola, which reaches from 744 to 764. The light of the stone lantern lies at 1100
 * because its window is about 140 above its foot at 1240.
 */
export const courtyard: RoomArt = {
  id: 1060009,
  shell: yard,
  sides: [
    at(-140, 1100, stoneLantern.svg),
    at(890, 1080, chrysanthemums(tones.white).svg, 0, 1.3),
  ].join(''),
  furniture: [
    {
      place: 0,
      name: 'gate',
      anchor: { x: 380, y: 840 },
      steps: [
        [placePart('gate', moonGate, 380, 1016)],
        [placePart('path', steppingStones, 380, 1026, { comes: 'light' })],
        [
          placePart('lantern', paperLantern(10), 254, 726, { ...swings(4), scale: 0.8 }),
          placePart('lantern2', paperLantern(10), 506, 726, {
            ...swings(-4),
            scale: 0.8,
            extra: true,
          }),
        ],
        [
          bursts('firework', '#FF9DC0', 490, 300, 0.8, 0),
          bursts('firework2', '#8FE6FF', 680, 320, 0.7, 1),
          bursts('firework3', '#FFD45C', 560, 560, 0.75, 2),
        ],
      ],
    },
    {
      place: 1,
      name: 'tree',
      anchor: { x: 144, y: 860 },
      steps: [
        [placePart('tree', oldTree, 144, 1050)],
        [placePart('crown', treeCrown, 144, 1050, { pivot: { x: 220, y: 590 } })],
        [
          placePart('blossoms', osmanthusBlossoms, 144, 1050, { ...twinkles(205), extra: true }),
          placePart('spray', osmanthusSpray, 240, 450, { together: true }),
          placePart('fallen', fallenBlossoms, 150, 1070, { comes: 'light', extra: true }),
          placePart('petals', fallingPetals('#FFD45C'), 280, 620, drifts(0, -120)),
        ],
        [
          placePart('wish', wishTag(20), 60, 574, swings(6)),
          placePart('wish2', wishTag(44), 104, 574, swings(-5)),
          placePart('wish3', wishTag(14), 290, 580, { ...swings(5), extra: true }),
          placePart('wish4', wishTag(24), 392, 550, { ...swings(-6), extra: true }),
        ],
      ],
    },
    {
      place: 2,
      name: 'pergola',
      anchor: { x: 636, y: 780 },
      steps: [
        [placePart('pergola', pergola, 636, 1070)],
        [placePart('wisteria', wisteria, 636, 740, { comes: 'down' })],
        [placePart('swing', swing, 636, 760, { comes: 'down', behind: true })],
        cat(636, 1000, 0.66),
        [placePart('rabbit', rabbitLantern, 694, 1290, { ...falls, scale: 0.9 })],
      ],
    },
    {
      place: 4,
      name: 'table',
      anchor: { x: 390, y: 1190 },
      steps: [
        [placePart('table', feastTable, 390, 1326)],
        [placePart('tea', teaSet, 300, 1240, { ...falls, scale: 0.8 })],
        [placePart('mooncakes', mooncakes, 426, 1252, falls)],
        [
          ...party,
          iconPart('grapes', 526, 1246, 54, { extra: true }),
          iconPart('tangerine', 572, 1244, 42, { extra: true }),
        ],
      ],
    },
    {
      place: 3,
      name: 'lanterns',
      anchor: { x: 90, y: 1060 },
      steps: [
        [
          placePart('lantern', stoneLantern, 70, 1240, {
            glow: glow(70, 1100, 120, 0.8),
            reach: 70,
          }),
        ],
        [
          placePart('mums', chrysanthemums(tones.honey), 110, 1300, falls),
          placePart('mums2', chrysanthemums(tones.blush), 696, 1180, {
            ...falls,
            scale: 0.9,
            extra: true,
          }),
        ],
        [
          placePart('sky', skyLantern, 676, 560, floats(12, 3)),
          placePart('sky2', skyLantern, 478, 640, { ...floats(9, -3), scale: 0.7, extra: true }),
          placePart('sky3', skyLantern, 626, 660, { ...floats(7, 3), scale: 0.55, extra: true }),
        ],
      ],
    },
  ],
};
