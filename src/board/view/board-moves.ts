import { AudioPath } from '../../core/audio-path';
import type { Point } from '../../engine';
import type { BaseItem } from '../model/base-item';
import { boardChanged } from '../model/board-change';
import type { BornResult } from '../model/born-result';
import type { GameBoardGrid } from '../model/game-board-grid';
import { ExtraBornType } from '../model/item-define';
import { ItemFactory } from '../model/item-factory';
import {
  type PutResult,
  putItemInBoard,
  putItemInBoardManually,
  takeItems,
} from '../model/move-items';
import { playSound } from './board-sounds';
import type { GameBoardView } from './game-board-view';

/** An item that comes from a point of the screen. */
export interface EventPut extends Readonly<Point> {
  readonly item?: BaseItem;
  readonly itemId?: string;
  /** A full board refuses it, where it would go to the unclaimed items otherwise. */
  readonly manual?: boolean;
}

export interface TakeRequest {
  readonly itemId: string;
  /** On the screen. */
  readonly position: Readonly<Point>;
}

/**
 * Items come to the board and leave it. `put…` changes the board and shows it; `show…` only plays
 * what has happened to it already. Unless something else is said, points are those of the board.
 */
export class BoardMoves {
  constructor(private readonly board: GameBoardView) {}

  /** What finds no free cell waits in the box of unclaimed items. */
  putItemInBoard(item: BaseItem, from: Readonly<Point>): PutResult {
    const put = putItemInBoard(this.board.boardData, item, from);
    this.showPut(put, from);
    this.endStep();
    return put;
  }

  /** On a full board it changes nothing, and the caller keeps the item. */
  putItemInBoardManually(item: BaseItem, from: Readonly<Point>): GameBoardGrid | null {
    const putGrid = putItemInBoardManually(this.board.boardData, item, from);
    if (!putGrid) return null;
    this.showPut({ item, putGrid }, from);
    this.endStep();
    return putGrid;
  }

  /** The same from a point of the screen. Returns whether the player has the item now. */
  putItemInBoardInsteadOfEvent({ item, itemId = '', manual = false, ...point }: EventPut): boolean {
    const put = item ?? ItemFactory.createItem(itemId);
    if (!put) return false;
    const from = this.board.toBoard(point);
    if (manual) return this.putItemInBoardManually(put, from) !== null;
    this.putItemInBoard(put, from);
    return true;
  }

  /**
   * Takes all of the items at once, or none. Settles when they have flown to their points of the
   * screen: whatever is given for them is given before that, in the same step.
   */
  takeItemsFromBoard(...requests: readonly TakeRequest[]): Promise<unknown> {
    const taken = takeItems(
      this.board.boardData,
      requests.map(({ itemId }) => itemId),
    );
    if (!taken) return Promise.reject(new Error('Not enough items in board.'));
    const flights = taken.map(({ item, grid }, index) =>
      this.showTaken(item, grid.center, (requests[index] as TakeRequest).position),
    );
    this.endStep();
    return Promise.all(flights);
  }

  /** An item gave something, or was used up. */
  showBorn({ bornGrid, source, disappear, puts }: BornResult): void {
    const { board } = this;
    if (disappear && source) board.animationLayer.vanish(source, bornGrid.center);
    else board.cellOf(bornGrid).itemView.play('produce');
    for (const put of puts) this.showPut(put, bornGrid.center, put.type);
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

  private endStep(): void {
    boardChanged(this.board.boardData);
    this.board.changed();
  }
}
