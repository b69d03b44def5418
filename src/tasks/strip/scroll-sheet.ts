import { clock, Node, type Point, Widget } from '../../engine';
import { PLButton } from '../../ui';

/** Seconds after the strip has come to rest: the finger was on its way before. */
const STAY = 0.1;

interface Target {
  tap(): void;
}

/**
 * Lies over the strip while that scrolls by itself: a quick thumb doesn't see it move, and taps on what
 * stood there before. Where nothing did, the strip itself answers.
 */
export class ScrollSheet {
  private readonly node = new Node('scroll_sheet');
  private readonly button: PLButton;
  private scrolledAt = Number.NEGATIVE_INFINITY;

  constructor(parent: Node, targetAt: (point: Point) => Target | undefined) {
    this.node.active = false;
    this.node.clip = (x, y) => targetAt(this.node.toWorld({ x, y })) !== undefined;
    Object.assign(this.node.addComponent(Widget), { top: 0, right: 0, bottom: 0, left: 0 });
    this.button = this.node.addComponent(PLButton);
    // It stands for several orders.
    this.button.clickGap = 0;
    this.button.onPress(({ point }) => {
      const target = targetAt(point);
      return target && (() => target.tap());
    });
    parent.addChild(this.node);
  }

  /** Returns whether it has come just now. */
  update(isScrolling: boolean): boolean {
    const { node } = this;
    const wasActive = node.active;
    if (isScrolling) this.scrolledAt = clock.time;
    node.active = this.button.pressed || clock.time - this.scrolledAt < STAY;
    return node.active && !wasActive;
  }
}
