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

/*
 * On which page the player is, whatever lies over it.
 */

/** The main board, in a cup the cup's, or that of an event, which covers the page below it. */
export const isInBoard = (): boolean =>
  isEventBoardOpen() || isInFront(curTabBarBoardViewController());
export const isAtBoard = (...boards: readonly BoardType[]): boolean =>
  isInBoard() && boards.some((board) => board === BoardController.curBoardType);
export const isInRoom = (): boolean => isInFront(RoomInfoProvider.currentRoomViewController);

/** In the main game's room or at a board of it, as the kitchen's. */
export const isInMainRoomOrBoard = (): boolean =>
  Entry.require(TabBarManager).isInMainModule && (isInBoard() || isInRoom());

/** To the main board, also from a cup or an event's, unless the player is at one of `boards` already. */
export function goToMainBoard(boards: readonly BoardType[] = [BoardType.MAIN]): void {
  if (!isAtBoard(...boards)) Entry.require(TabBarManager).jumpToMainBoard();
}

function isEventBoardOpen(): boolean {
  const board = curBoardViewController();
  return board instanceof BaseBoardViewController && board.isViewVisible;
}

function isInFront(page: AnyViewController | null | undefined): boolean {
  const front = Entry.require(TabBarManager).currentTabViewController?.topViewController;
  return front !== undefined && page === front && front.isFocused;
}
