import { type Tween, tween } from '../motion/tween';
import { Component } from '../scene/component';
import type { Node } from '../scene/node';
import { registered } from '../scene/registry';
import { stage } from '../stage';
import { clock } from '../time/clock';
import { isStillOver } from '../touch/hit-test';
import { strayTaps } from '../touch/stray-taps';
import type { TouchEvent } from '../touch/touch-event';
import { setGrey } from './grey-look';
import { Squeeze } from './squeeze';
import { uiSound } from './ui-sound';

declare module '../scene/node' {
  interface NodeEvents {
    /** A button on this node was pressed and let go. */
    clicked: [button: Button];
  }
}

/** Shrinks under the finger and clicks when the finger lifts over it. */
@registered('Button')
export class Button extends Component {
  pressedScale = 0.94;
  /** Further nodes that shrink along, and are shown and hidden with the button. */
  followers: Node[] = [];
  /** A press that moves further than `dragLimit` along either axis is no click any more. */
  cancelOnDrag = false;
  /** In points of the screen: thumbs tremble as much on a small one. */
  dragLimit = 10;
  /** Seconds: a second click that comes sooner is a trembling finger, or an impatient one. */
  clickGap = 0.2;
  /**
   * It costs something, switches something, or can't be taken back: only a tap that was meant for it
   * counts (`stray-taps.ts`).
   */
  deliberate = false;
  /** What `uiSound` plays at a click; empty for none. */
  sound = 'button';
  /** Whether the button's pictures lose their colour while it is not interactable. */
  greyWhenOff = true;

  onTouchStart: ((event: TouchEvent) => void) | null = null;
  onTouchMove: ((event: TouchEvent) => void) | null = null;
  /** The click. `node.on('clicked', …)` is for further listeners. */
  onTouchEnd: (() => void) | null = null;
  /** The press ended without a click. */
  onTouchFail: (() => void) | null = null;

  private canPress = true;
  /** One of them may be the hand that holds the phone, which rests on a wide button. */
  private readonly fingers = new Set<number>();
  private held = false;
  private isLoaded = false;
  private lastClick = Number.NEGATIVE_INFINITY;
  private readonly squeeze = new Squeeze();
  private motion: Tween | null = null;

  get interactable(): boolean {
    return this.canPress;
  }
  set interactable(value: boolean) {
    if (value === this.canPress) return;
    this.canPress = value;
    if (!value) this.cancelPress();
    if (this.greyWhenOff && this.isLoaded) setGrey(this.node, !value);
  }

  get isPressed(): boolean {
    return this.fingers.size > 0;
  }

  override onLoad(): void {
    this.isLoaded = true;
    if (!this.canPress && this.greyWhenOff) setGrey(this.node, true);
    this.node.on('active-changed', () => {
      for (const node of this.followers) node.active = this.node.active;
    });
  }

  override onEnable(): void {
    this.node
      .on('touch-start', this.press, this)
      .on('touch-move', this.onMove, this)
      .on('touch-end', this.release, this)
      .on('touch-cancel', this.cancel, this);
  }

  override onDisable(): void {
    this.node.offOwner(this);
    this.cancelPress();
    this.motion?.stop();
    this.squeeze.factor = 1;
  }

  private press(event: TouchEvent): void {
    if (!this.canPress) return;
    this.fingers.add(event.id);
    if (this.squeeze.factor === 1) this.squeeze.setNodes([this.node, ...this.followers]);
    this.animatePress(true);
    this.onTouchStart?.(event);
  }

  private onMove(event: TouchEvent): void {
    this.onTouchMove?.(event);
    if (!this.fingers.has(event.id)) return;
    if (this.cancelOnDrag && draggedDistance(event) * stage.scale > this.dragLimit)
      this.cancel(event);
    else this.animatePress(isStillOver(this.node, event.point));
  }

  /** The first finger that lifts clicks for all of them. */
  private release(event: TouchEvent): void {
    if (!this.fingers.has(event.id)) return;
    this.fingers.clear();
    this.animatePress(false);
    const isStray = strayTaps.isStray(this, event.startPoint);
    if (isStray || clock.now - this.lastClick < this.clickGap) return;
    this.lastClick = clock.now;
    strayTaps.noteClick();
    this.click();
  }

  private cancel({ id }: TouchEvent): void {
    if (this.fingers.size > 1) this.fingers.delete(id);
    else if (this.fingers.has(id)) this.cancelPress();
  }

  protected click(): void {
    if (this.sound) uiSound.play(this.sound);
    this.onTouchEnd?.();
    if (this.node.isValid) this.node.emit('clicked', this);
  }

  private cancelPress(): void {
    if (!this.isPressed) return;
    this.fingers.clear();
    this.animatePress(false);
    this.onTouchFail?.();
  }

  private animatePress(held: boolean): void {
    if (held === this.held) return;
    this.held = held;
    this.motion?.stop();
    this.motion = held
      ? tween(this.squeeze).to(0.06, { factor: this.pressedScale }).start()
      : tween(this.squeeze).to(0.12, { factor: 1 }, { easing: 'backOut' }).start();
  }
}

const draggedDistance = ({ point, startPoint }: TouchEvent): number =>
  Math.max(Math.abs(point.x - startPoint.x), Math.abs(point.y - startPoint.y));
