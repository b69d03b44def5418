import { PopupJudge } from '../../activities/popups/popup-judge';
import { BoardController } from '../../board/model/board-controller';
import type { Scope } from '../../core/port';
import {
  aimAtCells,
  findCellWhereItem,
  isBoardViewTop,
  isMainBoardTop,
  onlyOnce,
} from '../../guide/conditions';
import { GuideTrigger } from '../../guide/guide-trigger';
import { guideCheckers, guideMoments } from '../../guide/ports';
import { eventLesson } from '../common/event-lesson';
import { isEmptyBottle, isFullBottle } from './bottles';
import { FireflyController } from './firefly-controller';

const forest = () => FireflyController.instance;
const lesson = eventLesson(forest, 'FireflyRuleViewTask');
/**
 * Whether the pop-up with the rules was shown, or isn't needed any more. The first match is
 * introduced only after this pop-up.
 */
export const isRulesPopupDone = (): boolean => !PopupJudge.isStillDue('FireflyRuleViewTask');

/**
 * Aims the guide at a full bottle. Does nothing while the board is full, because the bottle's gifts
 * need free cells.
 */
const aimAtFullBottle = () =>
  !BoardController.getCurBoardData()?.gameBoard.isFull &&
  aimAtCells(findCellWhereItem(isFullBottle));
const openBottleLesson = lesson({
  // An emptied bottle is replaced by a larger one. So a player whose full bottle is above level 1
  // has already emptied a bottle.
  isKnown: () => !findCellWhereItem((item) => isFullBottle(item) && item.itemConfig.lv === 1),
  begins: aimAtFullBottle,
});

export function installGuides(scope: Scope): void {
  scope.provide(guideCheckers, {
    // This lesson announces the fireflies, so it is pointless after the first catch.
    FireflyBottleGetChecker: lesson({
      isKnown: () => forest().fireflyData.catchCount > 0,
      begins: () => aimAtCells(findCellWhereItem(isEmptyBottle)),
    }),
    FireflyCatchChecker: lesson({
      isKnown: () => forest().canJoinMatch,
      begins: () => aimAtCells(findCellWhereItem(isEmptyBottle)),
    }),
    FireflyBottleAchievedChecker: openBottleLesson,
    FireflyCatchWithFullBottleChecker: openBottleLesson,
    FireflyEventAppearChecker: lesson({
      begins: () =>
        aimAtCells(findCellWhereItem(({ payload }) => payload.firefly?.inEvent ?? false)),
    }),
    FireflyMatchAppearChecker: lesson({
      isKnown: () => !forest().fireflyData.awaitsFirstMatch,
      begins: () => isMainBoardTop() && forest().canJoinMatch,
    }),
    FireflyMatchBeginChecker: onlyOnce,
    FireflyFullBottleClickChecker: () =>
      forest().isActivityValid() && isBoardViewTop() && aimAtFullBottle(),
  });
  // Tries the lesson about the first bottle again. That bottle appears only once in a run, and the
  // lesson may have been impossible at that moment.
  scope.add(guideMoments.boardFocused, () => GuideTrigger.run('FireflyBottleGetChecker'));
  scope.add(guideMoments.boardIdle, () => GuideTrigger.run('FireflyFullBottleClickChecker'));
}
