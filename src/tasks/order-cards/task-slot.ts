import { showItem } from '../../board/model/item-sprites';
import { boardPorts } from '../../board/view/ports';
import { MergeLineViewController } from '../../board/view/screens/chain/merge-line-view-controller';
import { Entry } from '../../core/entry';
import {
  type Atlas,
  fade,
  Label,
  Node,
  type Point,
  Sprite,
  type Tween,
  tween,
  tweens,
} from '../../engine';
import { ChildView, crossfadeFrame, PLButton } from '../../ui';
import type { TaskItem } from '../base-task';

/** A wanted item on an order card. A tap explains how the item is made. */
export class TaskSlot extends ChildView {
  private wanted: TaskItem | null = null;
  private isComplete = false;
  private readonly parts = this.needs({ item: Sprite, tick: Node, sale: Node, sale_label: Label });

  constructor(private readonly common: Atlas) {
    super();
  }

  protected override onInit(): void {
    this.node.component(PLButton).onTouchEnd = () => {
      const itemId = this.wanted?.goodId;
      if (!itemId || boardPorts.openDishDetails(itemId)) return;
      Entry.require(MergeLineViewController).showView(itemId);
    };
  }

  setItem(wanted: TaskItem): void {
    const { item } = this.parts;
    this.wanted = wanted;
    tweens.stopAllOf(item.node);
    item.node.setPosition(0, 0).setScale(1);
    showItem(item, wanted.goodId);
    this.setItemComplete(false);
  }

  /**
   * Shows whether the player has the item. If not, shows the discount if the store has the item on
   * sale.
   */
  updateView(animated: boolean): void {
    const { wanted } = this;
    const { tick, sale, sale_label } = this.parts;
    if (!wanted) return;
    const bargain = wanted.isComplete ? null : boardPorts.bargainLabelFor(wanted.goodId);
    fade(sale, Boolean(bargain));
    if (bargain) sale_label.string = bargain;
    if (wanted.isComplete === this.isComplete) return;
    this.setItemComplete(wanted.isComplete);
    if (!animated || !wanted.isComplete) return;
    tween(tick.setScale(0)).to(0.24, { scale: 1 }, { easing: 'backOut' }).start();
    this.createItemBounce().start();
  }

  /** Lets the item appear, because the card shows another order now. */
  popInItem(): void {
    const { node } = this.parts.item;
    tween(node.setScale(0.2)).to(0.26, { scale: 1 }, { easing: 'backOut' }).start();
  }

  /**
   * Called when the delivered item has arrived at this slot. The item moves on to `to`, a screen
   * position, and disappears.
   */
  sendItemTo(to: Point): void {
    const { x, y } = this.node.toLocal(to);
    this.createItemBounce().delay(0.08).to(0.2, { x, y, scale: 0 }, { easing: 'sineIn' }).start();
  }

  private createItemBounce(): Tween<Node> {
    const { node } = this.parts.item;
    tweens.stopAllOf(node);
    return tween(node.setScale(1.3)).to(0.26, { scale: 1 }, { easing: 'backOut' });
  }

  private setItemComplete(isComplete: boolean): void {
    this.isComplete = isComplete;
    const ground = this.common.frame(isComplete ? 'slot/mint' : 'slot/sand');
    crossfadeFrame(this.node.component(Sprite), ground);
    fade(this.parts.tick, isComplete);
  }
}
