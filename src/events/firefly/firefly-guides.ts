import { PopupJudge } from '../../activities/popups/popup-judge';
import { BoardController } from '../../board/model/board-controller';
import type { Scope } from '../../core/port';
import { aimAt, findCell, isBoardViewTop, isMainBoardTop, once } from '../../guide/conditions';
import { GuideTrigger } from '../../guide/guide-trigger';
import { guideCheckers, guideMoments } from '../../guide/ports';
import { eventLesson } from '../common/event-lesson';
import { isEmptyBottle, isFullBottle } from './bottles';
import { FireflyController } from './firefly-controller';

const forest = () => FireflyController.instance;
const lesson = eventLesson(forest, 'FireflyRuleViewTask');
/** The window that tells of the forest goes first. */
export const isRulesPopupDone = (): boolean => !PopupJudge.isToCome('FireflyRuleViewTask');

/** Its gifts can be taken now: a full board has no room for them. */
const aimAtFullBottle = () =>
  !BoardController.getCurBoardData()?.gameBoard.isFull && aimAt(findCell(isFullBottle));
const openBottleLesson = lesson({
  // Each that was emptied has left a larger one.
  isKnown: () => !findCell((item) => isFullBottle(item) && item.itemConfig.lv === 1),
  begins: aimAtFullBottle,
});

export function installGuides(scope: Scope): void {
  scope.provide(guideCheckers, {
    // It tells who will come.
    FireflyBottleGetChecker: lesson({
      isKnown: () => forest().fireflyData.catchCount > 0,
      begins: () => aimAt(findCell(isEmptyBottle)),
    }),
    FireflyCatchChecker: lesson({
      isKnown: () => forest().canJoinMatch,
      begins: () => aimAt(findCell(isEmptyBottle)),
    }),
    FireflyBottleAchievedChecker: openBottleLesson,
    FireflyCatchWithFullBottleChecker: openBottleLesson,
    FireflyEventAppearChecker: lesson({
      begins: () => aimAt(findCell(({ payload }) => payload.firefly?.inEvent ?? false)),
    }),
    FireflyMatchAppearChecker: lesson({
      isKnown: () => !forest().fireflyData.awaitsFirstMatch,
      begins: () => isMainBoardTop() && forest().canJoinMatch,
    }),
    FireflyMatchBeginChecker: once,
    FireflyFullBottleClickChecker: () =>
      forest().isActivityValid() && isBoardViewTop() && aimAtFullBottle(),
  });
  // The first bottle of a run is given only once.
  scope.add(guideMoments.boardFocused, () => GuideTrigger.run('FireflyBottleGetChecker'));
  scope.add(guideMoments.boardIdle, () => GuideTrigger.run('FireflyFullBottleClickChecker'));
}
