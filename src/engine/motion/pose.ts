import type { Ease } from '../base/ease';

/**
 * A pose is a flat list of numbers, the values of one bone after those of the other. Opacity and
 * the three parts of the colour are shares of 1.
 */
export type Pose = Float64Array;

/** Where the values of a bone stand; the colour takes three places. */
export const VALUE = { x: 0, y: 1, angle: 2, scaleX: 3, scaleY: 4, opacity: 5, color: 6 };
export const VALUE_COUNT = 9;

/** The way of one value through an animation. */
export interface Timeline {
  /** The value's place in the pose. */
  readonly place: number;
  readonly times: readonly number[];
  readonly values: readonly number[];
  /** The shape of the way from each key to the next; null holds the value. */
  readonly eases: readonly (Ease | null)[];
}

/** The last key that has come by then, or the first one. */
export function keyIndexAt(times: readonly number[], time: number): number {
  let index = times.length - 1;
  while (index > 0 && (times[index] as number) > time) index--;
  return index;
}

export function applyTimeline({ place, times, values, eases }: Timeline, time: number, pose: Pose) {
  const index = keyIndexAt(times, time);
  const from = times[index] as number;
  let value = values[index] as number;
  const ease = eases[index];
  if (ease && time > from && index + 1 < times.length) {
    const share = (time - from) / ((times[index + 1] as number) - from);
    value += ((values[index + 1] as number) - value) * ease(share);
  }
  pose[place] = value;
}

/** Leaves in `pose` what lies between `from` and it. */
export function mixPoses(from: Pose, pose: Pose, share: number): void {
  for (let i = 0; i < pose.length; i++) {
    let way = (pose[i] as number) - (from[i] as number);
    // Turns take the short way round, whatever circles the animation before had drawn.
    if (i % VALUE_COUNT === VALUE.angle) way -= 360 * Math.round(way / 360);
    pose[i] = (pose[i] as number) - way * (1 - share);
  }
}
