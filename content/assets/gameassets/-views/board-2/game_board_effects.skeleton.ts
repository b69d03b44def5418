import type {
  AnimationData,
  AttachmentData,
  BoneKeys,
  Key,
  SkeletonData,
} from '../../../../../src/engine/assets/format';
import { roles } from '../../../../art/palette';

const common = 'gameassets/common-5/common';
const pictures = {
  ring: `${common}#effect/ring`,
  burst: `${common}#effect/burst`,
  spark: `${common}#effect/spark`,
  star: `${common}#effect/star`,
  dot: `${common}#effect/dot`,
  petal: `${common}#effect/petal`,
  cloth: 'gameassets/-views/board-2/game_board#effect/cloth',
  shard: 'gameassets/-views/board-2/game_board#effect/shard',
} as const;

type PictureName = keyof typeof pictures;

/**
 * Number of small pieces that are available for an effect. Each effect consists of a light, a ring
 * and some of these pieces.
 */
const PIECES = 12;
const white = '#FFFFFF';
const { honey, sky, grape } = roles;

/** A picture that grows from one size to another while it fades out. */
const spread = (
  picture: PictureName,
  color: string,
  [from, to]: readonly [number, number],
  seconds: number,
  turn = 0,
): BoneKeys => ({
  picture: [[0, picture]],
  color: [[0, color]],
  scaleX: [
    [0, from, 'quartOut'],
    [seconds, to],
  ],
  scaleY: [
    [0, from, 'quartOut'],
    [seconds, to],
  ],
  angle: [
    [0, 0],
    [seconds, turn],
  ],
  opacity: [
    [0, 230],
    [seconds * 0.3, 190, 'sineIn'],
    [seconds, 0],
  ],
});

/** A short flash of light. It is too short to hide what appears in it. */
const flash = (color: string, size: number): BoneKeys => ({
  picture: [[0, 'burst']],
  color: [[0, color]],
  scaleX: [[0, size]],
  scaleY: [[0, size]],
  opacity: [
    [0, 255],
    [0.1, 0],
  ],
});

interface Pieces {
  readonly picture: PictureName;
  readonly colors: readonly string[];
  readonly count: number;
  /** Distance that the pieces fly. Some fly a little less far. */
  readonly reach: number;
  readonly size: number;
  readonly seconds: number;
  /** Distance from the middle at which the pieces start. */
  readonly from?: number;
  /** Distance that the pieces have fallen at the end. */
  readonly fall?: number;
  readonly turn?: number;
  /** 1 if the pieces fly in a circle; less for a flat ellipse close to the ground. */
  readonly flat?: number;
  readonly y?: number;
}

/**
 * Small pieces that fly in all directions. Each moves a little differently, but the effect looks
 * the same each time.
 */
function pieces(options: Pieces, first = 0): Record<string, BoneKeys> {
  const { picture, colors, count, reach, size, seconds } = options;
  const { from = 14, fall = 0, turn = 0, flat = 1, y = 0 } = options;
  const entries = Array.from({ length: count }, (_, index): [string, BoneKeys] => {
    const angle = ((index + 0.25) / count) * 2 * Math.PI;
    const [far, life] = [
      [1, 1],
      [0.74, 0.86],
      [0.9, 0.94],
    ][index % 3] as [number, number];
    const [cos, sin] = [Math.cos(angle), Math.sin(angle) * flat];
    const end = seconds * life;
    const scale: Key[] = [
      [0, size * 0.4, 'sineOut'],
      [end * 0.3, size * far, 'sineIn'],
      [end, 0],
    ];
    return [
      `piece${first + index}`,
      {
        picture: [[0, picture]],
        color: [[0, colors[index % colors.length] ?? white]],
        x: [
          [0, cos * from, 'quartOut'],
          [end, cos * reach * far],
        ],
        y: [
          [0, y + sin * from, 'quartOut'],
          [end * 0.5, y + sin * reach * far * 0.92, 'sineIn'],
          [end, y + sin * reach * far - fall],
        ],
        angle: [
          [0, index * 40],
          [end, index * 40 + turn * (index % 2 ? 1 : -1)],
        ],
        scaleX: scale,
        scaleY: scale,
      },
    ];
  });
  return Object.fromEntries(entries);
}

const effect = (duration: number, bones: Readonly<Record<string, BoneKeys>>): AnimationData => ({
  duration,
  bones,
  mix: 0,
});

const animations = {
  merge: effect(0.36, {
    light: flash('#FFF3C4', 0.9),
    ring: spread('ring', '#FFBE4D', [0.45, 0.92], 0.28),
    ...pieces({
      ...{ picture: 'spark', colors: [honey.base, white], count: 6 },
      ...{ reach: 80, from: 30, size: 0.95, seconds: 0.36 },
    }),
  }),
  merge_high: effect(0.6, {
    light: spread('burst', '#FFE89A', [0.8, 1.9], 0.42, 40),
    ring: spread('ring', honey.base, [0.5, 1.25], 0.36),
    ...pieces({
      ...{ picture: 'spark', colors: [honey.base, white], count: 7 },
      ...{ reach: 104, from: 36, size: 1.15, seconds: 0.48 },
    }),
    ...pieces(
      {
        ...{ picture: 'star', colors: [honey.light, roles.rose.light, sky.light], count: 5 },
        ...{ reach: 92, from: 36, size: 0.55, seconds: 0.6, fall: 40, turn: 120 },
      },
      7,
    ),
  }),
  /** A new item lands on its cell. */
  born: effect(0.26, {
    ...pieces({
      ...{ picture: 'dot', colors: [white, '#FFF0D2'], count: 7 },
      ...{ reach: 50, from: 24, size: 0.55, seconds: 0.26, flat: 0.3, y: -32 },
    }),
  }),
  extra_born: effect(0.45, {
    ring: spread('ring', sky.light, [0.4, 1.1], 0.34),
    ...pieces({
      ...{ picture: 'star', colors: [honey.light, sky.light], count: 8 },
      ...{ reach: 72, size: 0.45, seconds: 0.45, fall: 20, turn: 90 },
    }),
  }),
  extra_born_blast: effect(0.5, {
    light: spread('burst', grape.light, [0.5, 1.5], 0.4, 30),
    ring: spread('ring', grape.light, [0.4, 1.3], 0.4),
    ...pieces({
      ...{ picture: 'star', colors: [grape.light, honey.light, white], count: 10 },
      ...{ reach: 92, size: 0.5, seconds: 0.5, fall: 24, turn: 120 },
    }),
  }),
  speed_up: effect(0.5, {
    ring: spread('ring', sky.light, [1.1, 0.4], 0.3),
    light: spread('burst', sky.light, [0.4, 1.1], 0.5, 160),
    ...pieces({
      ...{ picture: 'spark', colors: [white, sky.light], count: 6 },
      ...{ reach: 70, size: 0.8, seconds: 0.45 },
    }),
  }),
  /** The lilac cloth flies off an item. */
  uncover: effect(0.5, {
    light: flash(white, 0.8),
    ...pieces({
      ...{ picture: 'cloth', colors: [white], count: 6 },
      ...{ reach: 64, from: 22, size: 0.72, seconds: 0.5, fall: 46, turn: 160 },
    }),
    ...pieces(
      {
        ...{ picture: 'petal', colors: [white, '#F3E6FF'], count: 5 },
        ...{ reach: 76, size: 0.8, seconds: 0.5, fall: 20, turn: 200 },
      },
      6,
    ),
  }),
  /** The ivy releases an item. */
  free: effect(0.5, {
    ...pieces({
      ...{ picture: 'petal', colors: ['#8ED873', '#55AE5E', white], count: 12 },
      ...{ reach: 74, from: 34, size: 0.75, seconds: 0.5, fall: 44, turn: 220 },
    }),
  }),
  /** Sand trickles off an item. */
  sand: effect(0.55, {
    ring: spread('ring', '#F5D9A0', [0.4, 1], 0.3),
    ...pieces({
      ...{ picture: 'dot', colors: ['#EBC785', '#FCE9BE', '#CFA262'], count: 12 },
      ...{ reach: 70, from: 20, size: 0.9, seconds: 0.55, fall: 60 },
    }),
  }),
  /** The ice around an item cracks. */
  ice: effect(0.5, {
    light: flash(white, 0.9),
    ...pieces({
      ...{ picture: 'shard', colors: ['#BFE5FA', white, sky.light], count: 10 },
      ...{ reach: 78, from: 22, size: 0.7, seconds: 0.5, fall: 50, turn: 200 },
    }),
  }),
  /** Juice splashes out of the juicer. */
  juice: effect(0.6, {
    ring: spread('ring', honey.light, [0.4, 1], 0.4),
    ...pieces({
      ...{ picture: 'dot', colors: [honey.base, roles.rose.light, honey.light], count: 12 },
      ...{ reach: 76, size: 0.85, seconds: 0.6, fall: 70, flat: 0.7, y: 26 },
    }),
  }),
  /** A choice box is opened for the first time. */
  open_box: effect(0.6, {
    light: spread('burst', sky.light, [0.6, 1.7], 0.55, 50),
    ...pieces({
      ...{ picture: 'spark', colors: [white, sky.light], count: 8 },
      ...{ reach: 90, from: 30, size: 1, seconds: 0.6, y: 14 },
    }),
  }),
  open_rare_box: effect(0.75, {
    light: spread('burst', honey.light, [0.8, 2.4], 0.7, 80),
    ring: spread('ring', honey.base, [0.5, 1.6], 0.5),
    ...pieces({
      ...{ picture: 'star', colors: [honey.base, grape.light, white], count: 12 },
      ...{ reach: 124, from: 34, size: 0.65, seconds: 0.75, fall: 40, turn: 160, y: 14 },
    }),
  }),
  /** An item is used up or sold. */
  vanish: effect(0.36, {
    ring: spread('ring', white, [0.3, 0.8], 0.28),
    ...pieces({
      ...{ picture: 'dot', colors: [white, '#FFE9B5'], count: 8 },
      ...{ reach: 52, size: 0.8, seconds: 0.36 },
    }),
  }),
} as const satisfies SkeletonData['animations'];

const bones = [
  'light',
  'ring',
  ...Array.from({ length: PIECES }, (_, index) => `piece${index}`),
].map((name) => ({ name, picture: '' }));

/** Short effects that play on the cells of a board. Their origin is the middle of the cell. */
export const boardBursts: SkeletonData = {
  bones,
  skins: {
    default: Object.fromEntries(
      Object.entries(pictures).map(([name, frame]): [string, AttachmentData] => [name, { frame }]),
    ),
  },
  animations,
};
