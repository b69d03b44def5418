import { AudioPath } from '../../core/audio-path';
import type { Point } from '../../engine';
import type { BaseItem } from '../model/base-item';
import type { GameBoardGrid } from '../model/game-board-grid';
import { ExtraBornType } from '../model/item-define';
import { type PutResult, putItemInBoard, putItemInBoardManually } from '../model/move-items';
import { playSound } from './board-sounds';
import type { GameBoardView } from './game-board-view';

/**
 * Things come to the board and leave it. `put…` changes the board and shows it; `show…` only plays
 * what has happened to it already. Unless something else is said, points are those of the board.
 */
export class BoardMoves {
  constructor(private readonly board: GameBoardView) {}

  /** What finds no free cell waits in the box of unclaimed things. */
  putItemInBoard(item: BaseItem, from: Readonly<Point>): PutResult {
    const put = putItemInBoard(this.board.boardData, item, from);
    this.showPut(put, from);
    this.board.changed();
    return put;
  }

  /** On a full board it changes nothing, and the caller keeps the item. */
  putItemInBoardManually(item: BaseItem, from: Readonly<Point>): GameBoardGrid | null {
    const putGrid = putItemInBoardManually(this.board.boardData, item, from);
    if (!putGrid) return null;
    this.showPut({ item, putGrid }, from);
    this.board.changed();
    return putGrid;
  }

  showPut(
    { item, putGrid }: PutResult,
    from: Readonly<Point>,
    type: ExtraBornType = ExtraBornType.NONE,
  ): void {
    const { animationLayer, delegate } = this.board;
    if (!putGrid) {
      const button = delegate?.receiveWorldPositionForAnimation();
      if (button) void this.showTaken(item, from, button);
      return;
    }
    animationLayer.bring(animationLayer.take(item, from), this.board.cellOf(putGrid), 'arc', () => {
      animationLayer.play(type || 'born', putGrid.center);
      if (type) playSound(AudioPath.BUFF_CLAIM);
    });
  }

  /** It flies to a point of the screen. Settles when it is there, or when nobody can see it. */
  showTaken(
    item: BaseItem,
    from: Readonly<Point>,
    screenPoint: Readonly<Point>,
    scale = 0.8,
  ): Promise<void> {
    const { animationLayer } = this.board;
    const to = this.board.toBoard(screenPoint);
    return animationLayer.send(animationLayer.take(item, from), to, 0.4, scale);
  }
}
