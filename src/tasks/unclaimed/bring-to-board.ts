import type { BoardType } from '../../board/model/game-board-define';
import { GameBoardView } from '../../board/view/game-board-view';
import { tip } from '../../core/tips-manager';
import type { Point } from '../../engine';
import { claimUnclaimedItem } from '../claim-item';

/**
 * Does the same as `takeUnclaimedToBoard`, and tells the player if the board has no room. Returns
 * whether the item is on the board.
 */
export function takeUnclaimedOrExplain(boardType: BoardType, itemId: string, from: Point): boolean {
  const isPut = takeUnclaimedToBoard(boardType, itemId, from) !== null;
  if (!isPut) tip('tishi_qpfull');
  return isPut;
}

/**
 * Takes an item out of the box of unclaimed items and shows how it moves to the board. Returns its
 * new position on the screen, or null if there was no room.
 */
export function takeUnclaimedToBoard(board: BoardType, itemId: string, from: Point): Point | null {
  const view = GameBoardView.findByType(board);
  const start = view?.toBoard(from) ?? from;
  const putGrid = claimUnclaimedItem(board, itemId, start);
  if (!putGrid) return null;
  if (putGrid.item) view?.moves.flyToPlace({ item: putGrid.item, putGrid }, start);
  view?.showChanges();
  return view?.toScreen(putGrid.center) ?? from;
}
