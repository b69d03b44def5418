import { ViewAnimation } from '../core/framework-enum';
import { type EaseName, type Node, stage, type Tween, tween, Widget } from '../engine';

/**
 * Moves a view in when it opens, and out when it closes. `done` is called when the motion has
 * ended.
 */
export interface ViewAnimator {
  init(node: Node): void;
  show(done: () => void): void;
  hide(done: () => void): void;
  /** Ends the current motion at once, and calls its `done`. */
  finish(): void;
}

/**
 * How a view looks while it is hidden, and how it moves from there to its place and away again. `x`
 * and `y` are distances from its place, as shares of the screen's size.
 */
interface Motion {
  readonly x?: number;
  readonly y?: number;
  readonly scale?: number;
  readonly opacity?: number;
  readonly come: Way;
  readonly go: Way;
  /** Whether the view leaves on the side opposite to the one where it came in. */
  readonly passes?: true;
}

interface Way {
  readonly seconds: number;
  readonly easing: EaseName;
  readonly delay?: number;
}

const slideIn: Way = { seconds: 0.3, easing: 'cubicOut' };
const slideOut: Way = { seconds: 0.2, easing: 'cubicIn' };
const fadeIn: Way = { seconds: 0.12, easing: 'sineOut' };
const fadeOut: Way = { seconds: 0.12, easing: 'sineIn' };

const motions: Readonly<Record<keyof typeof ViewAnimation, Motion | null>> = {
  None: null,
  Default: { opacity: 0, come: fadeIn, go: fadeOut },
  /** Starts a little later, so that the previous content can disappear first. */
  DelayDefault: { opacity: 0, come: { ...fadeIn, delay: 0.1 }, go: fadeOut },
  Scale: {
    scale: 0.8,
    opacity: 0,
    come: { seconds: 0.2, easing: 'backOut' },
    go: { seconds: 0.14, easing: 'sineIn' },
  },
  MinScale: {
    scale: 0.1,
    opacity: 0,
    come: { seconds: 0.28, easing: 'backOut' },
    go: { seconds: 0.18, easing: 'sineIn' },
  },
  DownUpSlide: { y: -1, come: slideIn, go: slideOut },
  LeftSlide: { x: 1, come: slideIn, go: slideOut },
  ReleaseLeftSlide: { x: 1, come: slideIn, go: slideOut, passes: true },
};

export function viewAnimatorFor(animation: ViewAnimation): ViewAnimator | null {
  const motion = motions[ViewAnimation[animation] as keyof typeof ViewAnimation];
  return motion && new MotionAnimator(motion);
}

interface Pose {
  x: number;
  y: number;
  scaleX: number;
  scaleY: number;
  opacity: number;
}

/**
 * Plays the opening and closing motions of one view. If the view has to turn back halfway, it
 * starts from its current position.
 */
class MotionAnimator implements ViewAnimator {
  private node!: Node;
  /** Position, scale and opacity that the node has at rest. Null if no motion is running. */
  private home: Pose | null = null;
  private way: Tween<Node> | null = null;
  private end: () => void = () => {};

  constructor(private readonly motion: Motion) {}

  init(node: Node): void {
    this.node = node;
  }

  show(done: () => void): void {
    const turnedBack = this.home !== null;
    const home = this.rememberRestPose();
    if (!turnedBack) Object.assign(this.node, this.awayPose(home, 1));
    this.animateTo(home, this.motion.come, done).tolerateSlowStart();
  }

  hide(done: () => void): void {
    const home = this.rememberRestPose();
    this.animateTo(this.awayPose(home, this.motion.passes ? -1 : 1), this.motion.go, done);
  }

  finish(): void {
    const { way } = this;
    this.end();
    way?.stop();
  }

  private rememberRestPose(): Pose {
    const { x, y, scaleX, scaleY, opacity } = this.node;
    this.home ??= { x, y, scaleX, scaleY, opacity };
    return this.home;
  }

  private awayPose({ x, y, scaleX, scaleY, opacity }: Pose, side: number): Pose {
    const { motion } = this;
    const scale = motion.scale ?? 1;
    return {
      x: x + (motion.x ?? 0) * side * stage.size.width,
      y: y + (motion.y ?? 0) * side * stage.size.height,
      scaleX: scaleX * scale,
      scaleY: scaleY * scale,
      opacity: motion.opacity ?? opacity,
    };
  }

  private animateTo(
    goal: Pose,
    { seconds, easing, delay = 0 }: Way,
    done: () => void,
  ): Tween<Node> {
    this.way?.stop();
    const { width, height } = stage.size;
    const end = () => {
      if (this.way !== way) return;
      this.way = null;
      if (this.home) Object.assign(this.node, this.home);
      const isTurned = stage.size.width !== width || stage.size.height !== height;
      if (isTurned) this.node.getComponent(Widget)?.align();
      this.home = null;
      done();
    };
    const way = tween(this.node).delay(delay).to(seconds, goal, { easing }).call(end).start();
    this.way = way;
    this.end = end;
    // Other code may stop the motions of this node. Then the view still has to reach its final
    // state.
    void way.done.then(end);
    return way;
  }
}
