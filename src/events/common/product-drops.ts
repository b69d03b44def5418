import type { RunFlag } from '../../activities/run-flag';
import { BoardController } from '../../board/model/board-controller';
import {
  BoardExtraBornController,
  type ExtraItems,
} from '../../board/model/board-extra-born-controller';
import { BoardType } from '../../board/model/game-board-define';
import { ExtraBornType } from '../../board/model/item-define';
import { boardHooks } from '../../board/model/ports';
import type { Scope } from '../../core/port';
import { random } from '../../engine';

/** For `extraBornEvents`: the item beside the product, or nothing when it would take a last cell. */
export function extraItemIfRoom(board: BoardType, itemId: string): ExtraItems[] {
  const hasRoom = BoardController.boardDatas.get(board)?.gameBoard.hasRoomToSpare;
  return hasRoom ? [{ type: ExtraBornType.NICE, itemIds: [itemId] }] : [];
}

export interface ProductDrop {
  readonly itemId: string;
  /** Energy for one, on average. */
  readonly cost: number;
  /** Set by the first drop, which then needs no luck. */
  readonly hadFirst?: RunFlag;
}

/** Each energy that is spent is a chance that a product on the main board brings the item along. */
export function dropWithProducts(scope: Scope, { itemId, cost, hadFirst }: ProductDrop): void {
  let isDue = hadFirst?.isSet === false;
  scope.add(boardHooks.energySpent, (spent) => {
    isDue ||= random.next() < spent / cost;
  });
  scope.add(BoardExtraBornController.extraBornEvents, (board) => {
    const drop = isDue && board === BoardType.MAIN ? extraItemIfRoom(board, itemId) : [];
    if (drop.length === 0) return [];
    isDue = false;
    if (hadFirst) hadFirst.isSet = true;
    return drop;
  });
}
