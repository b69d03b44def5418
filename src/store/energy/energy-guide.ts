import { defineFeature } from '../../core/define-feature';
import { screenActions } from '../../guide/actions/screen-actions';
import { revealAndMeasureNode } from '../../guide/locations/screen-locations';
import { guideActions, guideCheckers, guideLocations } from '../../guide/ports';
import { refillPrice } from './energy-refill';

/** A guide that leads to the free refill when the player runs out of energy for the first time. */
export const energyGuideFeature = defineFeature({
  screens: {
    install(scope) {
      scope.provide(guideCheckers, {
        BuyEnergyChecker: ({ notRun }) => notRun && refillPrice() === 0,
      });
      scope.provide(guideLocations, {
        BuyEnergyLocation: () => revealAndMeasureNode('PlusPowerView', 'free_btn'),
      });
      scope.provide(guideActions, {
        FreeBuyEnergyAction: (guide) => ({
          ...screenActions.PressAction(guide),
          // Only runs while a refill is free, because the guide must not spend the player's
          // diamonds.
          satisfy: () => refillPrice() === 0,
        }),
      });
    },
  },
});
