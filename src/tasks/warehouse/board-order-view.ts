/*
 * Builds one tile per kind of item when the window opens, with the number of pieces on it. The
 * parameter is a function, so the ids can be fetched again later. Confirming answers true through
 * the controller, while cancelling closes without an answer, which `tryTakeItemFromWareHouse`
 * turns into false.
 */
import { showItemWithDetailTap } from '../../board/model/item-sprites';
import { groupBy } from '../../core/collections';
import { Label, Node, Prefab, registered, Sprite } from '../../engine';
import { BaseView, PLButton } from '../../ui';
import { TaskEvent } from '../task-interface';
import type { BoardOrderViewController } from './board-order-view-controller';

/** Number of item tiles that fit at their full size. */
const TILES = 3;

/** Shows the items that an order would take out of the warehouse, for the player to confirm. */
@registered('BoardOrderView')
export class BoardOrderView extends BaseView<() => readonly string[]> {
  declare viewController: BoardOrderViewController;
  private readonly parts = this.needs({
    items: Node,
    board_order_item: Prefab,
    cancel_btn: PLButton,
    confirm_btn: PLButton,
  });

  override viewPrefabDirectory(): string {
    return 'remote/-views/boardorder';
  }

  protected override onInit(): void {
    this.parts.cancel_btn.onTouchEnd = () => this.close();
    this.parts.confirm_btn.onTouchEnd = () => this.viewController.closeWithAnswer(true);
    this.addEventListener(TaskEvent.AddTaskItem, () => {
      if (this.param().length === 0) this.close();
    });
  }

  protected override onOpen(itemIds: () => readonly string[]): void {
    const { items, board_order_item: prefab } = this.parts;
    const kinds = groupBy(itemIds(), (itemId) => itemId);
    // Otherwise, tiles from an earlier opening would stay beside the new ones.
    items.destroyAllChildren();
    // Five kinds give 3 / 5, so the row shrinks to 0.6. Up to three kinds keep the full size.
    items.scale = Math.min(1, TILES / kinds.size);
    for (const [itemId, { length }] of kinds) {
      const tile = prefab.instantiate();
      items.addChild(tile);
      tile.child('count').component(Label).string = `×${length}`;
      showItemWithDetailTap(tile.child('item').component(Sprite), itemId);
    }
  }
}
