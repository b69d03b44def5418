import type { BoardType } from '../../board/model/game-board-define';
import { GameBoardView } from '../../board/view/game-board-view';
import { tip } from '../../core/tips-manager';
import type { Point } from '../../engine';
import { claimItem } from '../claim-item';

/** As `putOnBoard`, and tells the player when there is no room. */
export function putOnBoardOrExplain(boardType: BoardType, itemId: string, from: Point): boolean {
  const isPut = putOnBoard(boardType, itemId, from) !== null;
  if (!isPut) tip('tishi_qpfull');
  return isPut;
}

/**
 * Takes an item out of the box before the player's eyes. Returns where on the screen it lies then, and
 * null when there was no room.
 */
export function putOnBoard(boardType: BoardType, itemId: string, from: Point): Point | null {
  const board = GameBoardView.of(boardType);
  const start = board?.toBoard(from) ?? from;
  const putGrid = claimItem(boardType, itemId, start);
  if (!putGrid) return null;
  if (putGrid.item) board?.moves.showPut({ item: putGrid.item, putGrid }, start);
  board?.changed();
  return board?.toScreen(putGrid.center) ?? from;
}
