import { BoardController } from '../board/model/board-controller';
import { BoardType } from '../board/model/game-board-define';
import { BaseBoardViewController } from '../board/view/screens/board-page';
import {
  curBoardViewController,
  curTabBarBoardViewController,
} from '../board/view/screens/current-board';
import { Entry } from '../core/entry';
import { RoomInfoProvider } from '../rooms/model/room-info-provider';
import type { AnyViewController } from '../ui';
import { TabBarManager } from '../ui/tabs/tab-bar-manager';

/* These functions say on which page the player is, even if a window covers it. */

/**
 * Whether the player is at a board: the main board, the board of the cup, or an event's board that
 * covers another page.
 */
export const isInBoard = (): boolean =>
  isEventBoardOpen() || isInFront(curTabBarBoardViewController());
export const isAtBoard = (...boards: readonly BoardType[]): boolean =>
  isInBoard() && boards.some((board) => board === BoardController.curBoardType);
export const isInRoom = (): boolean => isInFront(RoomInfoProvider.currentRoomViewController);

/** Whether the player is in the main game's room or at one of its boards, such as the kitchen's. */
export const isInMainRoomOrBoard = (): boolean =>
  Entry.require(TabBarManager).isInMainModule && (isInBoard() || isInRoom());

/**
 * Leads the player to the main board, even from a cup or an event. Does nothing if the player is
 * already at one of the boards in `unlessAt`.
 */
export function goToMainBoard(unlessAt: readonly BoardType[] = [BoardType.MAIN]): void {
  if (!isAtBoard(...unlessAt)) Entry.require(TabBarManager).jumpToMainBoard();
}

function isEventBoardOpen(): boolean {
  const board = curBoardViewController();
  return board instanceof BaseBoardViewController && board.isViewVisible;
}

function isInFront(page: AnyViewController | null | undefined): boolean {
  const front = Entry.require(TabBarManager).currentTabViewController?.topViewController;
  return front !== undefined && page === front && front.isFocused;
}
