import { BoardType } from '../../board/model/game-board-define';
import { gridRectAt } from '../../board/view/board-queries';
import { GameBoardView } from '../../board/view/game-board-view';
import { Entry } from '../../core/entry';
import type { Scope } from '../../core/port';
import { isMainBoardTop } from '../../guide/conditions';
import { GuideManager } from '../../guide/guide-manager';
import { GuideTrigger } from '../../guide/guide-trigger';
import { guideCheckers, guideLocations } from '../../guide/ports';
import { MidAutumnController } from './mid-autumn-controller';
import { MidAutumnActivityViewController } from './mid-autumn-windows';
import { BASE_ITEM_ID } from './user-mini-board-data-model';

/**
 * The lesson about the mini board: one version for a player with one waiting moon, and one for two.
 */
const boardLessons = ['MidAutumnMiniBoardCheck', 'MidAutumnDoubleClickMiniBoardCheck'] as const;

const moonsToPlace = () => MidAutumnController.instance.userMiniBoardData.unclaimedData.count;

/** Whether nothing has been merged on the mini board yet. The lessons only fit such a board. */
const isBoardUntouched = (): boolean =>
  [2, 3].every((x) => {
    const { board } = MidAutumnController.instance.userMiniBoardData;
    return board?.gameBoard.gridAt({ x, y: 0 })?.item?.itemId === BASE_ITEM_ID;
  });

const hasLessonBegun = (): boolean =>
  boardLessons.some((lesson) => GuideManager.instance.hasStartedOnDevice(lesson));

/**
 * Returns the lesson to start now, if any. As long as nothing has been merged on the mini board,
 * that is the lesson for the number of waiting moons.
 *
 * If the player has begun a lesson before, and has since placed all moons or merged some, returns
 * the first lesson. Whichever lesson was interrupted, the first one continues it, because it can
 * begin at a later step (see `firstStep`).
 */
function dueLesson() {
  const lesson = isBoardUntouched() ? boardLessons[moonsToPlace() - 1] : undefined;
  const isCutShort = hasLessonBegun() && (moonsToPlace() === 0 || !isBoardUntouched());
  return lesson ?? (isCutShort ? boardLessons[0] : undefined);
}

/**
 * Returns where the lesson begins. After an interruption, it skips what the player has already
 * done: placing all moons, or also merging them.
 */
function firstStep(): true | { readonly from: string } {
  if (!isBoardUntouched()) return { from: '210100' };
  return moonsToPlace() > 0 || { from: '210098' };
}

/**
 * Whether the player hasn't finished any of the event's lessons yet. After the first finished
 * lesson, the event's guides are no longer needed.
 */
const isNewcomer = (): boolean =>
  !boardLessons.some((lesson) => GuideManager.instance.isGuideCheckerExecuted(lesson));

function shownWindow() {
  const { view } = Entry.require(MidAutumnActivityViewController);
  return view?.isActive() ? view : undefined;
}

export function installGuides(scope: Scope): void {
  scope.provide(guideCheckers, {
    MidAutumnMergeChecker: ({ notRun }) => notRun && isNewcomer() && isMainBoardTop(),
    MidAutumnMiniBoardCheck: () => isNewcomer() && firstStep(),
    MidAutumnDoubleClickMiniBoardCheck: isNewcomer,
  });
  scope.provide(guideLocations, {
    MidAutumnJoinBoardLocation: () => shownWindow()?.guideRect('add'),
    MidAutumnContinueLocation: () => shownWindow()?.guideRect('continue'),
    MidAutumnProgressLocation: () => shownWindow()?.guideRect('progress'),
    MidAutumnCollectLocation: () => shownWindow()?.guideRect('collect'),
    MidAutumnBoardGridLocation(x = '0', y = '0') {
      const board = GameBoardView.findByType(BoardType.AUTUMN);
      return board && gridRectAt(board, { x: Number(x), y: Number(y) });
    },
  });
}

/**
 * Called when the mini board's window has opened. Starts the lesson that fits the items on the
 * board, or marks the first lesson as done if none fits.
 */
export function startOrSkipLesson(): void {
  const lesson = dueLesson();
  if (lesson) GuideTrigger.run(lesson);
  else GuideManager.instance.finishGuide('MidAutumnMiniBoardCheck');
}
