import type { BoardType } from '../board/model/game-board-define';
import { withItemFrame } from '../board/model/item-sprites';
import { Entry } from '../core/entry';
import { Label, Sprite } from '../engine';
import { ChildView, PLButton } from '../ui';
import { bringToBoard } from './bring-to-board';
import { waitingItems } from './claim-item';
import { JumpAnimation } from './jump-animation';
import { UnclaimedItemListViewController } from './unclaimed/unclaimed-item-list-view-controller';

/** From the button's middle to the top of the list. */
const BELOW = 56;

/** The box of things that found no free cell, there while something is in it. */
export class UnclaimedItemButton extends ChildView {
  private readonly parts = this.needs({ item_icon: Sprite, unclaimed_count: Label });

  constructor(private readonly boardType: BoardType) {
    super();
  }

  /** It jumps while it is the best thing to do. */
  set isNext(value: boolean) {
    const animation = this.parts.item_icon.node.component(JumpAnimation);
    if (value) animation.play();
    else animation.stop();
  }

  protected override onInit(): void {
    this.parts.item_icon.node.component(JumpAnimation).record();
    this.node.component(PLButton).onTouchEnd = () => this.onRewardCollectionButtonHandle();
  }

  updateView(): void {
    const waiting = waitingItems(this.boardType);
    const { item_icon: picture, unclaimed_count: label } = this.parts;
    const [first] = waiting;
    this.node.active = first !== undefined;
    if (!first) return;
    label.string = String(waiting.reduce((sum, { count }) => sum + count, 0));
    withItemFrame(first.itemId, (frame) => {
      if (waitingItems(this.boardType)[0]?.itemId === first.itemId) picture.frame = frame;
    });
  }

  /** Takes out the only kind of thing, or shows all kinds. */
  onRewardCollectionButtonHandle(): void {
    const waiting = waitingItems(this.boardType);
    const { worldPosition } = this.node;
    const list = Entry.require(UnclaimedItemListViewController);
    if (waiting.length > 1 && list) {
      const { x, y } = worldPosition;
      list.showView({ boardType: this.boardType, at: { x: x + 4, y: y - BELOW } });
    } else if (waiting[0]) {
      bringToBoard(this.boardType, waiting[0].itemId, worldPosition);
    }
  }
}
