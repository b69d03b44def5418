import { defineFeature } from '../../core/define-feature';
import { showSettled } from '../../passcard/window/show-settled';
import { eventHooks } from './ports';

/** The views that all events share. It stands before them in the list. */
export const eventsFeature = defineFeature({
  screens: {
    views: {
      EventPosterView: () => import('./event-poster-view'),
      EventPackView: () => import('./event-pack-view'),
    },
    install(scope) {
      scope.add(eventHooks.paidOut, (rewards) => void showSettled(rewards));
    },
  },
});
