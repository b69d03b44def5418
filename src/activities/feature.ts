import { boardPorts, boardViewHooks } from '../board/view/ports';
import { defineFeature } from '../core/define-feature';
import { startHooks } from '../core/ports';
import { loadCode } from '../engine';
import { isGuideDue } from '../guide/guide-gates';
import { roomPorts } from '../rooms/ports';
import { mainPorts } from '../ui/main/ports';
import { ActivityManager } from './activity-manager';
import { until } from './popups/show-view-task';
import { ViewAutoPopupFlow } from './popups/view-auto-popup-flow';

/** The calendar of live activities, the buttons that lead to them, and the windows that open by themselves. */
export const activitiesFeature = defineFeature({
  managers: [ActivityManager],
  screens: {
    controllers: [ViewAutoPopupFlow],
    install(scope) {
      scope.provide(mainPorts, {
        async loadGiftPackLayer() {
          // A newcomer is led straight to the board, and can touch none of these buttons.
          await until(() => !isGuideDue('RookieGuideChecker'));
          return (await loadCode(import('./entrances/gift-pack-layer'))).GiftPackLayer.load();
        },
      });
      scope.provide(boardPorts, { takeMoment: () => ViewAutoPopupFlow.instance.takeMoment() });
      scope.add(startHooks.warmUp, () => ViewAutoPopupFlow.instance.warmUp());
      scope.add(startHooks.gameStartProcess, () =>
        ViewAutoPopupFlow.instance.executeGameStartProcess(),
      );
      scope.add(boardViewHooks.closed, (_board, toBuild) => {
        if (toBuild) return;
        ViewAutoPopupFlow.instance.executeGiftViewProcess2();
        ViewAutoPopupFlow.instance.executePageChangeProcess();
      });
      scope.add(boardViewHooks.opened, () => ViewAutoPopupFlow.instance.executePageChangeProcess());
      scope.provide(roomPorts, {
        executeLevelUpProcess: () => ViewAutoPopupFlow.instance.executeLevelUpProcess(),
      });
    },
  },
});
