import type { BaseItem } from '../board/model/base-item';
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

/* Conditions that checkers are built from. A checker decides whether its guide may start. */

/**
 * The checker of a guide that comes only once. It needs no other condition, because its trigger
 * runs at the right moment.
 */
export const onlyOnce: GuideChecker = ({ notRun }) => notRun;

export const userLevel = (): number => PlayerManager.instance.userData.level;
/** Whether the player's level is low enough for the guides of the basics. */
export const isLevelInsideLimit = (): boolean => userLevel() <= tunables.guideLevelLimit;

export const completedOrderCount = (): number =>
  PlayerManager.instance.userData.taskData.getCompletedTasks().length;

export const isInLevelUp = (): boolean => Entry.require(UpLevelViewController).isViewVisible;

/**
 * Whether the player is looking at this page of the tab bar. While a window or the board of an
 * event covers the page, this is false.
 */
export function isPageInFront(page: AnyViewController | null | undefined): boolean {
  const top = Entry.require(TabBarManager).currentTabViewController?.topViewController;
  return top !== undefined && page === top && top.isFocused && !isPageCovered();
}
/**
 * Whether the game still shows what follows a purchase in a room, such as the windows of new
 * levels. They may open even after the player has left the room.
 */
const isBuilding = (): boolean =>
  RoomInfoProvider.currentRoomViewController?.isInRoomBuildProgress ?? false;

export const isBoardViewTop = (): boolean =>
  isPageInFront(curTabBarBoardViewController()) && !isBuilding();
/**
 * Whether the main board is in front. Guides that point at its strip need this, because the boards
 * of a cup and of the kitchen have their own strips.
 */
export const isMainBoardTop = (): boolean =>
  BoardController.curBoardType === BoardType.MAIN && isBoardViewTop();
/**
 * Whether the room's page is in front. This is false while the game still shows what follows a
 * purchase in the room.
 */
export const isRoomViewTop = (): boolean =>
  isPageInFront(RoomInfoProvider.currentRoomViewController) && !isBuilding();

/**
 * Creates a checker for a guide that teaches the basics. The guide starts only if `condition` is
 * met, the board is in front, and the player's level is low enough.
 */
export const boardChecker =
  (
    condition: (guide: { readonly notRun: boolean }, board: BoardData) => boolean | GuideAim,
  ): GuideChecker =>
  (guide) => {
    const board = BoardController.getCurBoardData();
    return !!board && isLevelInsideLimit() && isBoardViewTop() && condition(guide, board);
  };

export const findCellWhereItem = (test: (item: BaseItem) => boolean): GameBoardGrid | undefined =>
  BoardController.getCurBoardData()?.gameBoard.boardGrids.find(
    ({ freeItem }) => freeItem && test(freeItem),
  );

export const toGuideLocation = ({ vector: { x, y } }: GameBoardGrid): string =>
  `BoardGrid_${x}_${y}`;

/**
 * Returns the `GuideAim` that makes an interrupted lesson continue at `row`. This is for lessons
 * whose first steps change the conditions under which they start. Returns false if `row` is false
 * or the lesson has never started on this device.
 */
export const aimToResumeAt = (checker: CheckerName, row: string | false): GuideAim | false =>
  row !== false && GuideManager.instance.hasStartedOnDevice(checker) && { from: row };

/**
 * Returns the `GuideAim` with which a checker lets its guide start and point at these cells.
 * Returns false if one of them is missing, so that the guide doesn't start.
 */
export const aimAtCells = (...cells: readonly (GameBoardGrid | undefined)[]): GuideAim | false =>
  cells.length > 0 && cells.every((cell) => !!cell) && { locations: cells.map(toGuideLocation) };
