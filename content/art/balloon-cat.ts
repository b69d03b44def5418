import type { AnimationData, Key } from '../../src/engine/assets/format';
import { cloud } from './lane';
import { colors } from './palette';
import type { Picture } from './picture';
import { belly, cat } from './rooms/cat';
import { catRig, type Motion, type Prop } from './rooms/cat-rig';
import { bothSides, type Drawing, drawing, placePart } from './rooms/drawing';
import { smoothKeys } from './rooms/parts';
import { ovalPath, softBox, softShape, tones } from './rooms/soft';
import { at, blurred, box, clipped, disc, line, oval, shape } from './svg';

/*
 * The cat of the balloon pass. It sits beside its hot-air balloon until the player has reached the
 * second level. Then it jumps into the basket and flies. The origin is the point on which the
 * basket stands.
 */

const cloth = tones.rose;
const wicker = { light: '#F8D6A0', base: '#DDA25C', deep: '#96592B' };

const ENVELOPE = 'M0-250c72 0 68 74 17 112h-34c-51-38-55-112 17-112z';

const paw = [
  oval(0, 4, 10, 8, cloth.base),
  ...[-11, -4, 4, 11].map((toe) => disc(toe, Math.abs(toe) * 0.5 - 9, 3.6, cloth.base)),
].join('');

const envelope = drawing(
  [-56, -250, 112, 124],
  shape(ENVELOPE, cloth.base),
  clipped(
    ENVELOPE,
    oval(0, -194, 38, 62, '#FFF1DD'),
    oval(0, -194, 17, 62, cloth.base),
    blurred(6, 0.5, line(ENVELOPE, cloth.deep, 18, { transform: 'translate(-5 -7)' })),
    blurred(4, 0.6, line(ENVELOPE, colors.white, 10, { transform: 'translate(4 6)' })),
  ),
  disc(0, -196, 25, '#FFF8EE'),
  at(0, -195, paw),
  softBox(box(-19, -142, 38, 11), 5, cloth, { reach: 4 }),
);

const ropes = drawing(
  [-40, -134, 80, 100],
  bothSides((side) => line(`M${side * 15}-134L${side * 37}-36`, '#A9703C', 3)),
);

const BASKET = 'M-39-34H39L33 0Q32 6 26 6H-26Q-32 6-33 0Z';

const basket = [
  softShape(BASKET, wicker, { reach: 7 }),
  clipped(
    BASKET,
    line('M-40-20H40M-40-8H40', wicker.deep, 2.5, { opacity: 0.35 }),
    line('M-22-36L-19 8M0-36V8M22-36L19 8', wicker.deep, 2.5, { opacity: 0.25 }),
  ),
  softBox(box(-43, -40, 86, 11), 5.5, { ...wicker, base: '#F0BF7C' }, { reach: 4 }),
].join('');

const holdingPaws = bothSides((side) =>
  softShape(ovalPath(side * 17, -38, 8.5, 7), belly, { reach: 4 }),
);
const basketArea = [-43, -40, 86, 46] as const;

const balloonPart = (name: string, drawn: Drawing, behind: boolean): Prop => ({
  ...placePart(name, drawn, 0, 0),
  behind,
});

/** While the cat sits, the basket is behind it. In flight, it is in front of the cat. */
const balloon = [
  balloonPart('envelope', envelope, true),
  balloonPart('ropes', ropes, true),
  balloonPart('parked', drawing(basketArea, basket), true),
  balloonPart('basket', drawing(basketArea, basket, holdingPaws), false),
];

const body = cat(0, 0, 0.58, ['happy']);
const breath = Object.fromEntries(body.map(({ name, life = {} }) => [name, life]));

/** The `x` of the cat and of its balloon while the cat sits. */
const SEAT = 10;
const PARKED = -10;
/** Height of the basket's floor, on which the cat stands in flight. */
const FLOOR = 8;

/** Seconds from the start of the jump until the cat is above the basket, and until it lands. */
const above = 0.34;
const lands = 0.5;

const still = (x: number): readonly Key[] => [[0, x]];
const drift: readonly Key[] = [
  [0.2, PARKED, 'sineInOut'],
  [lands, 0],
];
const settles: readonly Key[] = [
  [lands, 1, 'sineOut'],
  [lands + 0.08, 0.88, 'sineInOut'],
  [lands + 0.24, 1.05, 'sineInOut'],
  [lands + 0.4, 1],
];
const swells: readonly Key[] = [
  [0.2, 0.95, 'sineInOut'],
  [lands, 0.93, 'sineOut'],
  [lands + 0.2, 1.05, 'sineInOut'],
  [lands + 0.45, 1],
];

/** The cat and all parts of the balloon sway together. */
const swayFrom = (y: number) => ({
  y: smoothKeys(4, y, y + 14, y),
  angle: smoothKeys(4, 0, 1.5, 0, -1.5, 0),
});
const sway = swayFrom(0);

const aloft: Motion = {
  cat: swayFrom(FLOOR),
  envelope: { picture: [[0, 'envelope']], ...sway },
  ropes: { picture: [[0, 'ropes']], ...sway },
  basket: { picture: [[0, 'basket']], ...sway },
  tail: { picture: [[0, '']] },
};

const animations: Record<string, AnimationData> = {
  Idle: {
    duration: 4,
    bones: {
      ...breath,
      cat: { x: still(SEAT) },
      envelope: {
        picture: [[0, 'envelope']],
        x: still(PARKED),
        scaleY: [[0, 0.95]],
        angle: smoothKeys(4, 0, 1.2, 0, -1.2, 0),
      },
      ropes: { picture: [[0, 'ropes']], x: still(PARKED) },
      parked: { picture: [[0, 'parked']], x: still(PARKED) },
    },
  },
  // The cat crouches, jumps into the basket, and enjoys the flight. The balloon rises when the cat
  // lands.
  Fly: {
    duration: 2,
    bones: {
      cat: {
        x: [
          [0.2, SEAT, 'sineInOut'],
          [lands, 0],
        ],
        y: [
          [0.2, 0, 'sineOut'],
          [above, 56, 'sineIn'],
          [lands, FLOOR, 'sineOut'],
          [lands + 0.08, FLOOR - 4, 'sineInOut'],
          [lands + 0.24, FLOOR + 5, 'sineInOut'],
          [lands + 0.4, FLOOR],
        ],
        scaleY: [
          [0, 1, 'sineOut'],
          [0.16, 0.82, 'sineIn'],
          [0.26, 1.12, 'sineInOut'],
          [lands, 1],
        ],
        scaleX: [
          [0, 1, 'sineOut'],
          [0.16, 1.1, 'sineIn'],
          [0.26, 0.94, 'sineInOut'],
          [lands, 1],
        ],
      },
      tail: {
        picture: [
          [0, 'tail'],
          [above, ''],
        ],
        angle: [
          [0.1, 0, 'sineOut'],
          [above, 24],
        ],
      },
      head: {
        picture: [[0, 'happy']],
        angle: [
          [lands, 0, 'sineInOut'],
          [lands + 0.4, 6, 'sineInOut'],
          [lands + 0.9, -6, 'sineInOut'],
          [2, 0],
        ],
      },
      envelope: { picture: [[0, 'envelope']], x: drift, scaleY: swells },
      ropes: { picture: [[0, 'ropes']], x: drift },
      parked: {
        picture: [
          [0, 'parked'],
          [above, ''],
        ],
        x: drift,
      },
      basket: {
        picture: [
          [0, ''],
          [above, 'basket'],
        ],
        x: drift,
        scaleY: settles,
      },
    },
  },
  FlyIdle: { duration: 4, bones: { ...breath, ...aloft } },
  Catch: {
    duration: 0.9,
    bones: {
      ...aloft,
      cat: {
        y: [
          [0, FLOOR, 'sineOut'],
          [0.14, FLOOR + 14, 'sineIn'],
          [0.3, FLOOR, 'sineOut'],
          [0.44, FLOOR + 9, 'sineIn'],
          [0.6, FLOOR],
        ],
      },
      head: { picture: [[0, 'happy']], angle: smoothKeys(0.9, 0, 8, -8, 4, 0) },
    },
  },
};

export const { pictures: balloonCatPictures, skeleton: balloonCatSkeleton } = catRig(
  'remote/-balloon/pass/cat',
  body,
  balloon,
  animations,
);

/** The cloud on which the cat waits for its first flight. */
export const launchCloud: Picture = { width: 150, height: 60, svg: cloud(12, 30, 0.9, 1) };
