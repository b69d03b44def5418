import { defineFeature } from '../core/define-feature';
import { loadingScreen } from '../platform/ports';
import { MainScene } from './loading/main-scene';
import { StoryViewController } from './story/story-view-controller';

/** Everything before the main screen: the loading screen, and the story that new players see. */
export const loadingAndStoryFeature = defineFeature({
  screens: {
    controllers: [StoryViewController],
    views: {
      StoryView: () => import('./story/story-view'),
    },
    install(scope) {
      const { showHint, setUID, showLoginButtons, hideLoginButtons } = MainScene;
      scope.provide(loadingScreen, { showHint, setUID, showLoginButtons, hideLoginButtons });
    },
  },
});
