import { distance, fade, Node, type Point, type Rect, stage, tween, tweens } from '../../engine';
import { ChildView } from '../../ui';

/** Space that the hand needs next to and below its fingertip. */
const HAND = 130;
/**
 * Offset of the hand from its target, and its scale: while it hovers over the screen, and while it
 * touches the screen.
 */
const UP = { x: 14, y: -16, scale: 1.08 };
const DOWN = { x: 0, y: 0, scale: 0.92 };
/** Seconds in which the hand moves to the next target. The holes take the same time. */
const GLIDE = 0.28;

/** The hand that shows a tap or a drag, and the arrow that points at a hole. */
export class Pointer extends ChildView {
  private readonly parts = this.needs({ hand: Node, hand_icon: Node, ripple: Node, arrow: Node });
  /**
   * Where the hand lies, seen from its fingertip: `x` is 1 for right and -1 for left, `y` is 1 for
   * below and -1 for above.
   */
  private side: Point = { x: 1, y: 1 };

  showTap(at: Point): void {
    const { hand_icon: icon } = this.parts;
    this.placeHand(at, at);
    tween(icon)
      .to(0.25, { ...UP, opacity: 255 })
      .to(0.16, DOWN, { easing: 'sineIn' })
      .call(() => this.playRipple())
      .delay(0.08)
      .to(0.36, UP, { easing: 'backOut' })
      .repeatForever()
      .start();
  }

  showDrag(from: Point, to: Point): void {
    const { hand, hand_icon: icon } = this.parts;
    this.placeHand(from, to);
    const seconds = 0.4 + distance(from, to) / 1100;
    tween(icon)
      .call(() => {
        if (icon.opacity === 0) hand.setPosition(from.x, from.y);
      })
      .to(0.18, { ...UP, opacity: 255 })
      .to(0.16, DOWN, { easing: 'sineIn' })
      .call(() => this.playRipple())
      .delay(0.12)
      .sequence(tween(hand).to(seconds, { x: to.x, y: to.y }, { easing: 'sineInOut' }))
      .call(() => this.playRipple())
      .to(0.25, UP, { easing: 'sineOut' })
      .to(0.18, { opacity: 0 })
      .repeatForever()
      .start();
  }

  /**
   * Lets the arrow point at a hole, if possible from a side where the hand isn't. Without a hole,
   * the arrow disappears.
   */
  pointArrowAt(hole: Rect | undefined): void {
    const { side: hand, parts } = this;
    const { arrow } = parts;
    tweens.stopAllOf(arrow);
    fade(arrow, hole !== undefined);
    if (!hole) return;
    const fitsAbove = hand.y > 0 && hole.y + hole.height + HAND < stage.size.height / 2;
    const middle = { x: hole.x + hole.width / 2, y: hole.y + hole.height / 2 };
    const hasRoom = (side: number) =>
      side * middle.x + hole.width / 2 + HAND < stage.size.width / 2;
    const side = hasRoom(-hand.x) ? -hand.x : hand.x;
    const away = fitsAbove ? { x: 0, y: 1 } : { x: side, y: 0 };
    const place = (gap: number) => ({
      x: middle.x + away.x * (hole.width / 2 + gap),
      y: middle.y + away.y * (hole.height / 2 + gap),
    });
    arrow.angle = -90 * away.x;
    Object.assign(arrow, place(72));
    tween(arrow)
      .to(0.42, place(50), { easing: 'sineIn' })
      .to(0.43, place(72), { easing: 'sineOut' })
      .repeatForever()
      .start();
  }

  disappear(): void {
    for (const node of [this.parts.hand, this.parts.arrow]) {
      tweens.stopAllOf(node);
      fade(node, false);
    }
  }

  /**
   * The hand usually comes from the lower right. It changes sides if it has no room on the screen,
   * or if it would hide the end of a drag.
   */
  private placeHand(at: Point, dragEnd: Point): void {
    const { hand, hand_icon: icon, ripple } = this.parts;
    const { width, height } = stage.size;
    const hidesGoal = dragEnd.x > at.x && at.x - HAND > -width / 2;
    this.side = {
      x: hidesGoal || Math.max(at.x, dragEnd.x) + HAND > width / 2 ? -1 : 1,
      y: at.y - HAND < -height / 2 && dragEnd.y - HAND < -height / 2 ? -1 : 1,
    };
    const goal = { x: at.x, y: at.y, scaleX: this.side.x, scaleY: this.side.y };
    const isSeen = hand.active && hand.opacity > 0 && icon.opacity > 0;
    const turns = hand.scaleX !== goal.scaleX || hand.scaleY !== goal.scaleY;
    for (const node of [hand, icon, ripple]) tweens.stopAllOf(node);
    tween(ripple).to(0.1, { opacity: 0 }).start();
    const coming = tween(hand);
    // The hand changes sides by mirroring its picture. Halfway through such an animation it would
    // look flat, so a visible hand fades out first instead.
    if (isSeen && turns) coming.to(0.1, { opacity: 0 }).set(goal).delay(0.04);
    else if (isSeen) tween(hand).to(GLIDE, goal, { easing: 'cubicOut' }).start();
    else {
      Object.assign(hand, goal, { opacity: 0, active: true });
      Object.assign(icon, UP, { opacity: 255 });
    }
    coming.to(0.12, { opacity: 255 }).start();
  }

  private playRipple(): void {
    const { ripple } = this.parts;
    tweens.stopAllOf(ripple);
    tween(ripple)
      .set({ scale: 0.3, opacity: 255 })
      .to(0.5, { scale: 1.2, opacity: 0 }, { easing: 'sineOut' })
      .start();
  }
}
