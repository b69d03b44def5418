import type { AnimationData, Key, SkeletonData } from '../../src/engine/assets/format';
import { highlight, shade } from './light';
import { colors } from './palette';
import type { Picture, Pictures } from './picture';
import {
  box,
  clipped,
  disc,
  group,
  icon,
  line,
  oval,
  radial,
  rounded,
  shape,
  vertical,
} from './svg';

const atlas = 'remote/-bank/pig/pig';
const pink = { light: '#FFD9E0', base: '#FFA3B8', edge: '#E8708F', deep: '#AE2C58' };

const glaze = radial(
  [
    [0, pink.light],
    [0.6, pink.base],
    [1, '#F585A2'],
  ],
  0.36,
  0.28,
  0.78,
);

const ear = (x: number, way: number): string =>
  shape(`M${x} 84q${-18 * way}-44 ${-2 * way}-68q${40 * way} 2 ${62 * way} 34Z`, pink.base) +
  shape(
    `M${x + 10 * way} 66q${-9 * way}-22 ${-2 * way}-37q${20 * way} 3 ${33 * way} 19Z`,
    pink.edge,
  );

/** The pig from the front. Its eyes and the glass window in its belly are pictures of their own. */
const body: Picture = {
  width: 280,
  height: 280,
  svg: [
    oval(140, 264, 124, 16, shade),
    rounded(box(58, 216, 54, 54), 20, pink.edge),
    rounded(box(168, 216, 54, 54), 20, pink.edge),
    ear(40, 1),
    ear(240, -1),
    oval(140, 150, 128, 110, pink.edge),
    oval(140, 143, 128, 109, glaze),
    rounded(box(110, 44, 60, 11), 6, pink.deep),
    oval(58, 124, 19, 12, '#FF7C9C', { opacity: 0.6 }),
    oval(222, 124, 19, 12, '#FF7C9C', { opacity: 0.6 }),
    oval(140, 121, 36, 25, pink.edge),
    oval(140, 116, 36, 24, '#FFC4D1'),
    oval(127, 116, 6, 9, pink.deep),
    oval(153, 116, 6, 9, pink.deep),
    highlight(48, 82, 1.3),
  ].join(''),
};

const eyes: Picture = {
  width: 130,
  height: 28,
  svg: [12, 118]
    .map((x) => oval(x, 14, 10, 13, colors.ink) + disc(x - 3, 9, 4, colors.white))
    .join(''),
};

/**
 * Position and angle of each diamond behind the glass, in the order in which the diamonds appear.
 */
const heap = [
  [78, 66, 10],
  [46, 62, -14],
  [110, 62, 14],
  [62, 44, 12],
  [96, 43, -10],
  [28, 40, 14],
  [128, 40, -14],
  [50, 22, -8],
  [80, 22, 6],
  [110, 21, 12],
] as const;

const glass = vertical([
  [0, '#6E4AC8'],
  [1, '#B79BFA'],
]);

const belly = (gems: number): Picture => ({
  width: 156,
  height: 88,
  svg: [
    rounded(box(0, 0, 156, 88), 42, '#FFDC6B'),
    rounded(box(6, 6, 144, 76), 37, glass),
    clipped(
      'M43 6H113a37 38 0 0 1 0 76H43a37 38 0 0 1 0-76Z',
      ...heap
        .slice(0, gems)
        .reverse()
        .map(([x, y, turn]) => icon('gem-stone', x, y, 44, { turn })),
    ),
    line('M20 36Q25 18 46 15', colors.white, 5, { opacity: 0.7 }),
  ].join(''),
});

const gemsByStage = [1, 3, 5, 7, 10];

export const pigPictures: Pictures = {
  body,
  eyes,
  ...Object.fromEntries(gemsByStage.map((gems, stage) => [`belly${stage}`, belly(gems)])),
};

/** The pig at each stage of filling, as one still picture for its entrance button. */
export const pigIcons: readonly Picture[] = gemsByStage.map((gems) => ({
  width: 76,
  height: 76,
  svg: group(
    { transform: `scale(${76 / body.width})` },
    body.svg,
    group({ transform: 'translate(75 82)' }, eyes.svg),
    group({ transform: 'translate(62 152)' }, belly(gems).svg),
  ),
}));

/** Returns keys that lead softly through these values at equal steps. */
const smoothKeys = (seconds: number, ...values: number[]): Key[] =>
  values.map((value, index) => [(index * seconds) / (values.length - 1), value, 'sineInOut']);

const filled = (stage: number) => ({ picture: [[0, `belly${stage}`]] as const });

const blink: Key[] = [
  [2, 1],
  [2.08, 0.1],
  [2.18, 1],
];

/** The pig breathes and blinks. When it is full, it also rocks. */
const idle = (stage: number): AnimationData => ({
  duration: 2.6,
  bones: {
    stand: {
      scaleY: smoothKeys(2.6, 1, 1.03, 1),
      angle: stage === 4 ? smoothKeys(1, 0, 5, -5, 3, 0) : [[0, 0]],
    },
    eyes: { scaleY: blink },
    belly: filled(stage),
  },
});

const hit = (stage: number): AnimationData => ({
  duration: 0.6,
  bones: {
    stand: {
      scaleX: smoothKeys(0.6, 1, 1.14, 0.95, 1.08, 0.98, 1),
      scaleY: smoothKeys(0.6, 1, 0.86, 1.08, 0.93, 1.02, 1),
    },
    eyes: { scaleY: smoothKeys(0.6, 1, 0.2, 0.2, 1) },
    belly: filled(stage),
  },
});

const swell = smoothKeys(0.6, 1, 1.05, 1.22);

/**
 * Skeleton that stands on its origin. The digit in "Idle0" to "Idle4" and "Hit0" to "Hit3" says how
 * full the pig is.
 */
export const pigMotion: SkeletonData = {
  bones: [
    { name: 'stand', picture: '' },
    { name: 'body', parent: 'stand', y: 126 },
    { name: 'eyes', parent: 'body', y: 44 },
    { name: 'belly', parent: 'body', y: -56, picture: 'belly0' },
  ],
  skins: {
    default: Object.fromEntries(
      Object.keys(pigPictures).map((name) => [name, { frame: `${atlas}#${name}` }]),
    ),
  },
  animations: {
    ...Object.fromEntries([0, 1, 2, 3, 4].map((stage) => [`Idle${stage}`, idle(stage)])),
    ...Object.fromEntries([0, 1, 2, 3].map((stage) => [`Hit${stage}`, hit(stage)])),
    Crack: {
      duration: 0.6,
      bones: {
        stand: {
          angle: smoothKeys(0.6, 0, 7, -8, 9, -10, 10, -10, 0),
          scaleX: swell,
          scaleY: swell,
        },
        eyes: { scaleY: [[0, 0.2]] },
        belly: filled(4),
      },
    },
  },
};
