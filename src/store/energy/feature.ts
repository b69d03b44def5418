import { boardViewHooks } from '../../board/view/ports';
import { defineFeature } from '../../core/define-feature';
import { Entry } from '../../core/entry';
import { statusPorts } from '../../ui/status/ports';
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
    },
  },
});
