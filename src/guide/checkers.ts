import { BoardController } from '../board/model/board-controller';
import type { BoardData } from '../board/model/board-data';
import { GameBoardBubble } from '../board/model/game-board-bubble';
import { BoardType } from '../board/model/game-board-define';
import { player } from '../board/model/ports';
import { BoxProduceItem } from '../board/model/produce-item';
import { wareHouse } from '../board/model/ware-house';
import {
  anyNormalGridExceptProduceItem,
  findGuideGrids,
  findGuideProduceGrids,
} from '../board/view/board-queries';
import { ThemeViewOpened } from '../board/view/screens/theme/theme-view-controller';
import { Entry } from '../core/entry';
import { PlayerManager } from '../player/player-manager';
import { PlayerPrefs } from '../player/player-prefs';
import { RoomInfoProvider } from '../rooms/model/room-info-provider';
import { roomPuzzles } from '../rooms/model/room-puzzles';
import { RoomPuzzleViewController } from '../rooms/puzzle/room-puzzle-view-controller';
import { unclaimedItemsFor } from '../tasks/claim-item';
import { TaskManager } from '../tasks/task-manager';
import {
  aimAtCells,
  aimToResumeAt,
  boardChecker,
  completedOrderCount,
  findCellWhereItem,
  isBoardViewTop,
  isInLevelUp,
  isLevelInsideLimit,
  isRoomViewTop,
  toGuideLocation,
  userLevel,
} from './conditions';
import type { CheckerName } from './guide-defines';
import { GuideManager } from './guide-manager';
import type { GuideChecker } from './ports';

const POTTED_PLANT = '10004';
const SMALL_TREE = '10005';
const GIFT_BOX = '10183';
const LUCKY_STAR = '10229';
const MIXING_BOWL = '10034';

const puzzles = () => Entry.require(RoomPuzzleViewController);
const canBuild = () => RoomInfoProvider.mainRoom.hasRoomObjectCanUnlock;
const openOrders = () => TaskManager.instance.getSortAllDoingTasks();
const canDeliver = () => openOrders()[0]?.checkTaskComplete() ?? false;
const isOnBoard = (itemId: string) =>
  findCellWhereItem((item) => item.itemId === itemId) !== undefined;

function isRookie(): boolean {
  const { checkNovice, noviceGuideOver } = PlayerManager.instance.userData.playerData;
  return checkNovice && !noviceGuideOver;
}

const isRoomAtRest = (): boolean =>
  isRoomViewTop() && isLevelInsideLimit() && !puzzles().isViewVisible && !isInLevelUp();

const isInPuzzle = (): boolean => roomPuzzles.hasUnfinishedPuzzle && puzzles().isViewVisible;

/**
 * Returns the row at which an interrupted lesson about the second plant continues. Returns false if
 * nothing of it is left to do. The lesson gives a gift box, and must not give another one if the
 * first has left the board.
 */
function rowToResumePlantLesson(): string | false {
  if (!player.hasDiscovered(GIFT_BOX)) return isOnBoard(SMALL_TREE) ? '210016' : '210015';
  const closedBox = findCellWhereItem(
    (item) => item.itemId === GIFT_BOX && item instanceof BoxProduceItem && !item.canProduce,
  );
  return closedBox !== undefined && '210017';
}

/**
 * Returns where the guide about a full board points: at an item that the player can spare, and at
 * the warehouse. Returns false if the guide isn't due.
 */
function aimAtWareHouse(board: BoardData | undefined) {
  if (board?.boardType !== BoardType.MAIN || !board.gameBoard.isFull || wareHouse.isFull) {
    return false;
  }
  const cell = anyNormalGridExceptProduceItem(board);
  return !!cell && { locations: [toGuideLocation(cell), 'WareHouse'] };
}

/** The conditions under which the guides of the board, the orders and the rooms may start. */
export const basicCheckers = {
  // ---- lessons, which come only once ----

  RookieGuideChecker: isRookie,
  /**
   * If the app was closed during this lesson, the lesson starts again, unless the player has
   * already done the next lesson.
   */
  FirstCompleteTaskChecker: boardChecker(
    () =>
      completedOrderCount() === 0 &&
      canDeliver() &&
      !GuideManager.instance.isGuideCheckerExecuted('FirstBuildRoomChecker'),
  ),
  FirstBuildRoomChecker: boardChecker(
    ({ notRun }) => notRun && completedOrderCount() === 2 && canBuild(),
  ),
  UnclaimedItemChecker: boardChecker(
    ({ notRun }, { gameBoard }) =>
      notRun &&
      userLevel() === 2 &&
      !gameBoard.isFull &&
      (unclaimedItemsFor(BoardType.MAIN).some(({ itemId }) => itemId === POTTED_PLANT)
        ? isOnBoard(POTTED_PLANT)
        : aimToResumeAt('UnclaimedItemChecker', rowToResumePlantLesson())),
  ),
  EnergyUseChecker: boardChecker(({ notRun }) => notRun && isOnBoard(LUCKY_STAR)),
  ProduceItemDetailChecker: boardChecker(({ notRun }) => notRun && isOnBoard(MIXING_BOWL)),
  ProduceItemSpeedUpChecker: boardChecker(({ notRun }) => notRun),
  BubbleChecker: ({ notRun }) => notRun && GameBoardBubble.hasFreeBubble && isBoardViewTop(),
  ForceWareHouseChecker: ({ notRun }) =>
    notRun &&
    userLevel() >= 3 &&
    userLevel() <= 6 &&
    isBoardViewTop() &&
    (wareHouse.hasAnyItemInWareHouse
      ? aimToResumeAt('ForceWareHouseChecker', '210111')
      : aimAtWareHouse(BoardController.getCurBoardData())),
  /** Lets the guide point at the right choice of the open puzzle. */
  RoomFirstPuzzleChecker({ notRun }) {
    if (!notRun || !isInPuzzle()) return false;
    const step = [`RoomPuzzle_${puzzles().rightChoiceNumber}`];
    return { locations: step, action: step };
  },
  RoomSecondPuzzleChecker: ({ notRun }) => notRun && isInPuzzle(),
  ThemeChecker: ({ notRun }) => notRun && !PlayerPrefs.getBool(ThemeViewOpened, false),

  // ---- hints, which come whenever a beginner hesitates ----

  BuildRoomChecker: boardChecker(() => canBuild() && openOrders().length === 0),
  BuildRoomPromptChecker: boardChecker(canBuild),
  WareHouseChecker: boardChecker((_, board) => aimAtWareHouse(board)),
  CompleteTaskChecker: boardChecker(canDeliver),
  MergeChecker: boardChecker((_, board) => aimAtCells(...findGuideGrids(board))),
  BornChecker: boardChecker((_, board) => aimAtCells(...findGuideProduceGrids(board))),
  MainRoomToBoardChecker: () => isRoomAtRest() && !isRookie(),
  MainRoomBuildChecker: () => isRoomAtRest() && canBuild(),
} satisfies Partial<Record<CheckerName, GuideChecker>>;
