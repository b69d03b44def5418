import { defineFeature } from '../../core/define-feature';
import { BoardController } from './board-controller';
import { BoardTimeController } from './board-time';
import { connectPlayer } from './connect-player';
import { ThemeController } from './theme-controller';

/** The rules of the boards, and the main board in the player's record. */
export const boardRulesFeature = defineFeature({
  controllers: [BoardTimeController, ThemeController],
  install(scope) {
    connectPlayer(scope);
    scope.defer(BoardController.reset);
  },
});
