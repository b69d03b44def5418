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

/** All moons were placed, and then the lesson broke off. */
const cutShort = () =>
  moonsToPlace() === 0 && boardLessons.some((lesson) => GuideManager.instance.hasBegun(lesson))
    ? boardLessons[0]
    : undefined;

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
    MidAutumnMiniBoardCheck: () => isNewcomer() && (moonsToPlace() > 0 || { from: '210098' }),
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

/** The window has opened. The lessons need the board as it was at the start. */
export function checkMiniBoardGuide(): void {
  const { board } = MidAutumnController.instance.userMiniBoardData;
  const isUntouched = [2, 3].every(
    (x) => board?.gameBoard.gridAt({ x, y: 0 })?.item?.itemId === BASE_ITEM_ID,
  );
  const lesson = isUntouched && (boardLessons[moonsToPlace() - 1] ?? cutShort());
  if (lesson) GuideTrigger.run(lesson);
  else GuideManager.instance.finishGuide('MidAutumnMiniBoardCheck');
}
