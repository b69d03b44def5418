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

/** A switch. Only the player's own taps are told, never a value that code has set. */
@registered('Toggle')
export class Toggle extends Button {
  onToggle: ((checked: boolean) => void) | null = null;

  private isOn = false;
  private markOn: Node | null = null;
  private markOff: Node | null = null;

  get checked(): boolean {
    return this.isOn;
  }
  set checked(value: boolean) {
    this.isOn = value;
    this.show();
  }

  /** Shown while it is checked. */
  get checkMark(): Node | null {
    return this.markOn;
  }
  set checkMark(node: Node | null) {
    this.markOn = node;
    this.show();
  }

  /** Shown while it is not. */
  get emptyMark(): Node | null {
    return this.markOff;
  }
  set emptyMark(node: Node | null) {
    this.markOff = node;
    this.show();
  }

  override onLoad(): void {
    super.onLoad();
    // A tab only shows something else.
    this.deliberate ||= this.group === null;
  }

  protected override click(): void {
    const group = this.group;
    if (group) group.pick(this);
    else this.turn(!this.isOn);
    super.click();
  }

  /** As if the player did it. */
  turn(checked: boolean): void {
    if (checked === this.isOn) return;
    this.checked = checked;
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

  private show(): void {
    if (this.markOn) this.markOn.active = this.isOn;
    if (this.markOff) this.markOff.active = !this.isOn;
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
  pick(toggle: Toggle): void {
    if (toggle.checked && !this.allowNone) return;
    const chosen = toggle.checked ? null : toggle;
    const { toggles } = this;
    for (const other of toggles) other.turn(other === chosen);
    const index = chosen ? toggles.indexOf(chosen) : -1;
    // What the other thumb holds is about to show something else.
    stage.touches.cancelAll();
    this.onSelect?.(index);
    this.node.emit('selected', index);
  }
}
