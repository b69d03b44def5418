import type { Ease } from '../base/ease';

/**
 * A flat list of numbers: all values of the first bone, then all values of the second, and so on.
 * Opacity and the three parts of the colour are between 0 and 1.
 */
export type Pose = Float64Array;

/**
 * Index of each value among the values of one bone. The colour takes three places: red, green and
 * blue.
 */
export const VALUE = { x: 0, y: 1, angle: 2, scaleX: 3, scaleY: 4, opacity: 5, color: 6 };
export const VALUE_COUNT = 9;

/** How one value changes during an animation. */
export interface Timeline {
  /** Index of the value in the pose. */
  readonly place: number;
  readonly times: readonly number[];
  readonly values: readonly number[];
  /** Easing from each key to the next; null keeps the value until the next key. */
  readonly eases: readonly (Ease | null)[];
}

/** Returns the index of the last keyframe whose time has come, or 0 if none has. */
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

/**
 * Changes `pose` to a mixture of `from` and `pose`. `poseShare` is the part that comes from `pose`,
 * from 0 to 1.
 */
export function mixIntoPose(from: Pose, pose: Pose, poseShare: number): void {
  for (let i = 0; i < pose.length; i++) {
    let way = (pose[i] as number) - (from[i] as number);
    // Angles take the shorter way, even if the previous animation turned the bone in full circles.
    if (i % VALUE_COUNT === VALUE.angle) way -= 360 * Math.round(way / 360);
    pose[i] = (pose[i] as number) - way * (1 - poseShare);
  }
}
