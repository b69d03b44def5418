import { BoardController } from '../../board/model/board-controller';
import { BoardExtraBornController } from '../../board/model/board-extra-born-controller';
import { BoardType } from '../../board/model/game-board-define';
import { ExtraBornType } from '../../board/model/item-define';
import { boardHooks } from '../../board/model/ports';
import type { Scope } from '../../core/port';
import { random } from '../../engine';
import type { RunFlag } from './run-flag';

/** Free cells that a product needs to bring an item along; with fewer the item waits. */
const LEAST_ROOM = 4;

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
    if (!isDue || board !== BoardType.MAIN) return [];
    const cells = BoardController.boardDatas.get(board)?.gameBoard.boardGrids ?? [];
    if (cells.filter(({ item }) => !item).length < LEAST_ROOM) return [];
    isDue = false;
    if (hadFirst) hadFirst.isSet = true;
    return [{ type: ExtraBornType.NICE, itemIds: [itemId] }];
  });
}
