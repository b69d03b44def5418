/*
 * Describes a burst as skeleton data: a light and a ring that swell and fade while twelve pieces
 * fly outwards. The names in `sparks` tie each bone to its keys in the animation, so both are made
 * from that one list. A key holds a time in seconds, a value and, where given, an easing.
 */
import type { BoneKeys, Key, SkeletonData } from '../../../src/engine/assets/format';
import { roles } from '../palette';

const common = 'gameassets/common-5/common';
const sparks = Array.from({ length: 12 }, (_, index) => `spark_${index}`);
/**
 * The longest time of any piece; the light ends at 0.4 and the ring at 0.3.
 */
const SECONDS = 0.6;

/**
 * Gives both axes the same keys, so a bone keeps its proportions.
 */
const sized = (...keys: Key[]): BoneKeys => ({ scaleX: keys, scaleY: keys });

/** A light that grows and fades. */
const spread = (from: number, to: number, seconds: number): BoneKeys => ({
  ...sized([0, from, 'quartOut'], [seconds, to]),
  opacity: [
    [0, 240],
    [seconds * 0.4, 200, 'sineIn'],
    [seconds, 0],
  ],
});

/** Every third piece is a star, which flies less far and falls. */
function fly(index: number): BoneKeys {
  // Must match the test that chooses the picture in `bones`, or sparks would move like stars.
  const isStar = index % 3 === 0;
  // Pieces are 30 degrees apart, and the 0.3 turns the whole circle by 9 degrees.
  const turn = ((index + 0.3) / sparks.length) * 2 * Math.PI;
  // Stars reach 96, sparks 128 or 106 in turn by even and odd index.
  const reach = isStar ? 96 : 128 - (index % 2) * 22;
  // Ends are staggered from 0.6 down to 0.45, so the pieces don't all vanish at once.
  const end = SECONDS - (index % 4) * 0.05;
  // Height reaches its full value at half time and then drops, by 60 for a star and 10 for a
  // spark, while x goes on to the end.
  return {
    ...sized([0, 0.4, 'quadOut'], [end * 0.3, isStar ? 0.62 : 1.15, 'sineIn'], [end, 0]),
    x: [
      [0, 24 * Math.cos(turn), 'quartOut'],
      [end, reach * Math.cos(turn)],
    ],
    y: [
      [0, 24 * Math.sin(turn), 'quartOut'],
      [end * 0.5, reach * Math.sin(turn), 'sineIn'],
      [end, reach * Math.sin(turn) - (isStar ? 60 : 10)],
    ],
    angle: [
      [0, index * 40],
      [end, index * 40 + (isStar ? 140 : 50)],
    ],
  };
}

/** Plays behind a lock that springs open. */
export const unlockBurst: SkeletonData = {
  bones: [
    { name: 'light', color: '#FFE89A' },
    { name: 'ring', color: '#FFF3B8' },
    ...sparks.map((name, index) => ({
      name,
      picture: index % 3 === 0 ? 'star' : 'spark',
      color: [roles.honey.light, '#FFFFFF', roles.honey.base][index % 3],
    })),
  ],
  skins: {
    default: {
      light: { frame: `${common}#effect/burst` },
      ring: { frame: `${common}#effect/ring` },
      star: { frame: `${common}#effect/star` },
      spark: { frame: `${common}#effect/spark` },
    },
  },
  animations: {
    an: {
      duration: SECONDS,
      mix: 0,
      bones: {
        light: spread(0.6, 1.7, 0.4),
        ring: spread(0.4, 1.15, 0.3),
        ...Object.fromEntries(sparks.map((name, index) => [name, fly(index)])),
      },
    },
  },
};
