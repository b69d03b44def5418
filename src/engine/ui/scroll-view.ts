import type { Point } from '../base/geometry';
import { Component } from '../scene/component';
import type { Node } from '../scene/node';
import { registered } from '../scene/registry';
import { stage } from '../stage';
import { framePace } from '../time/frame-pace';
import type { TouchEvent } from '../touch/touch-event';
import { DragWatch } from './drag-watch';
import { ScrollAxis } from './scroll-axis';

declare module '../scene/node' {
  interface NodeEvents {
    /** The scroll view on this node has begun to move. */
    'scroll-began': [];
    /** The scroll view's content has moved, by a finger, by itself or by code. */
    scrolling: [];
    /** The scroll view has come to rest. */
    'scroll-ended': [];
    /** The content was pulled or has run beyond an end, and now springs back. */
    'scroll-bounced': [side: Side];
  }
}

export type Side = 'top' | 'bottom' | 'left' | 'right';

/**
 * Moves its content behind a window. The window is the content's parent, which has the mask, or
 * this node. Offsets are measured from the content's upper left corner, to the right and down. Code
 * may also move the content node itself; the scroll view continues from there.
 */
@registered('ScrollView')
export class ScrollView extends Component {
  horizontal = false;
  vertical = true;
  /**
   * Whether the window reaches the screen's lower edge. The content can then be scrolled further
   * up, so that the phone's system bar doesn't cover its end.
   */
  underBar = false;

  private readonly x = new ScrollAxis();
  private readonly y = new ScrollAxis();
  private watch: DragWatch | null = null;
  private moved: Node | null = null;
  /** Nodes whose sizes decide how far the content can move. */
  private sized: readonly Node[] = [];
  /**
   * Whether the content still has to be placed for the first time. It begins at its upper left
   * corner.
   */
  private fresh = true;
  private running = false;
  private bouncing = false;
  /**
   * Where this component last placed the content. If the content is somewhere else, other code has
   * moved it.
   */
  private readonly placed: Point = { x: 0, y: 0 };

  /** The node that moves. If it isn't set, the node "view/content" or "content" is used. */
  get content(): Node | null {
    this.moved ??= this.node.find('view/content') ?? this.node.find('content');
    return this.moved;
  }
  set content(node: Node | null) {
    if (node === this.moved) return;
    this.stopWatchingContent();
    this.moved = node;
    this.fresh = true;
    if (this.isRunning) this.watchContentSize();
  }

  get offset(): Point {
    this.adoptContentPosition();
    return { x: this.x.offset, y: this.y.offset };
  }

  /** The offset to which `scrollTo` is still moving, or else the current one. */
  get goal(): Point {
    this.adoptContentPosition();
    return { x: this.x.goal, y: this.y.goal };
  }

  get maxOffset(): Point {
    this.updateScrollRange();
    return { x: this.x.max, y: this.y.max };
  }

  /** The node whose rectangle limits the visible part of the content. */
  get window(): Node {
    return this.content?.parent ?? this.node;
  }

  /**
   * Moves to an offset in this time, or at once if `seconds` is 0. An omitted coordinate stays the
   * same.
   */
  scrollTo({ x, y }: Partial<Point>, seconds = 0): void {
    this.updateScrollRange();
    this.adoptContentPosition();
    if (this.horizontal && x !== undefined) this.x.moveTo(this.x.clamp(x), seconds);
    if (this.vertical && y !== undefined) this.y.moveTo(this.y.clamp(y), seconds);
    if (seconds > 0) this.emitScrollBegan();
    else this.placeContentAndNotify();
  }

  scrollToTop(seconds = 0): void {
    this.scrollTo({ y: 0 }, seconds);
  }
  scrollToBottom(seconds = 0): void {
    this.scrollTo({ y: Number.POSITIVE_INFINITY }, seconds);
  }
  scrollToLeft(seconds = 0): void {
    this.scrollTo({ x: 0 }, seconds);
  }

  /**
   * Scrolls until a node of the content is in the middle of the window, or as close to it as the
   * ends of the content allow.
   */
  scrollToNode(node: Node, seconds = 0): void {
    const seen = this.window.localBounds;
    const { x, y, width, height } = node.localBounds;
    const middle = this.window.toLocal(node.toWorld({ x: x + width / 2, y: y + height / 2 }));
    this.scrollTo(
      {
        x: this.offset.x + middle.x - (seen.x + seen.width / 2),
        y: this.offset.y - middle.y + (seen.y + seen.height / 2),
      },
      seconds,
    );
  }

  /** Stops scrolling at once. Content that was pulled beyond its edge jumps back into place. */
  stop(): void {
    for (const axis of [this.x, this.y]) {
      axis.stop();
      axis.offset = axis.clamp(axis.offset);
    }
    this.placeContentAndNotify();
  }

  override onLoad(): void {
    this.watch = new DragWatch(this.node, this);
  }

  override onEnable(): void {
    this.watch?.enable();
    this.node.on('wheel', this.scrollByWheel, this);
    this.watchContentSize();
  }

  override onDisable(): void {
    this.watch?.disable();
    this.node.offOwner(this);
    this.stopWatchingContent();
    this.stop();
  }

  override onResize(): void {
    if (this.isRunning) this.keepWithinEnds();
  }

  override update(delta: number): void {
    this.adoptContentPosition();
    if (this.x.isAtRest && this.y.isAtRest) {
      if (this.running) this.placeContentAndNotify();
      return;
    }
    framePace.ensureFullRate();
    this.x.step(delta);
    this.y.step(delta);
    this.placeContentAndNotify();
  }

  // ---- dragging ----

  get isMovingFast(): boolean {
    return this.x.isMovingFast || this.y.isMovingFast;
  }

  acceptsDrag(movedX: number, movedY: number): boolean {
    this.updateScrollRange();
    const along = this.horizontal && this.x.max > 0;
    const down = this.vertical && this.y.max > 0;
    return Math.abs(movedX) > Math.abs(movedY) ? along : down;
  }

  grab(): void {
    this.adoptContentPosition();
    if (this.horizontal) this.x.hold();
    if (this.vertical) this.y.hold();
    this.emitScrollBegan();
  }

  drag(delta: Readonly<Point>, secondsTaken: number): void {
    if (this.horizontal) this.x.drag(-delta.x, secondsTaken);
    if (this.vertical) this.y.drag(delta.y, secondsTaken);
    this.placeContentAndNotify();
  }

  drop(restedSeconds: number): void {
    this.x.release(restedSeconds);
    this.y.release(restedSeconds);
  }

  private scrollByWheel(event: TouchEvent): void {
    this.updateScrollRange();
    // A mouse has only one wheel, so this also moves a list that only goes sideways.
    const sideways = event.delta.x || (this.vertical ? 0 : -event.delta.y);
    const x = this.x.clamp(this.x.goal - sideways);
    const y = this.y.clamp(this.y.goal + event.delta.y);
    const moves = (this.horizontal && x !== this.x.goal) || (this.vertical && y !== this.y.goal);
    if (moves) this.scrollTo({ x, y }, 0.12);
    else event.passOn();
  }

  // ---- position of the content ----

  private watchContentSize(): void {
    const { content, window } = this;
    this.stopWatchingContent();
    // The scroll view's own node reports its size by `onResize`.
    this.sized = content ? (window === this.node ? [content] : [content, window]) : [];
    for (const node of this.sized) node.on('size-changed', this.keepWithinEnds, this);
    if (this.fresh && content) {
      this.x.moveTo(0);
      this.y.moveTo(0);
      this.placed.x = content.x;
      this.placed.y = content.y;
      this.fresh = false;
    }
    this.keepWithinEnds();
  }

  private stopWatchingContent(): void {
    for (const node of this.sized) node.off('size-changed', this.keepWithinEnds, this);
    this.sized = [];
  }

  /**
   * Called when a size has changed. The content stays scrolled to the same place, but not beyond
   * its end.
   */
  private keepWithinEnds(): void {
    this.updateScrollRange();
    this.adoptContentPosition();
    for (const axis of [this.x, this.y]) {
      if (axis.isAtRest) axis.offset = axis.clamp(axis.offset);
    }
    this.placeContentAndNotify();
  }

  private updateScrollRange(): void {
    const content = this.moved;
    if (!content) return;
    const { width, height } = this.window;
    this.x.span = Math.max(width, 1);
    this.y.span = Math.max(height, 1);
    this.x.max = Math.max(content.width * content.scaleX - width, 0);
    const covered = this.underBar ? stage.safeArea.bottom : 0;
    this.y.max = Math.max(content.height * content.scaleY + covered - height, 0);
  }

  /** If other code has moved the content, takes over the new position. */
  private adoptContentPosition(): void {
    const { moved: content, placed } = this;
    if (!content || (content.x === placed.x && content.y === placed.y)) return;
    if (this.horizontal) this.x.offset += placed.x - content.x;
    if (this.vertical) this.y.offset += content.y - placed.y;
    placed.x = content.x;
    placed.y = content.y;
    this.node.emit('scrolling');
  }

  private placeContentAndNotify(): void {
    const { moved: content, placed, window } = this;
    if (!content) return;
    const width = content.width * content.scaleX;
    const height = content.height * content.scaleY;
    const left = -window.anchorX * window.width - this.x.offset;
    const top = (1 - window.anchorY) * window.height + this.y.offset;
    const x = this.horizontal ? left + content.anchorX * width : content.x;
    const y = this.vertical ? top - (1 - content.anchorY) * height : content.y;
    const changed = x !== placed.x || y !== placed.y;
    placed.x = x;
    placed.y = y;
    content.setPosition(x, y);
    // Content under a mask has a draw call of its own anyway, so moving it as a group costs
    // nothing.
    if (window.clip && (this.x.offset !== 0 || this.y.offset !== 0)) content.enableRenderGroup();
    if (changed) this.node.emit('scrolling');
    this.emitIfBounceBegins();
    if (this.x.isAtRest && this.y.isAtRest && (changed || this.running)) {
      this.running = false;
      this.node.emit('scroll-ended');
    }
  }

  private emitScrollBegan(): void {
    if (this.running) return;
    this.running = true;
    this.node.emit('scroll-began');
  }

  private emitIfBounceBegins(): void {
    const { x, y } = this;
    const side =
      x.isHeld || y.isHeld
        ? null
        : (sideOf(y.overshoot, 'top', 'bottom') ?? sideOf(x.overshoot, 'left', 'right'));
    const begins = side !== null && !this.bouncing;
    this.bouncing = side !== null;
    if (begins) this.node.emit('scroll-bounced', side);
  }
}

const sideOf = (beyond: number, before: Side, after: Side): Side | null =>
  beyond === 0 ? null : beyond < 0 ? before : after;
