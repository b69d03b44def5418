import { announceChangeAndDiscoveries } from '../board/model/board-change';
import type { BoardType } from '../board/model/game-board-define';
import type { GameBoardGrid } from '../board/model/game-board-grid';
import { BoardEvent } from '../board/model/item-define';
import { ItemFactory } from '../board/model/item-factory';
import { putItemInBoardManually } from '../board/model/move-items';
import { EventManager } from '../core/event-manager';
import type { Point } from '../engine';
import { PlayerManager } from '../player/player-manager';
import type { UnclaimedData } from '../player/unclaimed-data';
import { boardOf } from './player-items';
import { unclaimedItemBoxes } from './ports';

export type WaitingItem = UnclaimedData['datas'][number];

/**
 * Returns the items that the player can take out of a board's box. An item that is missing from the
 * tables stays in the box, because the tables may be wrong only for a day.
 */
export const unclaimedItemsFor = (board: BoardType): WaitingItem[] =>
  (unclaimedItemBoxes[board]?.()?.datas ?? []).filter(({ itemId }) =>
    ItemFactory.createItem(itemId),
  );

/**
 * Moves an item from the box of unclaimed items to its board. Returns null and changes nothing if
 * the box lacks the item or the board has no free cell.
 */
export function claimUnclaimedItem(type: BoardType, id: string, from: Point): GameBoardGrid | null {
  const board = boardOf(type);
  const box = unclaimedItemBoxes[type]?.();
  const item = box?.countOf(id) ? ItemFactory.createItem(id) : null;
  const grid = board && item && putItemInBoardManually(board, item, from);
  if (!grid) return null;
  box?.takeItemWithId(id);
  PlayerManager.sync();
  EventManager.dispatch(BoardEvent.UpdateUnclaimedDisplayItem);
  announceChangeAndDiscoveries(board);
  return grid;
}
