import { hook } from '../../core/port';
import type { BornActivityData, BornResult } from './born-result';
import type { BoardType } from './game-board-define';
import type { ExtraBornType } from './item-define';
import type { ProduceItem } from './produce-item';

export interface ExtraItems {
  readonly type: ExtraBornType;
  readonly itemIds: readonly string[];
}

/** Lets live events add to the products of producers that cost energy. */
export class BoardExtraBornController {
  /**
   * Listeners may replace the product in `result.bornItem`. They return further items, which are
   * then put on the board.
   */
  static readonly extraBornEvents =
    hook<(board: BoardType, result: BornResult) => readonly ExtraItems[]>('board.extraBornEvents');

  static readonly bornActivityDataEvents = hook<
    (board: BoardType, producer: ProduceItem) => readonly BornActivityData[]
  >('board.bornActivityDataEvents');
}
