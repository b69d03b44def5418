import type { AnimationData, Key } from '../../src/engine/assets/format';
import { belly, cat, catTorso, fur, stripe } from './rooms/cat';
import { catRig, danceMotion, danceTime, type Prop } from './rooms/cat-rig';
import { bothSides } from './rooms/drawing';
import { part, smoothKeys } from './rooms/parts';
import { ovalPath, softShape } from './rooms/soft';
import { at, clipped, disc, line, oval } from './svg';

/* The cat of the house, which watches how a reward chest falls and opens. */

const pad = '#FF9C9A';

/** A raised foreleg that shows its pads. It turns round the shoulder at 0, 0. */
const raisedLeg = [
  softShape('M-11 4V-46a11 11 0 0 1 22 0V4Z', fur, { reach: 8 }),
  softShape(ovalPath(0, -52, 13, 12), belly, { reach: 5, shade: 0.25 }),
  disc(0, -49, 4.6, pad),
  ...[-6.5, 0, 6.5].map((x) => disc(x, -57 + Math.abs(x) * 0.35, 2.4, pad)),
].join('');

const cheeringBody = catTorso + bothSides((side) => at(side * 27, -60, raisedLeg, side * 46));

/**
 * The tufts at the right side of a bristling tail, from its root at 0, 0 upwards: where the tuft
 * begins, and its tip.
 */
const tufts = [
  [9, 2, 21, -22],
  [15, -20, 29, -43],
  [20, -40, 32, -64],
  [21, -60, 28, -84],
  [16, -79, 11, -102],
] as const;

const bristles = [
  'M0 4',
  ...tufts.map(([x, y, tipX, tipY]) => `L${x} ${y}Q${tipX + 1} ${y - 6} ${tipX} ${tipY}`),
  'L0-92',
  ...tufts
    .map(([x, y, tipX, tipY]) => `L${-tipX} ${tipY}Q${-tipX - 1} ${y - 6} ${-x} ${y}`)
    .toReversed(),
  'Z',
].join('');

const bristlingTail = at(
  44,
  -8,
  line(bristles, '#E58A48', 3) +
    softShape(bristles, fur, { reach: 10 }) +
    clipped(
      bristles,
      line('M-34-20q34 10 68 0M-34-40q34 10 68 0M-34-59q34 10 68 0', stripe, 7, { opacity: 0.85 }),
      oval(0, -94, 30, 19, '#FFF4E6'),
    ),
  22,
);

/** Looks that the cat has only here, by the part of its body. */
const looks: Readonly<Record<string, Readonly<Record<string, string>>>> = {
  tail: { bristling: bristlingTail },
  body: { cheering: cheeringBody },
};

const body = cat(0, 0, 1, ['happy', 'startled']).map((limb) => ({
  ...limb,
  looks: { ...limb.looks, ...looks[limb.name] },
}));

/** Short strokes over the head of the startled cat. */
const fright: Prop = {
  ...part(
    'fright',
    [-40, -236, 80, 34],
    [-32, 0, 32].map((turn) => at(0, -170, line('M0-46V-64', '#FFF1B8', 8), turn)).join(''),
  ),
  on: 'head',
  pivot: { x: 0, y: -170 },
};

/** Seconds until the falling chest lands. */
const crash = 0.16;

/** Seconds that one round of the idle animation takes. */
const idle = 4.8;

const growing: readonly Key[] = [
  [crash, 0.4, 'backOut'],
  [0.34, 1],
];

const trembling = (begin: number, end: number, x: number, by: number): Key[] =>
  Array.from({ length: 13 }, (_, step) => [
    begin + (step * (end - begin)) / 12,
    x + (step % 2 ? by : -by),
  ]);

const animations: Record<string, AnimationData> = {
  // The cat looks up, leaps aside as the chest lands, and trembles while the chest shakes.
  FallSurprised: {
    duration: 0.9,
    bones: {
      cat: {
        x: [[crash, 0, 'sineOut'], [0.4, 16], ...trembling(0.5, 0.9, 15, 2.5)],
        y: [
          [crash, 0, 'sineOut'],
          [0.3, 52, 'sineIn'],
          [0.46, 0],
        ],
        scaleX: [
          [crash, 1],
          [0.22, 0.9],
          [0.44, 1],
          [0.5, 1.12, 'sineOut'],
          [0.62, 1],
        ],
        scaleY: [
          [crash, 1],
          [0.22, 1.14],
          [0.44, 1.02],
          [0.5, 0.86, 'sineOut'],
          [0.62, 0.97],
        ],
      },
      tail: {
        picture: [
          [0, 'tail'],
          [crash, 'bristling'],
        ],
      },
      head: {
        y: [
          [0, 0],
          [0.1, 5],
          [crash, 5],
          [0.24, 10],
          [0.5, -6],
        ],
        angle: [
          [0, 0],
          [0.1, 9],
          [crash, 9],
          [0.24, -7],
        ],
        picture: [
          [0, 'head'],
          [crash, 'startled'],
        ],
      },
      fright: {
        scaleX: growing,
        scaleY: growing,
        opacity: [
          [0.4, 255],
          [0.58, 0],
        ],
        picture: [
          [crash, 'fright'],
          [0.58, ''],
        ],
      },
    },
  },
  OpenHappy: {
    duration: danceTime,
    bones: {
      ...danceMotion,
      body: { picture: [[0, 'cheering']] },
    },
  },
  // The cat admires the rewards, blinks, and smiles for a while.
  HappyIdle: {
    duration: idle,
    bones: {
      cat: { scaleY: smoothKeys(idle, 1, 1.025, 1, 1.025, 1) },
      tail: { angle: smoothKeys(idle, 0, -14, 6, -14, 6, -10, 0) },
      head: {
        y: smoothKeys(idle, 0, 3, 0, 3, 0),
        angle: smoothKeys(idle, 3, 10, 10, 3, -5, 3),
        picture: [
          [0, 'head'],
          [0.9, 'blink'],
          [1.04, 'head'],
          [2.6, 'happy'],
          [4, 'head'],
        ],
      },
    },
  },
  disappear: {
    duration: 0.12,
    bones: {
      cat: {
        y: [
          [0, 0],
          [0.12, 40],
        ],
        scaleX: [
          [0, 1],
          [0.12, 0.9],
        ],
        scaleY: [
          [0, 1],
          [0.12, 1.12],
        ],
      },
      head: { picture: [[0, 'happy']] },
    },
  },
};

export const { pictures: chestCatPictures, skeleton: chestCatSkeleton } = catRig(
  'remote/reward/spine/BoxCat',
  body,
  [fright],
  animations,
);
