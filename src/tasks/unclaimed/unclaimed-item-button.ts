import { showItem } from '../../board/model/item-sprites';
import { Entry } from '../../core/entry';
import { Label, Sprite } from '../../engine';
import { PLButton } from '../../ui';
import { shortNumber } from '../../ui/status/counter-faces';
import { waitingItems } from '../claim-item';
import { JumpAnimation } from '../jump-animation';
import { StripView } from '../strip/strip-view';
import { putOnBoardOrExplain } from './bring-to-board';
import { UnclaimedItemListViewController } from './unclaimed-item-list-view-controller';

/** From the button's middle to the top of the list. */
const BELOW = 56;

/** The box of items that wait for a free cell, shown while it holds any. */
export class UnclaimedItemButton extends StripView {
  override readonly reservedRow = 'lower';
  private readonly parts = this.needs({ item_icon: Sprite, unclaimed_count: Label });
  /** Items that are in the box already, and that the player is still to see arriving. */
  private hiddenCount = 0;

  /** It jumps while it is the best next step. */
  set isNext(value: boolean) {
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
    const all = waitingItems(this.boardType).reduce((sum, { count }) => sum + count, 0);
    label.string = shortNumber(Math.max(all - this.hiddenCount, 1), 3);
    showItem(picture, itemId);
  }

  /** Takes out the only kind of item, or lists all kinds. */
  onRewardCollectionButtonHandle(): void {
    if (waitingItems(this.boardType).length > 1) void this.openUnclaimedList();
    else this.noviceTakeFirstItem();
  }

  /** Does not count so many until the result is called. */
  hideFromCount(amount: number): () => void {
    let held = amount;
    this.hiddenCount += held;
    return () => {
      this.hiddenCount -= held;
      held = 0;
      // Not at once: they may begin to fly in this step, and are held again.
      if (this.isValid()) this.delayCall(0, () => this.updateView());
    };
  }

  /** Puts the item on the button onto the board. Returns whether there was one, and room for it. */
  noviceTakeFirstItem(): boolean {
    const itemId = this.firstItemId;
    return (
      itemId !== undefined && putOnBoardOrExplain(this.boardType, itemId, this.node.worldPosition)
    );
  }

  /** Settles when the list is open; with false when it could not come. */
  openUnclaimedList(): Promise<boolean> {
    const { x, y } = this.node.worldPosition;
    const place = { boardType: this.boardType, at: { x, y: y - BELOW } };
    return new Promise((resolve) => {
      Entry.require(UnclaimedItemListViewController).showView(place, (_, ok) => resolve(ok));
    });
  }

  private get firstItemId(): string | undefined {
    return waitingItems(this.boardType)[0]?.itemId;
  }
}
