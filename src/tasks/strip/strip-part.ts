import type { BoardType } from '../../board/model/game-board-define';
import { type Point, type Rect, type Tween, tween, tweens } from '../../engine';
import { ChildView } from '../../ui';

/** Seconds in which a part appears, disappears, or moves to another place. */
const POP_IN = 0.26;
const FOLD = 0.14;
export const SLIDE = 0.35;

export interface PartHost {
  readonly boardType: BoardType;
  /** How far the scrolling strip will still move its parts to the right. */
  readonly distanceToScrollGoal: number;
}

/**
 * Anything that has a place in the strip. The anchor of its node is in the middle, and the node's
 * size is the room that the part takes.
 */
export abstract class StripPart extends ChildView {
  /** Must be set before `bindNode` is called. */
  strip!: PartHost;

  /** The position that the part moves to; null while it has no place in the strip. */
  protected goal: { readonly x: number; readonly y: number } | null = null;
  /**
   * Seconds that a new part waits before it appears, because others appear first. 0 after it has
   * appeared.
   */
  popInDelay = 0;
  private popIn: Tween | null = null;
  private slide: Tween | null = null;
  /** Animation that shrinks the part after it has lost its place in the strip. */
  private fold: Tween | null = null;

  get boardType(): BoardType {
    return this.strip.boardType;
  }

  /** Returns the bounds of this part on the screen. */
  getViewRect(): Rect {
    return this.node.worldBounds;
  }

  // ---- called by the strip ----

  /**
   * Gives the part a place in the strip. The part moves there, or appears there if it had no place.
   * Returns whether the place is a new one.
   */
  moveTo(x: number, y: number, animated: boolean): boolean {
    const { node, goal } = this;
    // If the part was just shrinking to disappear, it grows again from its current size.
    const folded = animated && this.fold ? node.scale : 0;
    this.endFold();
    const isNew = goal?.x !== x || goal.y !== y;
    if (animated && !isNew) return false;
    this.goal = { x, y };
    this.slide?.stop();
    if (animated && (goal || folded)) {
      const seconds = goal ? SLIDE : POP_IN;
      this.slide = tween(node).to(seconds, { x, y }, { easing: 'sineInOut' }).start();
    } else {
      node.setPosition(x, y);
    }
    if (animated && !goal) this.startPopIn(folded || 0.2);
    return isNew;
  }

  private startPopIn(scale: number): void {
    const { node, popInDelay } = this;
    this.popIn = tween(node.setScale(popInDelay > 0 ? 0 : scale))
      .delay(popInDelay)
      .call(() => {
        this.popInDelay = 0;
        node.scale = scale;
      })
      .to(POP_IN, { scale: 1 }, { easing: 'backOut' })
      .start();
  }

  protected stopPopIn(): void {
    this.popIn?.stop();
  }

  get isPlaced(): boolean {
    return this.goal !== null;
  }

  hideAtOnce(): void {
    this.endFold();
    this.slide?.stop();
    this.stopPopIn();
    this.popInDelay = 0;
    this.goal = null;
    this.node.setScale(1).active = false;
  }

  /**
   * Gives up the part's place in the strip and lets the part shrink into this point, such as the
   * pile of events. Whatever flies to the part from now on arrives there.
   */
  foldInto({ x, y }: Point, animated: boolean): void {
    const { node } = this;
    if (animated && this.fold?.isRunning) return;
    if (!animated || !this.goal || !node.active) {
      this.hideAtOnce();
      node.setPosition(x, y);
      return;
    }
    this.goal = null;
    this.shrinkInto({ x, y });
  }

  /**
   * Called when the strip has jumped to another scroll position. Moves the part smoothly from
   * `place`, its former position on the screen, to its new one.
   */
  slideFromScreenPosition(place: Point): void {
    const { node, goal } = this;
    const { x, y } = goal ?? node;
    node.worldPosition = place;
    if (!goal) {
      node.active = true;
      this.shrinkInto({ x, y });
    } else if (Math.hypot(node.x - x, node.y - y) > 1) {
      this.slide = tween(node).to(SLIDE, { x, y }, { easing: 'sineInOut' }).start();
    } else node.setPosition(x, y);
  }

  private shrinkInto({ x, y }: Point): void {
    const { node } = this;
    tweens.stopAllOf(node);
    node.addTouchBlock();
    this.fold = tween(node)
      .to(FOLD, { x, y, scale: 0.2 }, { easing: 'sineIn' })
      .call(() => this.endFold())
      .start();
  }

  private endFold(): void {
    const { fold, node } = this;
    if (!fold) return;
    this.fold = null;
    fold.stop();
    node.removeOneTouchBlock();
    node.setScale(1).active = false;
  }

  /**
   * Shows the part if it is near the window. Otherwise, hides it, so that it isn't drawn. A moving
   * part stays visible on its whole way.
   */
  showIfNear(left: number, right: number): void {
    const { node, goal } = this;
    node.active =
      goal !== null &&
      Math.max(node.x, goal.x) + node.width > left &&
      Math.min(node.x, goal.x) - node.width < right;
  }
}
