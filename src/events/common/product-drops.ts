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

/**
 * For `extraBornEvents`: returns the item, so that it appears together with a producer's product.
 * Returns nothing if it would take one of the board's last free cells.
 */
export function extraItemIfRoom(board: BoardType, itemId: string): ExtraItems[] {
  const hasRoom = BoardController.boardDatas.get(board)?.gameBoard.hasRoomToSpare;
  return hasRoom ? [{ type: ExtraBornType.NICE, itemIds: [itemId] }] : [];
}

export interface ProductDrop {
  readonly itemId: string;
  /** Energy that the player spends on average until one such item appears. */
  readonly energyPerDrop: number;
  /**
   * Set when the first item has appeared. While it isn't set, the next product brings the item for
   * certain.
   */
  readonly hadFirst?: RunFlag;
}

/**
 * Lets products on the main board sometimes bring an extra item. The more energy the player spends,
 * the greater the chance.
 */
export function installRandomDrops(
  scope: Scope,
  { itemId, energyPerDrop, hadFirst }: ProductDrop,
): void {
  let isDue = hadFirst?.isSet === false;
  scope.add(boardHooks.energySpent, (spent) => {
    isDue ||= random.next() < spent / energyPerDrop;
  });
  scope.add(BoardExtraBornController.extraBornEvents, (board) => {
    const drop = isDue && board === BoardType.MAIN ? extraItemIfRoom(board, itemId) : [];
    if (drop.length === 0) return [];
    isDue = false;
    if (hadFirst) hadFirst.isSet = true;
    return drop;
  });
}
