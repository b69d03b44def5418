import type { EaseName } from '../../engine';

/** How an item stands on its cell; at rest all are 0 but the scale. */
export interface Pose {
  scale: number;
  /** Flatter and wider above 0, stretched below; the foot stays on the ground. */
  squash: number;
  x: number;
  y: number;
  angle: number;
  /** 1 while it is dragged: larger, and far above its shadow. */
  lift: number;
}

export const atRest: Readonly<Pose> = { scale: 1, squash: 0, x: 0, y: 0, angle: 0, lift: 0 };

export type MotionStep = readonly [seconds: number, goals: Partial<Pose>, easing?: EaseName];

/**
 * What items do. Each motion takes over from the pose that the last one left, so that any of them
 * can be cut short by the next.
 */
export const itemMotions = {
  rest: [[0.1, atRest, 'sineOut']],
  /** A finger is on it and may take it along. */
  press: [[0.06, { ...atRest, lift: 0.45 }, 'sineOut']],
  /** It comes along with the finger. */
  lift: [[0.1, { ...atRest, lift: 1 }, 'backOut']],
  /** Chosen, or tapped again. */
  bounce: [
    [0.06, { ...atRest, scale: 0.9 }, 'sineOut'],
    [0.16, { scale: 1 }, 'backOut'],
  ],
  /** Throws something out. */
  produce: [
    [0.08, { ...atRest, squash: 0.16 }, 'sineOut'],
    [0.09, { squash: -0.1 }, 'sineOut'],
    [0.1, { squash: 0 }, 'sineInOut'],
  ],
  land: [
    [0.08, { ...atRest, squash: 0.15 }, 'sineOut'],
    [0.1, { squash: -0.07 }, 'sineInOut'],
    [0.1, { squash: 0 }, 'sineInOut'],
  ],
  /** Something heavy came down beside it. */
  shake: [
    [0.05, { ...atRest, squash: 0.07 }, 'sineOut'],
    [0.12, { squash: -0.03 }, 'sineInOut'],
    [0.1, { squash: 0 }, 'sineInOut'],
  ],
  /** Just made of two others. */
  appear: [
    [0, { ...atRest, scale: 0.3 }],
    [0.13, { scale: 1.22 }, 'quadOut'],
    [0.15, { scale: 1 }, 'sineInOut'],
  ],
  /** It asks for attention. */
  hop: [
    [0.1, { ...atRest, y: 12, squash: -0.05 }, 'sineOut'],
    [0.1, { y: 0, squash: 0 }, 'sineIn'],
    [0.05, { squash: 0.08 }, 'sineOut'],
    [0.08, { squash: 0 }, 'sineInOut'],
  ],
  /** A juicer at work, or a box about to open. */
  rattle: [
    [0.06, { ...atRest, angle: 8, squash: 0.08 }, 'sineOut'],
    [0.07, { angle: -9 }, 'sineInOut'],
    [0.07, { angle: 10 }, 'sineInOut'],
    [0.07, { angle: -10, squash: 0.14 }, 'sineInOut'],
    [0.1, { angle: 0, squash: -0.12, scale: 1.18 }, 'sineOut'],
    [0.16, { squash: 0, scale: 1 }, 'backOut'],
  ],
  /** It can't be done. */
  refuse: [
    [0.05, { ...atRest, x: 6 }, 'sineOut'],
    [0.07, { x: -5 }, 'sineInOut'],
    [0.07, { x: 3 }, 'sineInOut'],
    [0.06, { x: 0 }, 'sineInOut'],
  ],
} as const satisfies Readonly<Record<string, readonly MotionStep[]>>;

export type ItemMotion = keyof typeof itemMotions;
