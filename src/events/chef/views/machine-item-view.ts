import { fade, Node, type Point, rectContains, Sprite, tween, tweens } from '../../../engine';
import { ChildView } from '../../../ui';
import { ItemIcon } from './item-icon';

/**
 * Seconds until the dragged item has vanished in the slot. The slot's icon appears afterwards, so
 * that the player never sees the item twice.
 */
const DROP_TIME = 0.12;

/** One slot of a machine: it shows a plus, or an ingredient with a badge that takes it back. */
export class MachineItemView extends ChildView {
  private readonly parts = this.needs({ icon_plus: Node, item: Sprite, icon_remove: Node });
  private icon!: ItemIcon;

  protected override onInit(): void {
    this.icon = new ItemIcon(this.parts.item);
  }

  get isFree(): boolean {
    return this.icon.itemId === undefined;
  }

  setItem(itemId: string | undefined, popsIn: boolean): void {
    if (!this.icon.showIfChanged(itemId)) return;
    const { icon_plus, icon_remove, item } = this.parts;
    for (const node of [item.node, icon_remove]) {
      tweens.stopAllOf(node);
      node.setScale(1);
      if (this.isFree || !popsIn) continue;
      tween(node.setScale(0)).delay(DROP_TIME).to(0.3, { scale: 1 }, { easing: 'backOut' }).start();
    }
    fade(icon_plus, this.isFree);
    fade(icon_remove, !this.isFree);
  }

  isIngredientAt({ x, y }: Readonly<Point>): boolean {
    return !this.isFree && rectContains(this.node.worldBounds, x, y);
  }
}
