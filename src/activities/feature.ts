/*
 * Connects the pop-up flow to the moments that can bring up pop-ups: the game start, a board
 * opening or closing, and a level-up. `install` adds handlers to hooks, fills ports through which
 * other features reach this one, and registers the pop-up tasks. A task tells with `predicate` or
 * `isDue` whether it is due, and with `fits`, if given, on which page it may run.
 */
import { boardPorts, boardViewHooks } from '../board/view/ports';
import { DoubleBetViewController } from '../board/view/screens/double-bet/double-bet-view-controller';
import { defineFeature } from '../core/define-feature';
import { startHooks } from '../core/ports';
import { waitUntil } from '../core/until';
import { trackImport } from '../engine';
import { isGuideDue, isTabGuideDue } from '../guide/guide-gates';
import { SDKManager } from '../platform/sdk-manager';
import { roomPorts } from '../rooms/ports';
import { popupObstacles } from '../rooms/screen-obstacles';
import { mainPorts } from '../ui/main/ports';
import { ActivityManager } from './activity-manager';
import { isInBoard, isInRoom } from './pages';
import { PopupJudge } from './popups/popup-judge';
import { popupHooks, popups, tabUnlockGuides } from './popups/ports';
import { ShowViewTask } from './popups/show-view-task';
import { ViewAutoPopupFlow } from './popups/view-auto-popup-flow';

/**
 * The runs of live events, the buttons that lead to them, and the judge that decides which pop-ups
 * open.
 */
export const activitiesFeature = defineFeature({
  managers: [ActivityManager],
  screens: {
    controllers: [PopupJudge],
    install(scope) {
      scope.provide(mainPorts, {
        async loadGiftPackLayer() {
          // New players are led straight to the board and can't tap any of these buttons, so
          // loading them can wait.
          await waitUntil(() => !isGuideDue('RookieGuideChecker'));
          // The import starts only after the wait, so the layer's code isn't loaded during the
          // first guide either.
          return (await trackImport(import('./entrances/gift-pack-layer'))).GiftPackLayer.load();
        },
      });
      scope.add(startHooks.warmUp, () => ViewAutoPopupFlow.warmUp(scope));
      scope.add(startHooks.gameStartProcess, ViewAutoPopupFlow.executeGameStartProcess);
      scope.add(boardViewHooks.closed, (_board, toBuild) => {
        // If `toBuild` is set, neither process runs. Otherwise the gift process is started before
        // the one for the page change.
        if (toBuild) return;
        ViewAutoPopupFlow.executeGiftViewProcess2();
        ViewAutoPopupFlow.executePageChangeProcess();
      });
      scope.add(boardViewHooks.opened, ViewAutoPopupFlow.executePageChangeProcess);
      scope.provide(roomPorts, { executeLevelUpProcess: ViewAutoPopupFlow.executeLevelUpProcess });
      scope.provide(popupObstacles, {
        'a page holds the screen': () => popupHooks.holdsScreen.some(),
      });
      scope.provide(boardPorts, {
        // This name must equal the key of the task in `popups` below.
        requestDoubleBetPopup: () => PopupJudge.request('DoubleBetTask'),
      });
      scope.provide(popups, {
        DoubleBetTask: new ShowViewTask(DoubleBetViewController, {
          urgency: 'news',
          isDue: (window) => window.shouldIntroduce,
          fits: isInBoard,
        }),
        // Looks for paid orders that the game doesn't know of yet.
        PaidOrdersTask: {
          urgency: 'owed',
          opensForBeginners: true,
          // Due at every check, because only the query itself can tell whether there is such an
          // order.
          predicate: () => true,
          async execute(onSeen) {
            // Reported as seen first, and the query isn't awaited, so a slow reply doesn't keep
            // this task running.
            onSeen();
            void SDKManager.Pay.queryOrder(false);
          },
        },
        TabUnlockGuideTask: {
          urgency: 'owed',
          opensForBeginners: true,
          predicate: isTabGuideDue,
          fits: isInRoom,
          async execute(onSeen) {
            const { card, cup, rank } = tabUnlockGuides;
            // `some` stops at the first guide that starts, so one run starts at most one, in the
            // order card, cup, rank. If none starts, `onSeen` isn't called.
            if ([card, cup, rank].some((tryStartUnlockGuide) => tryStartUnlockGuide())) onSeen();
          },
        },
      });
    },
  },
});
