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
    /** A button on this node was clicked. */
    clicked: [button: Button];
  }
}

/** A button. It shrinks under a finger, and is clicked when the finger is lifted over it. */
@registered('Button')
export class Button extends Component {
  pressedScale = 0.94;
  /** Other nodes that shrink, appear and disappear together with the button. */
  followers: Node[] = [];
  /**
   * Whether a press ends without a click when the finger moves further than `dragLimit` along
   * either axis.
   */
  cancelOnDrag = false;
  /**
   * How far the finger may move before `cancelOnDrag` ends the press. Measured in points of the
   * screen instead of design units, because thumbs tremble just as much on a small screen.
   */
  dragLimit = 10;
  /**
   * Minimum seconds between two clicks. A second click that comes sooner is from a trembling or an
   * impatient finger.
   */
  clickGap = 0.2;
  /**
   * Whether a click costs something, switches something or can't be undone. Then only a tap that
   * was clearly meant for the button counts (`stray-taps.ts`).
   */
  deliberate = false;
  /** Name of the sound that a click plays; empty for none. */
  sound = 'button';
  /** Whether the button's pictures lose their colours while it isn't interactable. */
  greyWhenOff = true;

  onTouchStart: ((event: TouchEvent) => void) | null = null;
  onTouchMove: ((event: TouchEvent) => void) | null = null;
  /** Called when the button is clicked. Other listeners can use `node.on('clicked', …)`. */
  onTouchEnd: (() => void) | null = null;
  /** Called when a press has ended without a click. */
  onTouchFail: (() => void) | null = null;

  private canPress = true;
  /**
   * Fingers that press the button. One of them may be the hand that holds the phone and rests on a
   * wide button.
   */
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

  /**
   * Ends the press for all fingers as soon as one of them is lifted. The button is then clicked,
   * unless the tap was meant for something else or follows the last click too soon.
   */
  private release(event: TouchEvent): void {
    if (!this.fingers.has(event.id)) return;
    this.fingers.clear();
    this.animatePress(false);
    const isStray = strayTaps.noteTapAndCheckStray(this, event.startPoint);
    if (isStray || clock.realSeconds - this.lastClick < this.clickGap) return;
    this.lastClick = clock.realSeconds;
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
