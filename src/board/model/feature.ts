import { defineFeature } from '../../core/define-feature';
import { tryAutoProduce } from './auto-produce';
import { BoardController } from './board-controller';
import { reportMerge } from './board-reports';
import { BoardTimeController } from './board-time';
import { connectPlayer } from './connect-player';
import { boardHooks } from './ports';
import { ThemeController } from './theme-controller';

/** The rules of the boards, and the main board in the player's record. */
export const boardRulesFeature = defineFeature({
  controllers: [BoardTimeController, ThemeController],
  install(scope) {
    connectPlayer(scope);
    scope.add(boardHooks.changed, tryAutoProduce);
    scope.add(boardHooks.merged, reportMerge);
    scope.defer(BoardController.reset);
  },
});
