import { type Tween, tween } from '../motion/tween';
import { Component } from '../scene/component';
import type { Node } from '../scene/node';
import { registered } from '../scene/registry';
import { stage } from '../stage';
import { Button } from './button';

declare module '../scene/node' {
  interface NodeEvents {
    /** The player switched the toggle on this node. */
    toggled: [checked: boolean];
    /**
     * The player chose another toggle of the group on this node, or switched the checked one off
     * (−1).
     */
    selected: [index: number];
  }
}

/** Seconds that the knob needs to slide to the other side. */
const SLIDE = 0.14;

/** A switch. Its events only report the player's own taps, and never a value that code has set. */
@registered('Toggle')
export class Toggle extends Button {
  onToggle: ((checked: boolean) => void) | null = null;

  private isOn = false;
  private markOn: Node | null = null;
  private markOff: Node | null = null;
  private handle: Node | null = null;
  private reach = 0;
  /** Position of the knob, from 0 (left) to 1 (right). */
  private share = 0;
  private way: Tween | null = null;

  get checked(): boolean {
    return this.isOn;
  }
  set checked(value: boolean) {
    if (value === this.isOn) return;
    this.isOn = value;
    this.showState();
  }

  /** Shown while the toggle is checked. */
  get checkMark(): Node | null {
    return this.markOn;
  }
  set checkMark(node: Node | null) {
    this.markOn = node;
    this.showState();
  }

  /** Node that is shown while the toggle isn't checked. */
  get emptyMark(): Node | null {
    return this.markOff;
  }
  set emptyMark(node: Node | null) {
    this.markOff = node;
    this.showState();
  }

  /**
   * The knob is on the right while the toggle is checked, and on the left while it isn't. After the
   * player's tap, it slides to its new place.
   */
  get knob(): Node | null {
    return this.handle;
  }
  set knob(node: Node | null) {
    this.handle = node;
    this.reach = Math.abs(node?.x ?? 0);
    this.showState();
  }

  override onLoad(): void {
    super.onLoad();
    // A toggle in a group is a tab. It needn't be protected from mistaken taps, because it only
    // shows something else.
    this.deliberate ||= this.group === null;
  }

  protected override click(): void {
    const group = this.group;
    if (group) group.applyPlayerTap(this);
    else this.switchAsPlayer(!this.isOn);
    super.click();
  }

  /**
   * Changes the value as if the player had tapped: the knob slides, and the listeners are notified.
   */
  switchAsPlayer(checked: boolean): void {
    if (checked === this.isOn) return;
    this.isOn = checked;
    this.showState(SLIDE);
    this.onToggle?.(checked);
    this.node.emit('toggled', checked);
  }

  private get group(): ToggleGroup | null {
    for (let node = this.node.parent; node; node = node.parent) {
      const group = node.getComponent(ToggleGroup);
      if (group) return group;
    }
    return null;
  }

  private showState(slideSeconds = 0): void {
    if (this.handle) {
      this.slideKnob(this.handle, slideSeconds);
      return;
    }
    if (this.markOn) this.markOn.active = this.isOn;
    if (this.markOff) this.markOff.active = !this.isOn;
  }

  private slideKnob(handle: Node, seconds: number): void {
    this.way?.stop();
    const from = this.share;
    const way = Number(this.isOn) - from;
    const move = (progress: number): void => {
      this.share = from + way * progress;
      handle.x = (this.share * 2 - 1) * this.reach;
      if (!this.markOn) return;
      this.markOn.active = this.share > 0;
      this.markOn.opacity = this.share * 255;
    };
    if (seconds > 0) this.way = tween(handle).animate(seconds, move, { easing: 'sineOut' }).start();
    else move(1);
  }
}

/** Keeps only one of the toggles below its node checked, as for tabs and choices. */
@registered('ToggleGroup')
export class ToggleGroup extends Component {
  /** Whether a tap on the checked toggle switches it off. */
  allowNone = false;
  onSelect: ((index: number) => void) | null = null;

  get toggles(): Toggle[] {
    return this.node.getComponentsInChildren(Toggle);
  }

  get selectedIndex(): number {
    return this.toggles.findIndex((toggle) => toggle.checked);
  }
  set selectedIndex(index: number) {
    this.toggles.forEach((toggle, place) => {
      toggle.checked = place === index;
    });
  }

  /** Called when the player has tapped one of the group's toggles. */
  applyPlayerTap(tappedToggle: Toggle): void {
    if (tappedToggle.checked && !this.allowNone) return;
    const chosen = tappedToggle.checked ? null : tappedToggle;
    const { toggles } = this;
    for (const other of toggles) other.switchAsPlayer(other === chosen);
    const index = chosen ? toggles.indexOf(chosen) : -1;
    // Cancels the touches of other fingers, because the button that another thumb is still holding
    // is about to show something else.
    stage.touches.cancelAll();
    this.onSelect?.(index);
    this.node.emit('selected', index);
  }
}
