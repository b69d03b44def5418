import { boardViewHooks } from '../../board/view/ports';
import { defineFeature } from '../../core/define-feature';
import { Entry } from '../../core/entry';
import { playerHooks } from '../../player/ports';
import { RedDotManager, RedDotType, redDots } from '../../ui/red-dot-manager';
import { statusPorts } from '../../ui/status/ports';
import { isCanGetByVideo } from './energy-video';
import { PlusPowerViewController } from './plus-power-view-controller';

const energyWindow = () => Entry.require(PlusPowerViewController);

/** Sells energy. */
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
      // Its cooldown ends by the clock.
      scope.add(playerHooks.secondPassed, () =>
        RedDotManager.sendRedDotRefresh([RedDotType.FreePower]),
      );
    },
  },
});
