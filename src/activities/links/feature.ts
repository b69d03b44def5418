import { defineFeature } from '../../core/define-feature';
import { startHooks } from '../../core/ports';
import { AppRouter } from './app-router';

/** Links and other apps that open the game. */
export const linksFeature = defineFeature({
  controllers: [AppRouter],
  install(scope) {
    scope.add(startHooks.warmUp, () => AppRouter.instance.warmUp());
  },
});
