/*
 * Registers the board's page and its windows, and connects the board to the rest of the program.
 * `install` adds handlers to hooks and provides functions through ports, so that the modules using
 * those ports can reach the board's controllers without importing them. Most callbacks look their
 * controller up with `Entry.require` only when they are called, not while `install` runs.
 */
import { defineFeature } from '../../core/define-feature';
import { Entry } from '../../core/entry';
import { pbMsg } from '../../protocol/messages';
import { drawerLinks } from '../../ui/drawer/ports';
import { rewardDetails, rewardPictures } from '../../ui/reward/reward-define';
import { statusPorts } from '../../ui/status/ports';
import { mainPages } from '../../ui/tabs/pages';
import { TabStage } from '../../ui/tabs/tab-stage';
import { loadItemSprite } from '../model/item-sprites';
import { boardHooks, cellPositions } from '../model/ports';
import { GameBoardView } from './game-board-view';
import { isUndecided } from './panel/item-actions';
import { SalePromptViewController } from './panel/sale-prompt-view-controller';
import { boardPorts, boardViewHooks } from './ports';
import { BoardViewController } from './screens/board-view-controller';
import { chainDataFor } from './screens/chain/chain-items';
import { MergeLineViewController } from './screens/chain/merge-line-view-controller';
import { CustomBoxDescViewController } from './screens/custom-box/custom-box-desc-view-controller';
import { CustomBoxViewController } from './screens/custom-box/custom-box-view-controller';
import { DoubleBetSwitch } from './screens/double-bet/double-bet-switch';
import { DoubleBetTipsViewController } from './screens/double-bet/double-bet-tips-view-controller';
import { DoubleBetViewController } from './screens/double-bet/double-bet-view-controller';
import { ThemeViewController } from './screens/theme/theme-view-controller';
import { WareHouseViewController } from './screens/warehouse/ware-house-view-controller';
import { TouchEventHandler } from './touch-event-handler';

/**
 * A function and not a constant, because a constant would look the controller up while this module
 * is still loading, before `install` has run.
 */
const doubleBet = () => Entry.require(DoubleBetViewController);

/** Windows about an item of the open board. They close together with the board. */
const itemWindows = () => [
  Entry.require(SalePromptViewController),
  Entry.require(CustomBoxViewController),
  Entry.require(CustomBoxDescViewController),
  Entry.require(MergeLineViewController),
];

/** The board's page, and the windows that open from it. */
export const boardScreensFeature = defineFeature({
  screens: {
    controllers: [
      BoardViewController,
      WareHouseViewController,
      MergeLineViewController,
      CustomBoxDescViewController,
      SalePromptViewController,
      CustomBoxViewController,
      ThemeViewController,
      DoubleBetViewController,
      DoubleBetTipsViewController,
    ],
    views: {
      // Each view is wrapped in a function with a dynamic import, so its module is requested only
      // when that function is called. A static import of a view at the top would load it together
      // with this module.
      BoardView: () => import('./screens/board-view'),
      WareHouseView: () => import('./screens/warehouse/ware-house-view'),
      MergeLineView: () => import('./screens/chain/merge-line-view'),
      CustomBoxDescView: () => import('./screens/custom-box/custom-box-desc-view'),
      SalePromptView: () => import('./panel/sale-prompt-view'),
      CustomBoxView: () => import('./screens/custom-box/custom-box-view'),
      ThemeView: () => import('./screens/theme/theme-view'),
      DoubleBetView: () => import('./screens/double-bet/double-bet-view'),
    },
    components: [TouchEventHandler],
    install(scope) {
      scope.add(boardViewHooks.opened, () => doubleBet().countDownForAutoPopup());
      // Undoes what `opened` started: without the stop, the countdown for the automatic popup
      // would run on after the board has closed. The windows are hidden without a check whether
      // they are open, so `hideView` is also called on those that aren't showing.
      scope.add(boardViewHooks.closed, () => {
        doubleBet().stopCountDown();
        for (const window of itemWindows()) window.hideView();
      });
      scope.add(boardHooks.isUndecided, isUndecided);
      scope.provide(statusPorts, { createDoubleBetSwitch: () => new DoubleBetSwitch() });
      scope.provide(cellPositions, {
        worldPointOf: GameBoardView.worldPointOf,
        // Gives undefined if no view is found for this type of board, so callers have to handle a
        // missing point.
        boardPointOf: (board, point) => GameBoardView.findByType(board)?.toBoard(point),
      });
      scope.provide(boardPorts, {
        // `BoardTaps.openCustomBox` awaits this answer. An empty one leaves the box as it is, and
        // after a choice the box's cell is looked up again, because the box may have moved
        // meanwhile.
        chooseFromBox: (box) => Entry.require(CustomBoxViewController).chooseFromItem(box),
      });
      scope.provide(mainPages, { [TabStage.Board]: () => Entry.require(BoardViewController) });
      scope.provide(drawerLinks, {
        theme: { open: () => Entry.require(ThemeViewController).showView() },
      });
      scope.provide(rewardPictures, {
        [pbMsg.EnRewardType.REWARD_TYPE_MERGE_ITEM]: ({ itemId }) => loadItemSprite(itemId),
      });
      scope.provide(rewardDetails, {
        // The result tells the caller whether a window was opened. For an item without a chain,
        // `chainDataFor` gives null, nothing is shown and the result is false.
        [pbMsg.EnRewardType.REWARD_TYPE_MERGE_ITEM]: ({ itemId }) => {
          const hasChain = chainDataFor(itemId) !== null;
          if (hasChain) Entry.require(MergeLineViewController).showView(itemId);
          return hasChain;
        },
      });
    },
  },
});
