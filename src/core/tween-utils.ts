import {
  type Label,
  type Node,
  type Point,
  rollNumber,
  type Tween,
  type TweenOptions,
  tween,
} from '../engine';

export class TweenUtils {
  /**
   * Moves a node along a curve, in its parent's coordinates. The caller can add steps, and must
   * start the tween.
   */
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

  /**
   * Counts the label's number up or down to `endValue`. A new call for the same label replaces the
   * running one, and then only the new one calls `call`.
   */
  static labelRollAnimation(roll: { label: Label; endValue: number; call?: () => void }): void {
    const { label, endValue, call } = roll;
    rollNumber(label, endValue).call(() => call?.());
  }
}
