import { showItem } from '../../../board/model/item-sprites';
import type { Sprite } from '../../../engine';

export class ItemIcon {
  itemId: string | undefined;

  constructor(readonly sprite: Sprite) {
    sprite.node.active = false;
  }

  /**
   * Shows the item, or hides the sprite if `itemId` is undefined. Returns whether that changed
   * anything.
   */
  showIfChanged(itemId: string | undefined): boolean {
    if (itemId === this.itemId) return false;
    const { sprite } = this;
    this.itemId = itemId;
    sprite.node.active = itemId !== undefined;
    if (itemId) showItem(sprite, itemId);
    return true;
  }
}
