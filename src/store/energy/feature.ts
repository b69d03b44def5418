import { boardViewHooks } from '../../board/view/ports';
import { defineFeature } from '../../core/define-feature';
import { Entry } from '../../core/entry';
import { playerHooks } from '../../player/ports';
import { RedDotManager, RedDotType, redDots } from '../../ui/red-dot-manager';
import { statusPorts } from '../../ui/status/ports';
import { isCanGetByVideo } from './energy-video';
import { PlusPowerViewController } from './plus-power-view-controller';

const energyWindow = () => Entry.require(PlusPowerViewController);

/** The window that sells energy. */
export const energyFeature = defineFeature({
  screens: {
    controllers: [PlusPowerViewController],
    views: {
      PlusPowerView: () => import('./plus-power-view'),
    },
    install(scope) {
      scope.add(boardViewHooks.offerEnergy, () => energyWindow().tryTriggerPowerGift());
      scope.provide(statusPorts, { buyEnergy: () => energyWindow().showView({}) });
      scope.provide(redDots, { [RedDotType.FreePower]: isCanGetByVideo });
      // No event says that the cooldown of the energy video is over, so its red dot is refreshed
      // every second.
      scope.add(playerHooks.secondPassed, () =>
        RedDotManager.sendRedDotRefresh([RedDotType.FreePower]),
      );
    },
  },
});
