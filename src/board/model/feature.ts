import { defineFeature } from '../../core/define-feature';
import { playerHooks } from '../../player/ports';
import { tryAutoProduce } from './auto-produce';
import { BoardController } from './board-controller';
import { BoardFuncHelper } from './board-func-helper';
import {
  countMergeForPass,
  countVideoBubble,
  reportHighLevelItem,
  reportNewSmartBubble,
} from './board-reports';
import { BoardTimeController } from './board-time';
import { connectBoardToPlayer } from './connect-player';
import { forgetSmartBubbleItem } from './merge-extras';
import { boardHooks } from './ports';
import { ThemeController } from './theme-controller';

/**
 * The rules of all boards, which need no screen. Also adds the main board to the player's record.
 */
export const boardRulesFeature = defineFeature({
  controllers: [BoardTimeController, ThemeController],
  install(scope) {
    connectBoardToPlayer(scope);
    scope.add(playerHooks.playBegan, BoardFuncHelper.init);
    scope.add(boardHooks.changed, tryAutoProduce);
    scope.add(boardHooks.merged, reportNewSmartBubble);
    scope.add(boardHooks.merged, countVideoBubble);
    scope.add(boardHooks.merged, reportHighLevelItem);
    scope.add(boardHooks.merged, countMergeForPass);
    scope.defer(BoardController.forgetBoards);
    scope.defer(forgetSmartBubbleItem);
    scope.defer(() => BoardFuncHelper.applyDoubleBet(false));
  },
});
