/*
 * Computes a single animation for 36 papers and 18 sparks, without any random numbers, so it looks
 * the same each time. Each paper and spark has its own bone, and `fall` and `burst` turn its index
 * into keys for picture, position, turn and size. Bones, keys and skin are connected by name only.
 */
import type { BoneData, BoneKeys, SkeletonData } from '../../../../src/engine/assets/format';
import { roles } from '../../../art/palette';

/*
 * Paper rains down the screen, while rings and sparks burst. Random-looking positions come from
 * multiples of the golden ratio, because these are spread evenly but form no rows.
 */

const common = 'gameassets/common-5/common';
/**
 * Papers take these five tints in turn. Each fifth paper is a petal, at index 4, 9 and so on, so
 * all petals get the last tint, grape.
 */
const tints = [roles.rose, roles.honey, roles.jade, roles.sky, roles.grape].map(({ base }) => base);
/**
 * Gives a fraction from 0 up to, but not including, 1. Callers use a different `by` for position,
 * start and duration, so that these don't rise and fall together.
 */
const spread = (index: number, by: number): number => (index * by) % 1;

const papers = Array.from({ length: 36 }, (_, index) => index);
const sparks = Array.from({ length: 18 }, (_, index) => index);
/** Duration of the animation in seconds. By then, the last paper has left the screen. */
const seconds = 3.8;
const top = 900;

/**
 * For index 1, x is (0.618 - 0.5) * 860, or about 101. The paper starts at about 0.83 s, ends at
 * about 3.33 s and sways between about 76 and 151.
 */
function fall(index: number): BoneKeys {
  const x = (spread(index, 0.618) - 0.5) * 860;
  const begin = spread(index, 0.755) * 1.1;
  // A fall takes at least 2.1 s. The keys below reach up to `begin + 1.5`, so they stay in order
  // before `end`; a shorter fall could break that.
  const end = begin + 2.1 + spread(index, 0.57) * 0.7;
  const sway = index % 2 ? 50 : -50;
  return {
    picture: [
      [0, ''],
      [begin, index % 5 === 4 ? 'petal' : 'paper'],
      [end, ''],
    ],
    x: [
      [begin, x, 'sineInOut'],
      [begin + 0.7, x + sway, 'sineInOut'],
      [begin + 1.4, x - sway / 2, 'sineInOut'],
      [end, x + sway],
    ],
    y: [
      [begin, top],
      [end, -top],
    ],
    angle: [
      [begin, index * 40],
      [end, index * 40 + (index % 2 ? 500 : -500)],
    ],
    scaleX: [
      [begin, 1.3, 'sineInOut'],
      [begin + 0.5, 0.3, 'sineInOut'],
      [begin + 1, 1.3, 'sineInOut'],
      [begin + 1.5, 0.3, 'sineInOut'],
      [end, 1.3],
    ],
    scaleY: [[begin, 1.3]],
  };
}

/** Three bursts with six sparks each. */
const bursts = [
  { x: -270, y: 330, begin: 0.25 },
  { x: 280, y: 430, begin: 0.6 },
  { x: -60, y: 560, begin: 0.95 },
];

function burst(index: number): BoneKeys {
  // Six consecutive indices share a burst. The cast hides a possible `undefined`, so the number of
  // sparks mustn't exceed six times the number of bursts.
  const { x, y, begin } = bursts[Math.floor(index / 6)] as (typeof bursts)[number];
  // The sparks of a burst fly 60 degrees apart. Index 7 is the second spark of the second burst:
  // its turn is about 1.45, and it flies from (280, 430) to about (299, 559). The offset of 0.4
  // keeps the star from lying exactly level.
  const turn = ((index % 6) / 6) * 2 * Math.PI + 0.4;
  const end = begin + 0.7;
  return {
    picture: [
      [0, ''],
      [begin, 'spark'],
      [end, ''],
    ],
    x: [
      [begin, x, 'quadOut'],
      [end, x + 150 * Math.cos(turn)],
    ],
    y: [
      [begin, y, 'quadOut'],
      [end, y + 150 * Math.sin(turn) - 20],
    ],
    scaleX: [
      [begin, 0.6],
      [begin + 0.2, 1.7],
      [end, 0],
    ],
    scaleY: [
      [begin, 0.6],
      [begin + 0.2, 1.7],
      [end, 0],
    ],
  };
}

/**
 * These names must match the keys in `animation.bones` below.
 */
const bones: BoneData[] = [
  ...papers.map((index) => ({
    name: `paper_${index}`,
    picture: '',
    color: tints[index % tints.length],
  })),
  ...sparks.map((index) => ({ name: `spark_${index}`, picture: '', color: '#FFE98F' })),
];

export const fireworks: SkeletonData = {
  bones,
  skins: {
    default: {
      paper: { frame: `${common}#effect/ribbon` },
      petal: { frame: `${common}#effect/petal` },
      spark: { frame: `${common}#effect/spark` },
    },
  },
  animations: {
    animation: {
      duration: seconds,
      mix: 0,
      bones: Object.fromEntries([
        ...papers.map((index) => [`paper_${index}`, fall(index)]),
        ...sparks.map((index) => [`spark_${index}`, burst(index)]),
      ]),
    },
  },
};
