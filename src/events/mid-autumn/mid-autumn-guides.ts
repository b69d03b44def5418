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

/** The lesson of the mini board, for a player with one waiting item and with two. */
const boardLessons = ['MidAutumnMiniBoardCheck', 'MidAutumnDoubleClickMiniBoardCheck'] as const;

const moonsToPlace = () => MidAutumnController.instance.userMiniBoardData.unclaimedData.count;

/** As the lessons find the board: nothing was merged yet. */
const isBoardUntouched = (): boolean =>
  [2, 3].every((x) => {
    const { board } = MidAutumnController.instance.userMiniBoardData;
    return board?.gameBoard.gridAt({ x, y: 0 })?.item?.itemId === BASE_ITEM_ID;
  });

const hasLessonBegun = (): boolean =>
  boardLessons.some((lesson) => GuideManager.instance.hasStartedOnDevice(lesson));

/** The lesson that the board asks for, or the rest of one that broke off. */
function dueLesson() {
  const lesson = isBoardUntouched() ? boardLessons[moonsToPlace() - 1] : undefined;
  const isCutShort = hasLessonBegun() && (moonsToPlace() === 0 || !isBoardUntouched());
  return lesson ?? (isCutShort ? boardLessons[0] : undefined);
}

/** All moons were placed, or also merged, before the lesson broke off. */
function firstStep(): true | { readonly from: string } {
  if (!isBoardUntouched()) return { from: '210100' };
  return moonsToPlace() > 0 || { from: '210098' };
}

/** Whoever has had one of them needs none of the event's guides. */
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
      const board = GameBoardView.of(BoardType.AUTUMN);
      return board && gridRectAt(board, { x: Number(x), y: Number(y) });
    },
  });
}

/** The window has opened. */
export function checkMiniBoardGuide(): void {
  const lesson = dueLesson();
  if (lesson) GuideTrigger.run(lesson);
  else GuideManager.instance.finishGuide('MidAutumnMiniBoardCheck');
}
