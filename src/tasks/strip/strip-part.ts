import type { BoardType } from '../../board/model/game-board-define';
import { type Point, type Rect, type Tween, tween, tweens } from '../../engine';
import { ChildView } from '../../ui';

/** Seconds. */
const POP_IN = 0.26;
const FOLD = 0.14;
export const SLIDE = 0.35;

export interface PartHost {
  readonly boardType: BoardType;
  /** How far to the right its scrolling is still going to take all parts. */
  readonly remainingScroll: number;
}

/** Whatever has a place in the strip. Its node is anchored in its middle; its size is its room. */
export abstract class StripPart extends ChildView {
  /** Set before the node is bound. */
  strip!: PartHost;

  /** Where it is going; null until it has a place. */
  protected goal: { readonly x: number; readonly y: number } | null = null;
  private slide: Tween | null = null;
  /** Without a place already, but still seen. */
  private fold: Tween | null = null;

  get boardType(): BoardType {
    return this.strip.boardType;
  }

  /** On the screen. */
  getViewRect(): Rect {
    return this.node.worldBounds;
  }

  // ---- for the strip ----

  /** One that had no place pops in where it belongs. Returns whether the place is a new one. */
  moveTo(x: number, y: number, animated: boolean): boolean {
    const { node, goal } = this;
    // One that is called back while it folds turns round.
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
    if (animated && !goal) {
      tween(node.setScale(folded || 0.2))
        .to(POP_IN, { scale: 1 }, { easing: 'backOut' })
        .start();
    }
    return isNew;
  }

  get isPlaced(): boolean {
    return this.goal !== null;
  }

  leavePlace(): void {
    this.endFold();
    this.slide?.stop();
    this.goal = null;
    this.node.active = false;
  }

  /** Another one stands for it from now on, at `pile`, and what flies to it goes there. */
  foldInto({ x, y }: Point, animated: boolean): void {
    const { node } = this;
    if (animated && this.fold?.running) return;
    if (!animated || !this.goal || !node.active) {
      this.leavePlace();
      node.setPosition(x, y);
      return;
    }
    this.goal = null;
    this.shrinkInto({ x, y });
  }

  /** After the strip has scrolled at once: it is seen to go from there on the screen to where it stands now. */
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
    node.blockTouches();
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
    node.unblockTouches();
    node.setScale(1).active = false;
  }

  /** What is far from the window is not drawn. A sliding part counts wherever it passes. */
  hideIfFarFrom(left: number, right: number): void {
    const { node, goal } = this;
    node.active =
      goal !== null &&
      Math.max(node.x, goal.x) + node.width > left &&
      Math.min(node.x, goal.x) - node.width < right;
  }
}
