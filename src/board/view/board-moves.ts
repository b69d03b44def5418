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
 * Animates items that appear on the board or leave it, after the board's data has changed. Points
 * are measured on the board, unless their name says otherwise.
 */
export class BoardMoves {
  constructor(private readonly board: GameBoardView) {}

  /** Shows what happened when an item was used: it disappears, or throws out its products. */
  showItemUse({ bornGrid, source, disappear, puts }: BornResult): void {
    const { board } = this;
    if (disappear && source) board.animationLayer.playVanishing(source, bornGrid.center);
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

  /**
   * Flies an item that found no free cell to the place where it waits. Starts only after `isReady`
   * has resolved.
   */
  async flyToWaitingPlace(
    item: BaseItem,
    from: Readonly<Point>,
    isReady?: Promise<unknown>,
  ): Promise<void> {
    const { delegate } = this.board;
    const release = delegate?.scrollToBoxAndDelayCount(item.itemId, 1);
    if (isReady) await isReady;
    if (rewardViews.isWaitingInLane(item.itemId)) tip('reward_in_lane');
    const button = delegate?.receiveWorldPositionForAnimation(item.itemId);
    if (button) await this.flyToScreenPoint(item, from, button);
    release?.();
  }

  /**
   * Flies an item to a point of the screen. Resolves when it arrives, or earlier if nobody can see
   * the flight any more.
   */
  flyToScreenPoint(
    item: BaseItem,
    from: Readonly<Point>,
    screenPoint: Readonly<Point>,
    scale = 0.8,
  ): Promise<void> {
    const { animationLayer } = this.board;
    const to = this.board.toBoard(screenPoint);
    return animationLayer.flyToPointAndRecycle(
      animationLayer.createItemView(item, from),
      to,
      0.4,
      scale,
    );
  }
}
