/*
 * Connects the guides to the rest of the game. During install, it fills the tables in which the
 * guide manager finds checkers and the steps find their locations and actions. It also gives the
 * board, rooms, tabs and tasks functions that ask about guides or start them. Nothing is stored
 * here, so a caller gets the state at the time of the call.
 */
import { guideState } from '../board/model/ports';
import { boardViewHooks } from '../board/view/ports';
import { defineFeature } from '../core/define-feature';
import { Entry } from '../core/entry';
import { startHooks } from '../core/ports';
import { playerPorts } from '../player/ports';
import { roomPorts } from '../rooms/ports';
import { popupObstacles } from '../rooms/screen-obstacles';
import { taskPorts } from '../tasks/ports';
import { mainPorts } from '../ui/main/ports';
import { tabPorts } from '../ui/tabs/ports';
import { boardActions } from './actions/board-actions';
import { orderActions } from './actions/order-actions';
import { screenActions } from './actions/screen-actions';
import { basicCheckers } from './checkers';
import { isRoomViewTop } from './conditions';
import type { CheckerName } from './guide-defines';
import { GuideDirector, tryStartBoardHint } from './guide-director';
import { isBeginner, isGuideDue, isGuideRunning, isLessonRunning } from './guide-gates';
import { GuideManager } from './guide-manager';
import { GuideTrigger } from './guide-trigger';
import { boardLocations } from './locations/board-locations';
import { orderLocations } from './locations/order-locations';
import { screenLocations } from './locations/screen-locations';
import { guideActions, guideCheckers, guideLocations } from './ports';
import { TutorialViewController } from './tutorial-view-controller';

/** The guides of the board, the orders and the rooms, and the overlay that shows all guides. */
export const guideFeature = defineFeature({
  screens: {
    managers: [GuideManager],
    controllers: [TutorialViewController, GuideDirector],
    views: { TutorialView: () => import('./overlay/tutorial-view') },
    install(scope) {
      scope.provide(guideCheckers, basicCheckers);
      // `GuideData` takes the part of a row's text before the first "_" and appends "Location", so
      // "Item" finds `ItemLocation`. A kind without a key here is skipped. If two tables had the
      // same key, the later one would win.
      scope.provide(guideLocations, { ...boardLocations, ...orderLocations, ...screenLocations });
      scope.provide(guideActions, { ...boardActions, ...orderActions, ...screenActions });

      scope.add(startHooks.beginRookieGuide, GuideTrigger.checkRookieGuide);
      scope.add(startHooks.warmUp, () => Entry.require(TutorialViewController).preload());
      // A running guide counts as the next step. Without this check, a hint of higher priority
      // could replace the running one.
      scope.add(boardViewHooks.showNextStep, () => isGuideRunning() || tryStartBoardHint());
      scope.add(
        boardViewHooks.offerEnergy,
        () => GuideTrigger.checkBuyEnergyGuide() || GuideManager.instance.isExecuteForceGuide(),
      );
      scope.provide(roomPorts, {
        checkMainBuildRoomGuide: () => Entry.require(GuideDirector).hintAtNextRoomObject(),
        checkRoomPuzzleGuide: (turn) =>
          turn === 1
            ? GuideTrigger.checkFirstRoomPuzzleGuide()
            : GuideTrigger.checkSecondRoomPuzzleGuide(),
      });
      // The second condition covers the time before the first guide starts. After an interruption,
      // that guide isn't due for 60 seconds, after a second one for 240, so it holds back no
      // pop-ups then.
      scope.provide(popupObstacles, {
        'a lesson runs': () => isLessonRunning() || isGuideDue('RookieGuideChecker'),
      });

      scope.provide(playerPorts, {
        hasRookieGuide: () => true,
        isInRookieGuide: () => GuideManager.instance.isInRookieChecker(),
      });
      scope.provide(mainPorts, { isRookieGuideDue: () => isGuideDue('RookieGuideChecker') });
      scope.provide(tabPorts, {
        // The cast skips the type check. A name without a checker is simply not due.
        isGuideDue: (checker) => isGuideDue(checker as CheckerName),
        // The player may have gone elsewhere while the tab was opening.
        startGuide: (checker) => void (isRoomViewTop() && GuideTrigger.run(checker as CheckerName)),
      });
      scope.provide(taskPorts, { isBeginner });
      // `isExecuting` is also true during a hint, not just during a lesson.
      scope.provide(guideState, {
        isExecuting: isGuideRunning,
        wantsBubble: () => isGuideDue('BubbleChecker'),
        hasFreeSpeedUp: (item) => Entry.require(GuideDirector).hasFreeSpeedUp(item),
      });
    },
  },
});
