import { AudioPath } from '../../core/audio-path';
import { tip } from '../../core/tips-manager';
import { type Point, uiSound } from '../../engine';
import { rewardViews } from '../../player/ports';
import type { BaseItem } from '../model/base-item';
import type { BornResult } from '../model/born-result';
import { ExtraBornType } from '../model/item-define';
import type { PutResult } from '../model/move-items';
import type { GameBoardView } from './game-board-view';

/**
 * Plays how items have come to the board and left it; the board has changed already. Unless
 * something else is said, points are those of the board.
 */
export class BoardMoves {
  constructor(private readonly board: GameBoardView) {}

  /** An item gave something, or was used up. */
  showItemUse({ bornGrid, source, disappear, puts }: BornResult): void {
    const { board } = this;
    if (disappear && source) board.animationLayer.vanish(source, bornGrid.center);
    else board.cellOf(bornGrid).itemView.play('produce');
    for (const put of puts) this.flyToPlace(put, bornGrid.center, put.type);
  }

  flyToPlace(
    { item, putGrid }: PutResult,
    from: Readonly<Point>,
    type: ExtraBornType = ExtraBornType.NONE,
  ): void {
    const { animationLayer } = this.board;
    if (!putGrid) {
      void this.flyToWaitingPlace(item, from);
      return;
    }
    animationLayer.flyToCell(
      animationLayer.createItemView(item, from),
      this.board.cellOf(putGrid),
      'arc',
      () => {
        animationLayer.playEffect(type || 'born', putGrid.center);
        if (type) uiSound.play(AudioPath.BUFF_CLAIM);
      },
    );
  }

  /** An item that found no free cell flies to where it waits, once `isReady` has settled. */
  async flyToWaitingPlace(
    item: BaseItem,
    from: Readonly<Point>,
    isReady?: Promise<unknown>,
  ): Promise<void> {
    const { delegate } = this.board;
    const release = delegate?.excludeFromCount(item.itemId, 1);
    if (isReady) await isReady;
    if (rewardViews.isWaitingInLane(item.itemId)) tip('reward_in_lane');
    const button = delegate?.receiveWorldPositionForAnimation(item.itemId);
    if (button) await this.flyToScreenPoint(item, from, button);
    release?.();
  }

  /** It flies to a point of the screen. Settles when it is there, or when nobody can see it. */
  flyToScreenPoint(
    item: BaseItem,
    from: Readonly<Point>,
    screenPoint: Readonly<Point>,
    scale = 0.8,
  ): Promise<void> {
    const { animationLayer } = this.board;
    const to = this.board.toBoard(screenPoint);
    return animationLayer.flyToPoint(animationLayer.createItemView(item, from), to, 0.4, scale);
  }
}
