import type { BoardType } from '../board/model/game-board-define';
import { Node, tween } from '../engine';
import { ChildView } from '../ui';
import { BoardChangeView } from './board-change-view';
import { MagicView } from './magic-view';
import { boardOf } from './player-items';
import { UnclaimedItemButton } from './unclaimed-item-button';

/** The middle of the first column, from one to the next, and to the first stall. */
const FIRST = 66;
const STEP = 104;
const GAP = 8;

/** The buttons at the left end of the strip, each there while it leads somewhere. */
export class TaskLeads extends ChildView {
  readonly changeView: BoardChangeView;
  readonly unclaimedBtn: UnclaimedItemButton;
  readonly magicView: MagicView;
  private readonly parts = this.needs({
    change: Node,
    unclaimed_item_btn: Node,
    magic_view: Node,
  });

  constructor(private readonly boardType: BoardType) {
    super();
    this.changeView = this.addChildView(new BoardChangeView(boardType));
    this.unclaimedBtn = this.addChildView(new UnclaimedItemButton(boardType));
    this.magicView = this.addChildView(new MagicView(boardType));
  }

  protected override onInit(): void {
    const { change, unclaimed_item_btn, magic_view } = this.parts;
    this.changeView.bindNode(change);
    this.unclaimedBtn.bindNode(unclaimed_item_btn);
    this.magicView.bindNode(magic_view);
  }

  /** `mayAppear`: without it those that aren't there yet wait for the next time. */
  updateView(isLively: boolean, mayAppear: boolean): void {
    for (const lead of [this.changeView, this.unclaimedBtn, this.magicView]) {
      const { node } = lead;
      const wasThere = node.active;
      if (!wasThere && !mayAppear) continue;
      lead.updateView();
      if (wasThere || !node.active || !isLively) continue;
      tween(node.setScale(0)).to(0.28, { scale: 1 }, { easing: 'backOut' }).start();
    }
  }

  /** Lets the best of them move, if any may. Answers whether one has something to offer. */
  pointOut(mayMove: boolean): boolean {
    const { magicView, unclaimedBtn } = this;
    const canBuild = magicView.node.active;
    const canClaim = unclaimedBtn.node.active && !boardOf(this.boardType)?.gameBoard.isFull;
    magicView.isNext = mayMove && canBuild;
    unclaimedBtn.isNext = mayMove && canClaim && !canBuild;
    return canBuild || canClaim;
  }

  /** Puts them side by side. Answers where the stalls may begin; `margin` without any. */
  place(margin: number): number {
    const { change, unclaimed_item_btn, magic_view } = this.parts;
    const columns = [[change], [unclaimed_item_btn, magic_view]].filter((column) =>
      column.some(({ active }) => active),
    );
    for (const [index, column] of columns.entries()) {
      for (const button of column) button.x = FIRST + index * STEP;
    }
    return columns.length > 0 ? FIRST + (columns.length - 0.5) * STEP + GAP : margin;
  }
}
