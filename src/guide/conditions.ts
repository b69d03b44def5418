import { BoardController } from '../board/model/board-controller';
import type { BoardData } from '../board/model/board-data';
import { BoardType } from '../board/model/game-board-define';
import type { GameBoardGrid } from '../board/model/game-board-grid';
import { curTabBarBoardViewController } from '../board/view/screens/current-board';
import { tunables } from '../config/tunables';
import { Entry } from '../core/entry';
import { PlayerManager } from '../player/player-manager';
import { RoomInfoProvider } from '../rooms/model/room-info-provider';
import { isPageCovered } from '../rooms/screen-obstacles';
import type { AnyViewController } from '../ui';
import { UpLevelViewController } from '../ui/level/up-level-view-controller';
import { TabBarManager } from '../ui/tabs/tab-bar-manager';
import type { GuideAim } from './guide-data';
import type { CheckerName } from './guide-defines';
import { GuideManager } from './guide-manager';
import type { GuideChecker } from './ports';

/*
 * What checkers are made of.
 */

/** The whole condition of a guide that comes once, at the moment that its trigger chooses. */
export const onlyOnce: GuideChecker = ({ notRun }) => notRun;

export const userLevel = (): number => PlayerManager.instance.userData.level;
/** The guides of the basics may still come. */
export const isLevelInsideLimit = (): boolean => userLevel() <= tunables.guideLevelLimit;

/** In the player's whole life. */
export const completedOrders = (): number =>
  PlayerManager.instance.userData.taskData.getCompletedTasks().length;

export const isInLevelUp = (): boolean => Entry.require(UpLevelViewController).isViewVisible;

/** The player looks at that page of the tab bar, and neither a window nor an event's board lies over it. */
export function isPageInFront(page: AnyViewController | null | undefined): boolean {
  const top = Entry.require(TabBarManager).currentTabViewController?.topViewController;
  return top !== undefined && page === top && top.isFocused && !isPageCovered();
}
/** More windows follow when something was built, also after the player has left the room. */
const isBuilding = (): boolean =>
  RoomInfoProvider.currentRoomViewController?.isInRoomBuildProgress ?? false;

export const isBoardViewTop = (): boolean =>
  isPageInFront(curTabBarBoardViewController()) && !isBuilding();
/** For what points into the main board's strip: a cup and a kitchen have strips of their own. */
export const isMainBoardTop = (): boolean =>
  BoardController.curBoardType === BoardType.MAIN && isBoardViewTop();
export const isRoomViewTop = (): boolean =>
  isPageInFront(RoomInfoProvider.currentRoomViewController) && !isBuilding();

/** A checker of the basics: it needs the board in front, and a level up to the limit. */
export const boardChecker =
  (
    condition: (guide: { readonly notRun: boolean }, board: BoardData) => boolean | GuideAim,
  ): GuideChecker =>
  (guide) => {
    const board = BoardController.getCurBoardData();
    return !!board && isLevelInsideLimit() && isBoardViewTop() && condition(guide, board);
  };

/** The first cell of the board in front whose item can be moved and passes the test. */
export const findCell = (
  test: (item: NonNullable<GameBoardGrid['freeItem']>) => boolean,
): GameBoardGrid | undefined =>
  BoardController.getCurBoardData()?.gameBoard.boardGrids.find(
    ({ freeItem }) => freeItem && test(freeItem),
  );

export const cellText = ({ vector: { x, y } }: GameBoardGrid): string => `BoardGrid_${x}_${y}`;

/**
 * For a lesson whose first steps change what it begins with: if it was cut short, it goes on at that
 * row. A checker returns this in place of `true`.
 */
export const resumeAt = (checker: CheckerName, row: string | false): GuideAim | false =>
  row !== false && GuideManager.instance.hasStartedOnDevice(checker) && { from: row };

/** A checker's yes that points its guide at these cells; no, when one of them is missing. */
export const pointAtCells = (...cells: readonly (GameBoardGrid | undefined)[]): GuideAim | false =>
  cells.length > 0 && cells.every((cell) => !!cell) && { locations: cells.map(cellText) };
