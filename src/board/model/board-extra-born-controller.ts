import { hook } from '../../core/port';
import type { BornActivityData, BornResult } from './born-result';
import type { BoardType } from './game-board-define';
import type { ExtraBornType } from './item-define';
import type { ProduceItem } from './produce-item';

export interface ExtraItems {
  readonly type: ExtraBornType;
  readonly itemIds: readonly string[];
}

/** Where live events have a say in products that cost energy. */
export class BoardExtraBornController {
  /** May put another item in the place of `bornItem`, and name more that come along. */
  static readonly extraBornEvents =
    hook<(board: BoardType, result: BornResult) => readonly ExtraItems[]>('board.extraBornEvents');

  static readonly bornActivityDataEvents = hook<
    (board: BoardType, producer: ProduceItem) => readonly BornActivityData[]
  >('board.bornActivityDataEvents');
}
