/*
 * Lets the player open the warehouse by a tap and store items by dropping them on its button. The
 * tap hands the board and the button's position to the window, which needs both to send items
 * back. Until `board` is set, taps do nothing and drops are turned down. The badge is refreshed by
 * warehouse events and once a second.
 */
import { AudioPath } from '../../../../core/audio-path';
import { Entry } from '../../../../core/entry';
import { tip } from '../../../../core/tips-manager';
import { fade, Label, Node, type Point, rectContains, tween, uiSound } from '../../../../engine';
import { ChildView, PLButton } from '../../../../ui';
import { vibration } from '../../../../ui/settings/vibration';
import type { GameBoardGrid } from '../../../model/game-board-grid';
import { cellPositions } from '../../../model/ports';
import { WareHouseEvent, wareHouse } from '../../../model/ware-house';
import type { GameBoardView } from '../../game-board-view';
import { type DropTarget, dropTargets } from '../../ports';
import { WareHouseViewController } from './ware-house-view-controller';

/**
 * The warehouse's button below the board. A tap opens the warehouse, and items can be dropped on
 * the button to store them.
 */
export class WareHouseEntry extends ChildView implements DropTarget {
  /** The board whose items can be stored here. */
  board: GameBoardView | null = null;

  private readonly parts = this.needs({ ware_badge: Node, count: Label });

  protected override onInit(): void {
    this.node.component(PLButton).onTouchEnd = () => {
      const { board, node } = this;
      if (!board) return;
      const origin = { board, from: node.worldPosition };
      Entry.require(WareHouseViewController).showView(origin);
    };
    this.scope.add(dropTargets, this);
    this.scope.provide(cellPositions, {
      wareHouseButtonPoint: () => (this.isActive() ? this.node.worldPosition : undefined),
    });
    this.addEventListener(WareHouseEvent, this.refresh);
    // Boxes in the warehouse can finish opening at any time.
    this.eachSecond(() => this.refresh());
    this.refresh();
  }

  refresh(): void {
    const { openedBoxItemCount } = wareHouse;
    fade(this.parts.ware_badge, openedBoxItemCount > 0);
    // The text is left alone at zero, so the old number remains while the badge fades out.
    if (openedBoxItemCount > 0) this.parts.count.string = String(openedBoxItemCount);
  }

  storeDroppedItem(
    board: GameBoardView,
    grid: GameBoardGrid,
    point: Readonly<Point>,
  ): Point | null {
    const { node } = this;
    const item = grid.freeItem;
    const isMeant = rectContains(node.worldBounds, point.x, point.y);
    // Null tells the caller that nothing was stored here.
    if (board !== this.board || !this.isActive() || !isMeant || !item) return null;
    const refusal = wareHouse.storageRefusalTextKey(item);
    if (refusal) tip(refusal);
    // The result of this call alone decides whether the drop counts. A refusal above only adds the
    // tip.
    if (!wareHouse.storeFromCell(board.boardData, grid)) return null;
    vibration.play();
    // The point is returned at once, while the sound, the effect and the squash of the button
    // start 0.16 seconds later.
    tween(node)
      .delay(0.16)
      .call(() => {
        uiSound.play(AudioPath.SFX_BUTTONPRESS, 0.5);
        board.animationLayer.playEffect('vanish', board.toBoard(node.worldPosition));
      })
      .to(0.08, { scaleX: 1.15, scaleY: 0.88 }, { easing: 'sineOut' })
      .to(0.22, { scaleX: 1, scaleY: 1 }, { easing: 'backOut' })
      .start();
    return node.worldPosition;
  }
}
