import { BoardController } from '../board/model/board-controller';
import type { BoardData } from '../board/model/board-data';
import { BoardType } from '../board/model/game-board-define';
import { ProduceItem } from '../board/model/produce-item';
import { wareHouse } from '../board/model/ware-house';
import { MakeableItems } from './makeable-items';
import { unclaimedItemBoxes } from './ports';
import { Stock } from './stock';

export const boardOf = (type: BoardType): BoardData | undefined =>
  BoardController.boardDatas.get(type);

/** Returns the items that the player can deliver on a board, including those in the warehouse. */
export function stockWithWarehouse(board: BoardData): Stock {
  return new Stock(board, wareHouse.allSlots);
}

/**
 * Returns what the player can make on the main board right now. Empty producers don't count,
 * because they have to refill first.
 */
export function makeableNowOnMainBoard(): MakeableItems {
  const items = boardOf(BoardType.MAIN)?.gameBoard.freeItems ?? [];
  const awake = items.filter((item) => !(item instanceof ProduceItem && item.isWaitingForRefill));
  return new MakeableItems(new Set(awake.map(({ itemId }) => itemId)));
}

/**
 * Returns what the player can make for a board with its free items, its box of unclaimed items and
 * the warehouse.
 */
export function makeableByPlayer(board = BoardType.MAIN): MakeableItems {
  const items = boardOf(board)?.gameBoard.freeItems ?? [];
  const waiting = unclaimedItemBoxes[board]?.()?.datas ?? [];
  const stored = wareHouse.allSlots.flatMap(({ itemData }) => itemData?.id ?? []);
  return new MakeableItems(
    new Set([...items, ...waiting].map(({ itemId }) => itemId).concat(stored)),
  );
}
