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
    /** The player chose another toggle of the group on this node. */
    selected: [index: number];
  }
}

/** Seconds. */
const SLIDE = 0.14;

/** A switch. Only the player's own taps are told, never a value that code has set. */
@registered('Toggle')
export class Toggle extends Button {
  onToggle: ((checked: boolean) => void) | null = null;

  private isOn = false;
  private markOn: Node | null = null;
  private markOff: Node | null = null;
  private handle: Node | null = null;
  private reach = 0;
  /** Of its way to the right. */
  private share = 0;
  private way: Tween | null = null;

  get checked(): boolean {
    return this.isOn;
  }
  set checked(value: boolean) {
    if (value === this.isOn) return;
    this.isOn = value;
    this.updateMarks();
  }

  /** Shown while it is checked. */
  get checkMark(): Node | null {
    return this.markOn;
  }
  set checkMark(node: Node | null) {
    this.markOn = node;
    this.updateMarks();
  }

  /** Shown while it is not. */
  get emptyMark(): Node | null {
    return this.markOff;
  }
  set emptyMark(node: Node | null) {
    this.markOff = node;
    this.updateMarks();
  }

  /** It stands on the right while it is checked, and slides there under the player's tap. */
  get knob(): Node | null {
    return this.handle;
  }
  set knob(node: Node | null) {
    this.handle = node;
    this.reach = Math.abs(node?.x ?? 0);
    this.updateMarks();
  }

  override onLoad(): void {
    super.onLoad();
    // A tab only shows something else.
    this.deliberate ||= this.group === null;
  }

  protected override click(): void {
    const group = this.group;
    if (group) group.selectAsPlayer(this);
    else this.switchAsPlayer(!this.isOn);
    super.click();
  }

  /** As if the player did it. */
  switchAsPlayer(checked: boolean): void {
    if (checked === this.isOn) return;
    this.isOn = checked;
    this.updateMarks(SLIDE);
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

  private updateMarks(seconds = 0): void {
    if (this.handle) {
      this.slide(this.handle, seconds);
      return;
    }
    if (this.markOn) this.markOn.active = this.isOn;
    if (this.markOff) this.markOff.active = !this.isOn;
  }

  private slide(handle: Node, seconds: number): void {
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

/** Of the toggles below its node one is checked at a time: tabs, choices. */
@registered('ToggleGroup')
export class ToggleGroup extends Component {
  /** A tap on the chosen toggle switches it off. */
  allowNone = false;
  onSelect: ((index: number) => void) | null = null;

  /** In the order of the tree. */
  get toggles(): Toggle[] {
    return this.node.getComponentsInChildren(Toggle);
  }

  /** −1 when none is checked. */
  get selectedIndex(): number {
    return this.toggles.findIndex((toggle) => toggle.checked);
  }
  set selectedIndex(index: number) {
    this.toggles.forEach((toggle, place) => {
      toggle.checked = place === index;
    });
  }

  /** The player tapped on that toggle. */
  selectAsPlayer(toggle: Toggle): void {
    if (toggle.checked && !this.allowNone) return;
    const chosen = toggle.checked ? null : toggle;
    const { toggles } = this;
    for (const other of toggles) other.switchAsPlayer(other === chosen);
    const index = chosen ? toggles.indexOf(chosen) : -1;
    // What the other thumb holds is about to show something else.
    stage.touches.cancelAll();
    this.onSelect?.(index);
    this.node.emit('selected', index);
  }
}
