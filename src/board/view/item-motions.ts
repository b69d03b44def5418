import type { EaseName } from '../../engine';

/**
 * Position and shape of an item relative to its cell. At rest, `scale` is 1 and all other values
 * are 0.
 */
export interface Pose {
  scale: number;
  /**
   * Above 0, the item is flatter and wider; below 0, it is stretched. Its lower edge stays in
   * place.
   */
  squash: number;
  x: number;
  y: number;
  angle: number;
  /**
   * From 0 on the ground to 1 while the item is dragged: it is larger then, and further from its
   * shadow.
   */
  lift: number;
}

export const atRest: Readonly<Pose> = { scale: 1, squash: 0, x: 0, y: 0, angle: 0, lift: 0 };

export type MotionStep = readonly [seconds: number, goals: Partial<Pose>, easing?: EaseName];

/**
 * Animations of items. Each one starts from the item's current pose, so it can interrupt any other.
 */
export const itemMotions = {
  rest: [[0.1, atRest, 'sineOut']],
  /** A finger touches the item and may start to drag it. */
  press: [[0.06, { ...atRest, lift: 0.45 }, 'sineOut']],
  /** A finger starts to drag the item. */
  lift: [[0.1, { ...atRest, lift: 1 }, 'backOut']],
  /** The item was chosen, or tapped again. */
  bounce: [
    [0.06, { ...atRest, scale: 0.9 }, 'sineOut'],
    [0.16, { scale: 1 }, 'backOut'],
  ],
  /** The item throws out a product. */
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
  /** Played when two items have merged in a neighbouring cell. */
  shake: [
    [0.05, { ...atRest, squash: 0.07 }, 'sineOut'],
    [0.12, { squash: -0.03 }, 'sineInOut'],
    [0.1, { squash: 0 }, 'sineInOut'],
  ],
  /** The item was just made by a merge, or became visible. */
  appear: [
    [0, { ...atRest, scale: 0.3 }],
    [0.13, { scale: 1.22 }, 'quadOut'],
    [0.15, { scale: 1 }, 'sineInOut'],
  ],
  /** The item draws attention to itself. */
  hop: [
    [0.1, { ...atRest, y: 12, squash: -0.05 }, 'sineOut'],
    [0.1, { y: 0, squash: 0 }, 'sineIn'],
    [0.05, { squash: 0.08 }, 'sineOut'],
    [0.08, { squash: 0 }, 'sineInOut'],
  ],
  /** The item is the reason why the player can't do something now. */
  hopTwice: [
    [0.09, { ...atRest, y: 14, squash: -0.05 }, 'sineOut'],
    [0.09, { y: 0, squash: 0 }, 'sineIn'],
    [0.04, { squash: 0.08 }, 'sineOut'],
    [0.09, { y: 12, squash: -0.05 }, 'sineOut'],
    [0.09, { y: 0, squash: 0 }, 'sineIn'],
    [0.04, { squash: 0.08 }, 'sineOut'],
    [0.06, { squash: 0 }, 'sineInOut'],
  ],
  /** A juicer works, or a box is about to open. */
  rattle: [
    [0.06, { ...atRest, angle: 8, squash: 0.08 }, 'sineOut'],
    [0.07, { angle: -9 }, 'sineInOut'],
    [0.07, { angle: 10 }, 'sineInOut'],
    [0.07, { angle: -10, squash: 0.14 }, 'sineInOut'],
    [0.1, { angle: 0, squash: -0.12, scale: 1.18 }, 'sineOut'],
    [0.16, { squash: 0, scale: 1 }, 'backOut'],
  ],
  /** The player has tried something that isn't possible. */
  refuse: [
    [0.05, { ...atRest, x: 6 }, 'sineOut'],
    [0.07, { x: -5 }, 'sineInOut'],
    [0.07, { x: 3 }, 'sineInOut'],
    [0.06, { x: 0 }, 'sineInOut'],
  ],
} as const satisfies Readonly<Record<string, readonly MotionStep[]>>;

export type ItemMotion = keyof typeof itemMotions;
