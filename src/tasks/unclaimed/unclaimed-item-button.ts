import { showItem } from '../../board/model/item-sprites';
import { Entry } from '../../core/entry';
import { Label, Sprite } from '../../engine';
import { PLButton } from '../../ui';
import { shortNumber } from '../../ui/status/counter-faces';
import { unclaimedItemsFor } from '../claim-item';
import { JumpAnimation } from '../jump-animation';
import { StripView } from '../strip/strip-view';
import { takeUnclaimedOrExplain } from './bring-to-board';
import { UnclaimedItemListViewController } from './unclaimed-item-list-view-controller';

/** Distance from the middle of the button down to the top of the list. */
const BELOW = 56;

/**
 * The button of the box with items that wait for a free cell. It is shown while the box contains
 * anything.
 */
export class UnclaimedItemButton extends StripView {
  override readonly reservedRow = 'lower';
  private readonly parts = this.needs({ item_icon: Sprite, unclaimed_count: Label });
  /** Number of items that are already in the box, but that the player still sees flying there. */
  private hiddenCount = 0;

  /** Lets the icon jump if taking out an item is the best next step. */
  set isBestNextStep(value: boolean) {
    const animation = this.parts.item_icon.node.component(JumpAnimation);
    if (value) animation.play();
    else animation.stop();
  }

  protected override onInit(): void {
    this.parts.item_icon.node.component(JumpAnimation).rememberPosition();
    this.node.component(PLButton).onTouchEnd = () => this.onRewardCollectionButtonHandle();
  }

  override canShow(): boolean {
    return this.firstItemId !== undefined;
  }

  override updateView(): void {
    const { item_icon: picture, unclaimed_count: label } = this.parts;
    const itemId = this.firstItemId;
    if (!itemId) return;
    const all = unclaimedItemsFor(this.boardType).reduce((sum, { count }) => sum + count, 0);
    label.string = shortNumber(Math.max(all - this.hiddenCount, 1), 3);
    showItem(picture, itemId);
  }

  /** Takes out an item if all are of the same kind. Otherwise, opens a list of all kinds. */
  onRewardCollectionButtonHandle(): void {
    if (unclaimedItemsFor(this.boardType).length > 1) void this.openUnclaimedList();
    else this.takeItemToBoard();
  }

  /** Leaves `amount` items out of the shown count until the returned function is called. */
  excludeFromCount(amount: number): () => void {
    let held = amount;
    this.hiddenCount += held;
    return () => {
      this.hiddenCount -= held;
      held = 0;
      // The new count isn't shown at once: the items may start to fly in the same frame, and then
      // they are excluded from the count again.
      if (this.isValid()) this.delayCall(0, () => this.updateView());
    };
  }

  private takeItemToBoard(): void {
    const { boardType, firstItemId: itemId } = this;
    if (itemId) takeUnclaimedOrExplain(boardType, itemId, this.node.worldPosition);
  }

  /** Resolves when the list is open, or with false if it can't be opened. */
  openUnclaimedList(): Promise<boolean> {
    const at = () => {
      const { x, y } = this.node.worldPosition;
      return { x, y: y - BELOW };
    };
    const place = { boardType: this.boardType, at };
    return new Promise((resolve) => {
      Entry.require(UnclaimedItemListViewController).showView(place, (_, ok) => resolve(ok));
    });
  }

  private get firstItemId(): string | undefined {
    return unclaimedItemsFor(this.boardType)[0]?.itemId;
  }
}
