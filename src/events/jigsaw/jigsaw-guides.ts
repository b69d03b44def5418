import { PopupJudge } from '../../activities/popups/popup-judge';
import { boardViewHooks } from '../../board/view/ports';
import type { Scope } from '../../core/port';
import { aimAt, findCell, isMainBoardTop } from '../../guide/conditions';
import { GuideTrigger } from '../../guide/guide-trigger';
import { nodeRect } from '../../guide/locations/screen-locations';
import { guideCheckers, guideLocations, guideMoments } from '../../guide/ports';
import { isJigsawBox, JigsawController } from './jigsaw-controller';

const jigsaw = () => JigsawController.instance;

/** Who has placed a piece needs no lesson. */
const canLearn = (): boolean =>
  jigsaw().isActivityValid() &&
  jigsaw().activityData.boards.length === 0 &&
  isMainBoardTop() &&
  !PopupJudge.isToCome('JigsawRuleViewTask');

const tryBoxGuide = (): boolean => jigsaw().hasWeights && GuideTrigger.run('JigsawBoxChecker');

/** The first box is opened, and the first piece placed. The entrance asks for the second lesson. */
export function installGuides(scope: Scope): void {
  scope.provide(guideCheckers, {
    JigsawBoxChecker: ({ notRun }) => notRun && canLearn() && aimAt(findCell(isJigsawBox)),
    JigsawPlaceChecker: ({ notRun }) => notRun && canLearn() && jigsaw().hasUnUse(),
  });
  scope.provide(guideLocations, {
    JigsawPieceLocation() {
      const point = jigsaw().points.find((one) => jigsaw().canPlace(one));
      return point ? nodeRect('JigsawView', `tray/${point}`) : null;
    },
  });
  scope.add(boardViewHooks.changed, tryBoxGuide);
  scope.add(guideMoments.boardFocused, tryBoxGuide);
}
