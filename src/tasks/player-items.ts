import { BoardController } from '../board/model/board-controller';
import type { BoardData } from '../board/model/board-data';
import { BoardType } from '../board/model/game-board-define';
import { ProduceItem } from '../board/model/produce-item';
import { wareHouse } from '../board/model/ware-house';
import { PlayerManager } from '../player/player-manager';
import { Reach } from './reach';
import { Stock } from './stock';

export const boardOf = (type: BoardType): BoardData | undefined =>
  BoardController.boardDatas.get(type);

/** What the player can deliver on a board. */
export function stockOf(board: BoardData): Stock {
  return new Stock(board, wareHouse.allSlots);
}

/** What can be made on the main board at this moment, while some producers may rest. */
export function reachNow(): Reach {
  const items = boardOf(BoardType.MAIN)?.gameBoard.freeItems ?? [];
  const awake = items.filter((item) => !(item instanceof ProduceItem && item.isResting));
  return new Reach(new Set(awake.map(({ itemId }) => itemId)));
}

/** What the player can make for a board, whose box is the second argument. */
export function playerReach(
  board = BoardType.MAIN,
  box = PlayerManager.instance.userData.unclaimedData.unclaimedItemData,
): Reach {
  const items = boardOf(board)?.gameBoard.freeItems ?? [];
  return new Reach(
    new Set([
      ...items.map(({ itemId }) => itemId),
      ...wareHouse.allSlots.flatMap(({ itemData }) => itemData?.id ?? []),
      ...box.datas.map(({ itemId }) => itemId),
    ]),
  );
}
