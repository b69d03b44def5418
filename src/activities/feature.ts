import { boardViewHooks } from '../board/view/ports';
import { defineFeature } from '../core/define-feature';
import { startHooks } from '../core/ports';
import { roomPorts } from '../rooms/ports';
import { mainPorts } from '../ui/main/ports';
import { ActivityManager } from './activity-manager';
import { ViewAutoPopupFlow } from './popups/view-auto-popup-flow';

/** The calendar of live activities, the buttons that lead to them, and the windows that open by themselves. */
export const activitiesFeature = defineFeature({
  managers: [ActivityManager],
  screens: {
    controllers: [ViewAutoPopupFlow],
    install(scope) {
      scope.provide(mainPorts, {
        loadGiftPackLayer: async () =>
          (await import('./entrances/gift-pack-layer')).GiftPackLayer.load(),
      });
      scope.add(startHooks.warmUp, () => ViewAutoPopupFlow.instance.warmUp());
      scope.add(startHooks.gameStartProcess, () =>
        ViewAutoPopupFlow.instance.executeGameStartProcess(),
      );
      scope.add(boardViewHooks.closed, (_board, toBuild) => {
        if (!toBuild) ViewAutoPopupFlow.instance.executeGiftViewProcess2();
      });
      scope.provide(roomPorts, {
        executeLevelUpProcess: () => ViewAutoPopupFlow.instance.executeLevelUpProcess(),
      });
    },
  },
});
