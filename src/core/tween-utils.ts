import {
  type Label,
  type Node,
  type Point,
  rollNumber,
  type Tween,
  type TweenOptions,
  tween,
} from '../engine';

/** Two motions that many screens share. */
export class TweenUtils {
  /** A flight along a curve, in the space of the node's parent. The caller adds steps and starts it. */
  static bezierTo(
    node: Node,
    duration: number,
    start: Point,
    control: Point,
    end: Point,
    options?: TweenOptions<Node>,
  ): Tween<Node> {
    return tween(node).set({ x: start.x, y: start.y }).bezierTo(duration, control, end, options);
  }

  /** A new roll of the same label takes over; only the last one makes its call. */
  static labelRollAnimation(roll: { label: Label; endValue: number; call?: () => void }): void {
    const { label, endValue, call } = roll;
    rollNumber(label, endValue).call(() => call?.());
  }
}
