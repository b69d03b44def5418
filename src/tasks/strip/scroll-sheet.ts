import { clock, Node, type TouchEvent, Widget } from '../../engine';
import { PLButton } from '../../ui';

/** Seconds after the strip has come to rest: the finger was on its way before. */
const STAY = 0.1;

/**
 * Lies over the strip while that scrolls by itself: a quick thumb doesn't see it move, and taps on what
 * stood there before.
 */
export class ScrollSheet {
  private readonly node = new Node('scroll_sheet');
  private readonly button: PLButton;
  private scrolledAt = Number.NEGATIVE_INFINITY;

  constructor(parent: Node, onPress: (touch: TouchEvent) => () => void) {
    this.node.active = false;
    Object.assign(this.node.addComponent(Widget), { top: 0, right: 0, bottom: 0, left: 0 });
    this.button = this.node.addComponent(PLButton);
    // It stands for several orders.
    this.button.clickGap = 0;
    this.button.onPress(onPress);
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
