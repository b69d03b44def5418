/*
 * Registers the banner queue and the shared event views, and connects the events' ports and hooks
 * to the guide, the curtain and the rewards window when the feature is installed.
 */
import { defineFeature } from '../../core/define-feature';
import { Entry } from '../../core/entry';
import { isBoardViewTop } from '../../guide/conditions';
import { isLessonRunning } from '../../guide/guide-gates';
import { queueSettledRewardsWindow } from '../../passcard/window/show-settled';
import { AnimationViewController } from '../../ui/curtain/animation-view-controller';
import { EventBannerQueue } from './event-banner-queue';
import { eventHooks, eventPorts } from './ports';

/**
 * The views that all live events share. In the list of features, it must come before the events.
 */
export const eventViewsFeature = defineFeature({
  screens: {
    controllers: [EventBannerQueue],
    views: {
      // Dynamic imports keep the modules of these views unloaded until a loader is called.
      EventPosterView: () => import('./event-poster-view'),
      EventBannerView: () => import('./event-banner-view'),
      EventPackView: () => import('./event-pack-view'),
    },
    install(scope) {
      scope.provide(eventPorts, {
        // The order matters: the curtain's controller is required only when the board is on top
        // and no lesson runs.
        isBoardWatched: () =>
          isBoardViewTop() &&
          !isLessonRunning() &&
          !Entry.require(AnimationViewController).curtainAnimating(),
      });
      scope.add(eventHooks.paidOut, queueSettledRewardsWindow);
    },
  },
});
