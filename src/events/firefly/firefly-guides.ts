import { PopupJudge } from '../../activities/popups/popup-judge';
import type { BaseItem } from '../../board/model/base-item';
import { BoardController } from '../../board/model/board-controller';
import type { Scope } from '../../core/port';
import { aimAt, findCell, isBoardViewTop, isMainBoardTop, once } from '../../guide/conditions';
import { GuideTrigger } from '../../guide/guide-trigger';
import { type GuideChecker, guideCheckers, guideMoments } from '../../guide/ports';
import { isEmptyBottle, isFullBottle } from './bottles';
import { FireflyController } from './firefly-controller';

const forest = () => FireflyController.instance;
const isPlayed = () => forest().isActivityValid() && isBoardViewTop();
const isDue: GuideChecker = ({ notRun }) => notRun && isPlayed();
/** The window that tells of the forest goes first. */
export const isToldOf = (): boolean => !PopupJudge.isToCome('FireflyRuleViewTask');
const hasCaught = () => forest().fireflyData.catchCount > 0;

const pointingAt =
  (test: (item: BaseItem) => boolean): GuideChecker =>
  (guide) =>
    isDue(guide) && aimAt(findCell(test));

/** Its gifts can be taken now: a full board has no room for them. */
const aimAtFullBottle = () =>
  !BoardController.getCurBoardData()?.gameBoard.isFull && aimAt(findCell(isFullBottle));
const opensBottle: GuideChecker = (guide) => isDue(guide) && aimAtFullBottle();

export function installGuides(scope: Scope): void {
  scope.provide(guideCheckers, {
    // It tells who will come, and other lessons may have taken its turn.
    FireflyBottleGetChecker: (guide) =>
      isToldOf() && !hasCaught() && pointingAt(isEmptyBottle)(guide),
    FireflyCatchChecker: (guide) => isToldOf() && isDue(guide),
    FireflyBottleAchievedChecker: opensBottle,
    FireflyCatchWithFullBottleChecker: opensBottle,
    FireflyEventAppearChecker: pointingAt(({ payload }) => payload.firefly?.inEvent ?? false),
    FireflyMatchAppearChecker: (guide) => isDue(guide) && isMainBoardTop() && forest().canJoinMatch,
    FireflyMatchBeginChecker: once,
    FireflyFullBottleClickChecker: () => isPlayed() && aimAtFullBottle(),
  });
  // The first bottle of a run is given only once.
  scope.add(guideMoments.boardFocused, () => GuideTrigger.run('FireflyBottleGetChecker'));
  scope.add(guideMoments.boardIdle, () => GuideTrigger.run('FireflyFullBottleClickChecker'));
}
