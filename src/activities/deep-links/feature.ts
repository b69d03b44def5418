import { defineFeature } from '../../core/define-feature';
import { startHooks } from '../../core/ports';
import type { LaunchOptions } from '../../platform/launch-options';
import { PlatformManager } from '../../platform/platform-manager';
import { AppRouter } from './app-router';

/** Handles links and other apps that open the game. */
export const deepLinksFeature = defineFeature({
  controllers: [AppRouter],
  install(scope) {
    // Links that the player follows while the game is still loading or showing its opening story.
    const early: LaunchOptions[] = [];
    const stop = PlatformManager.instance.platform.onShow((options) => void early.push(options));
    scope.defer(stop);
    scope.add(startHooks.warmUp, () => {
      stop();
      AppRouter.instance.warmUp(early);
    });
  },
});
