/*
 * Teaches the player to open a box and then to place a piece. The lessons are provided as named
 * checkers within the given scope. Board changes and focus try the box lesson, and a location
 * tells the guide which piece in the tray to point at.
 */
import { boardViewHooks } from '../../board/view/ports';
import type { Scope } from '../../core/port';
import { aimAtCells, findCellWhereItem, isMainBoardTop } from '../../guide/conditions';
import { GuideTrigger } from '../../guide/guide-trigger';
import { revealAndMeasureNode } from '../../guide/locations/screen-locations';
import { guideCheckers, guideLocations, guideMoments } from '../../guide/ports';
import { passOf } from '../../passcard/model/pass-card-controller';
import { eventLesson } from '../common/event-lesson';
import { isJigsawBox, JigsawController } from './jigsaw-controller';

const jigsaw = () => JigsawController.instance;

const lesson = eventLesson(jigsaw, 'JigsawRuleViewTask');

const hasPlaced = (): boolean => {
  // `boards` is emptied when a picture is finished, so `finished` must count too. It also survives
  // the reset between runs, so someone with a finished picture isn't taught again.
  const { boards, finished } = jigsaw().activityData;
  return boards.length > 0 || finished > 0;
};
const hasOpenedBox = (): boolean => passOf('jigsaw').passCardValue > 0;

/**
 * Waits for the odds, because until then `canTakeJigsaw` refuses to open a box.
 */
const tryBoxGuide = (): boolean => jigsaw().areOddsKnown && GuideTrigger.run('JigsawBoxChecker');

/**
 * Installs two lessons: how to open the first box, and how to place the first piece. The second one
 * is started by the event's card in the row of order cards.
 */
export function installGuides(scope: Scope): void {
  scope.provide(guideCheckers, {
    JigsawBoxChecker: lesson({
      isKnown: () => hasOpenedBox() || hasPlaced(),
      begins: () => isMainBoardTop() && aimAtCells(findCellWhereItem(isJigsawBox)),
    }),
    JigsawPlaceChecker: lesson({
      isKnown: hasPlaced,
      // A wild piece alone doesn't start this lesson, as `hasUnUse` ignores it.
      begins: () => isMainBoardTop() && jigsaw().hasUnUse(),
    }),
  });
  scope.provide(guideLocations, {
    JigsawPieceLocation() {
      const pieceNumber = jigsaw().allPieceNumbers.find((one) => jigsaw().canPlace(one));
      // Null if no piece can be placed.
      return pieceNumber ? revealAndMeasureNode('JigsawView', `tray/${pieceNumber}`) : null;
    },
  });
  scope.add(boardViewHooks.changed, tryBoxGuide);
  scope.add(guideMoments.boardFocused, tryBoxGuide);
}
