/*
 * Draws entrances as buttons and reuses the buttons when the set of entrances changes.
 * `EntranceList.show` dresses the button at each index with the entrance at the same index,
 * creates missing buttons from the prefab, and switches off those beyond the end. Nothing here
 * schedules `tick`, so countdowns move only when the list's owner calls it.
 */
import { i18nManager } from '../../core/i18n-manager';
import { TickManager } from '../../core/tick-manager';
import { type Atlas, Label, type Node, type Prefab, Sprite } from '../../engine';
import { ChildView } from '../child-view';
import { RedDot } from '../red-dot';
import { vibration } from '../settings/vibration';
import type { Entrance } from './entrances';

class EntranceButton extends ChildView {
  private readonly parts = this.needs({
    disc: Sprite,
    icon: Sprite,
    plate: Sprite,
    label: Label,
    red_dot: RedDot,
  });
  private entrance: Entrance | null = null;

  protected override onInit(): void {
    // Registered once per button. It reads `entrance` at the time of the tap, so a reused button
    // opens the entrance that it was dressed with last.
    this.addClickEventListener(this.node, () => {
      vibration.play();
      this.entrance?.open();
    });
  }

  dress(entrance: Entrance, atlas: Atlas): void {
    const { disc, icon, plate, red_dot } = this.parts;
    this.entrance = entrance;
    disc.frame = atlas.frame(`entrance/${entrance.role}`);
    plate.frame = atlas.frame(`entrance/plate-${entrance.role}`);
    icon.frame = atlas.frame(entrance.icon);
    // A reused button still has the dots of its previous entrance.
    red_dot.clear();
    for (const type of entrance.redDots ?? []) red_dot.add(type);
    this.tick();
  }

  tick(): void {
    const { entrance } = this;
    if (!entrance) return;
    const left = entrance.secondsLeft?.() ?? 0;
    // At 0 seconds, or without `secondsLeft`, the name is shown.
    const text =
      left > 0 ? TickManager.formatActivityButtonTime(left) : i18nManager.getLabel(entrance.name);
    if (this.parts.label.string !== text) this.parts.label.string = text;
  }
}

/** Shows entrances on a node that puts its children in order, before those that stand there. */
export class EntranceList {
  private readonly buttons: EntranceButton[] = [];

  constructor(
    private readonly node: Node,
    private readonly prefab: Prefab,
    private readonly atlas: Atlas,
  ) {}

  show(entrances: readonly Entrance[]): void {
    for (const [index, entrance] of entrances.entries()) {
      this.buttonAt(index).dress(entrance, this.atlas);
    }
    for (const [index, button] of this.buttons.entries()) {
      button.node.active = index < entrances.length;
    }
  }

  /** Counts down. */
  tick(): void {
    for (const button of this.buttons) if (button.isActive()) button.tick();
  }

  vm_destroy(): void {
    for (const button of this.buttons) button.vm_destroy();
  }

  private buttonAt(index: number): EntranceButton {
    const present = this.buttons[index];
    if (present) return present;
    const button = new EntranceButton();
    const node = this.prefab.instantiate();
    // `show` asks for indices in ascending order, so a missing button's index equals
    // `buttons.length`, and it lands right behind the earlier buttons.
    this.node.addChild(node, index);
    button.bindNode(node);
    this.buttons.push(button);
    return button;
  }
}
