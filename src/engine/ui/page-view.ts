import { callSafely } from '../base/errors';
import type { Point } from '../base/geometry';
import { Component } from '../scene/component';
import type { Node } from '../scene/node';
import { registered } from '../scene/registry';
import { framePace } from '../time/frame-pace';
import { DragWatch } from './drag-watch';
import { ScrollAxis } from './scroll-axis';

declare module '../scene/node' {
  interface NodeEvents {
    /** Another page has come to the middle of the page view on this node. */
    'page-changed': [index: number];
  }
}

/**
 * Pages side by side, each as wide as the node, so that one is visible. The children of `content`
 * are the pages. With `setPageRenderEvent`, a few of them (four are enough) can show any number of
 * pages. To turn the pages automatically, call `scrollToPage`, but not between `capture-start` and
 * `capture-end` or `capture-cancel`, while a finger is on them.
 */
@registered('PageView')
export class PageView extends Component {
  /** Whether the first page follows after the last. */
  loop = false;
  /**
   * Minimum distance of a drag that turns the page. Until it is set, a slow drag has to bring half
   * of the next page into view.
   */
  turningDistance = Number.POSITIVE_INFINITY;

  private readonly axis = new ScrollAxis();
  private watch: DragWatch | null = null;
  private holder: Node | null = null;
  private fill: ((page: Node, index: number) => void) | null = null;
  private wanted = 0;
  private current = 0;
  /** How far the finger has dragged the pages, in design units. Positive towards later pages. */
  private dragged = 0;
  /** Index of the page that each node shows. */
  private readonly filled = new Map<Node, number>();

  /** The parent of the pages. If it isn't set, the node "view/content" or "content" is used. */
  get content(): Node | null {
    this.holder ??= this.node.find('view/content') ?? this.node.find('content');
    return this.holder;
  }
  set content(node: Node | null) {
    this.holder = node;
  }

  /**
   * Sets the function that fills a node with a page. It is called when a node must show another
   * page, and for all nodes after `numPages` was set.
   */
  setPageRenderEvent(fill: (page: Node, index: number) => void): void {
    this.fill = fill;
  }

  get numPages(): number {
    return this.fill ? this.wanted : this.pages.length;
  }
  set numPages(count: number) {
    this.wanted = count;
    this.refill();
  }

  get pageIndex(): number {
    return this.current;
  }

  /**
   * Scrolls to a page. In a loop, it takes the shorter way, or the way forward if both are equally
   * long.
   */
  scrollToPage(index: number, seconds = 0.3): void {
    const { axis, numPages: count, width } = this;
    if (count === 0) return;
    this.updateScrollRange();
    const present = Math.round(axis.goal / width);
    const slot = axis.endless ? index + count * Math.round((present - index) / count) : index;
    axis.moveTo(axis.clamp(slot * width), seconds);
    this.placePagesAndNotify();
  }

  refill(): void {
    this.filled.clear();
    this.updateScrollRange();
    const { axis } = this;
    if (axis.isAtRest) axis.offset = axis.clamp(axis.offset);
    this.current = -1;
    this.placePagesAndNotify();
  }

  override onLoad(): void {
    this.watch = new DragWatch(this.node, this);
  }

  override onEnable(): void {
    this.watch?.enable();
    this.content?.on('children-changed', this.refill, this);
    this.refill();
  }

  override onDisable(): void {
    this.watch?.disable();
    this.content?.offOwner(this);
    this.axis.moveTo(this.axis.goal);
    this.placePagesAndNotify();
  }

  override onResize(): void {
    if (!this.isRunning) return;
    const { axis } = this;
    const slot = Math.round(axis.goal / axis.span);
    this.updateScrollRange();
    axis.moveTo(axis.clamp(slot * this.width));
    this.placePagesAndNotify();
  }

  override update(delta: number): void {
    if (this.axis.isAtRest) return;
    framePace.ensureFullRate();
    this.axis.step(delta);
    this.placePagesAndNotify();
  }

  // ---- dragging ----

  get isMovingFast(): boolean {
    return !this.axis.isHeld && Math.abs(this.axis.goal - this.axis.offset) > CATCH_DISTANCE;
  }

  acceptsDrag(movedX: number, movedY: number): boolean {
    return Math.abs(movedX) > Math.abs(movedY) && this.numPages > 1;
  }

  grab(): void {
    this.updateScrollRange();
    this.dragged = 0;
    this.axis.hold();
  }

  drag(delta: Readonly<Point>, secondsTaken: number): void {
    this.dragged -= delta.x;
    this.axis.drag(-delta.x, secondsTaken);
    this.placePagesAndNotify();
  }

  /**
   * Called when the finger lets go. A flick or a long drag turns the page. Otherwise, the nearest
   * page moves to the middle.
   */
  drop(restedSeconds: number): void {
    const { axis, width } = this;
    axis.release(restedSeconds);
    const place = axis.offset / width;
    const { turningDirection } = this;
    let slot = Math.round(place);
    if (turningDirection > 0) slot = Math.floor(place) + 1;
    else if (turningDirection < 0) slot = Math.ceil(place) - 1;
    axis.moveTo(axis.clamp(slot * width), 0.3);
  }

  /**
   * Positive if the finger turned to the next page, and negative if it turned to the previous one.
   * 0 if it did neither.
   */
  private get turningDirection(): number {
    const { axis, dragged, turningDistance } = this;
    if (Math.abs(axis.speed) > FLICK_SPEED) return axis.speed;
    return Math.abs(dragged) > turningDistance ? dragged : 0;
  }

  // ---- positions of the pages ----

  private get pages(): readonly Node[] {
    return this.content?.children ?? [];
  }

  private get width(): number {
    return Math.max(this.node.width, 1);
  }

  private updateScrollRange(): void {
    const { axis, width, numPages } = this;
    axis.span = width;
    axis.max = Math.max(numPages - 1, 0) * width;
    axis.endless = this.loop && numPages > 1;
  }

  /**
   * Places the nodes that show the pages. There may be fewer nodes than pages: with n nodes, each
   * node can show every n-th page, and it shows the one that is nearest to the middle of the view.
   */
  private placePagesAndNotify(): void {
    const { axis, width, numPages: count } = this;
    const { pages } = this;
    const middle = axis.offset / width;
    for (let i = 0; i < pages.length; i++) {
      const page = pages[i] as Node;
      let slot = i + pages.length * Math.round((middle - i) / pages.length);
      if (!axis.endless) {
        if (slot < 0) slot += pages.length;
        if (slot >= count) slot -= pages.length;
      }
      const isUsed = axis.endless || slot >= 0;
      if (this.fill) page.active = isUsed;
      if (!isUsed) continue;
      page.x = slot * width - axis.offset + (page.anchorX - 0.5) * page.width;
      this.fillPage(page, modulo(slot, count));
    }
    const index = count === 0 ? 0 : modulo(Math.round(middle), count);
    if (index === this.current) return;
    this.current = index;
    this.node.emit('page-changed', index);
  }

  private fillPage(page: Node, index: number): void {
    const { fill } = this;
    if (!fill || this.filled.get(page) === index) return;
    this.filled.set(page, index);
    callSafely(`Page ${index} of "${this.node.name}"`, () => fill(page, index));
  }
}

const modulo = (value: number, count: number): number => ((value % count) + count) % count;

/** Minimum speed of a flick that turns the page, in design units a second. */
const FLICK_SPEED = 250;

/**
 * Distance in design units. While a page still has further to move than this, a touch catches the
 * page instead of tapping on it.
 */
const CATCH_DISTANCE = 30;
