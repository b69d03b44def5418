/*
 * Connects the chef event to the rest of the program by filling the ports of the boards, orders,
 * passes, rankings and buttons. The feature's own `install` provides the rules and data, and the
 * one under `screens` adds windows, entrances and guides. Most entries are functions that ask
 * `ChefController` when they are called, so their answers follow the run as it opens and closes.
 */
import { activityButtons, centerButtons } from '../../activities/entrances/ports';
import { popups } from '../../activities/popups/ports';
import { BoardType } from '../../board/model/game-board-define';
import { ItemHelper } from '../../board/model/item-helper';
import { MachineItem } from '../../board/model/item-kinds';
import { machineFactory } from '../../board/model/ports';
import { boardPorts, boardViewHooks } from '../../board/view/ports';
import { cardOrderBoards } from '../../cards/orders/ports';
import { ClientActivityType } from '../../core/button-types';
import { defineFeature } from '../../core/define-feature';
import { Entry } from '../../core/entry';
import type { Scope } from '../../core/port';
import { passEntrance } from '../../passcard/entrance/pass-entrance';
import { passes } from '../../passcard/model/ports';
import { rankings } from '../../passcard/rank/ports';
import { passWindowOf } from '../../passcard/window/pass-card-view-controller';
import { passWindowOptions } from '../../passcard/window/ports';
import { rewardReceivers } from '../../player/ports';
import { areaModels } from '../../player/user-data-model';
import { pbMsg } from '../../protocol/messages';
import { eventBoards, strip, unclaimedItemBoxes } from '../../tasks/ports';
import { rewardKinds } from '../../tasks/reward-kinds';
import { taskHandlers } from '../../tasks/task-handlers';
import { TaskRewardType, TaskType } from '../../tasks/task-interface';
import { RedDotType } from '../../ui/red-dot-type';
import { TabBarManager } from '../../ui/tabs/tab-bar-manager';
import { firstShowTask } from '../common/popup-tasks';
import { ChefController } from './chef-controller';
import { ChefData } from './chef-data';
import { installGuides } from './chef-guides';
import { ChefMachineData } from './chef-machine-data';
import { canShowPassCardOrRank, chefPassValue, hasCookedThisRun } from './chef-pass';
import { ChefSmartTaskHandler, ChefTaskHandler, makeableInKitchen } from './chef-tasks';
import {
  CHEF_ASSETS,
  ChefBoardViewController,
  ChefDescViewController,
  ChefPassCardRuleViewController,
  ChefRuleViewController,
  enterKitchenOrExplain,
} from './chef-windows';
import { chefHooks } from './ports';

const chef = () => ChefController.instance;
/**
 * Pass this function on without calling it. The box is then looked up at each use and not kept
 * from the time of installation.
 */
const box = () => chef().userChefData.unclaimedItemData;
/**
 * May show a tip, so it suits a tap but not a `canShow`, which should have no visible effect.
 */
const canEnter = () => chef().checkCanPlayAndShowTipsIfNot();
const isInMainModule = () => Entry.require(TabBarManager).isInMainModule;

/**
 * The chef event: a second board, on which an oven and a juicer turn two ingredients into a dish.
 */
export const chefFeature = defineFeature({
  controllers: [ChefController],
  install(scope) {
    scope.provide(areaModels, { chefData: ChefData });
    // `Machine` casts the data that it gets from its board to `ChefMachineData`. That cast relies
    // on this factory.
    scope.provide(machineFactory, { create: (record) => new ChefMachineData(record) });
    scope.provide(unclaimedItemBoxes, { [BoardType.CHEF]: box });
    scope.provide(rewardReceivers, { addChefItem: (itemId) => box().addItem(itemId) });
    // `ChefSmartTaskHandler` names `TaskType.ChefTask` as the kind that unlocks it, so the two
    // handlers belong together.
    scope.provide(taskHandlers, {
      [TaskType.ChefTask]: ChefTaskHandler,
      [TaskType.ChefSmartTask]: ChefSmartTaskHandler,
    });
    scope.provide(cardOrderBoards, {
      [BoardType.CHEF]: {
        isOpen: () => chef().canPlay(),
        // Without an activity the closing time is 0, a time long past.
        closesAt: () => chef().activity?.endOpenTime ?? 0,
        makeableItems: makeableInKitchen,
      },
    });
    scope.provide(rewardKinds, { [TaskRewardType.ChefPassValue]: chefPassValue });
    // `canRemind` leaves out players who haven't been in the kitchen during this run.
    scope.provide(passes, {
      chef: { levelOK: () => chef().levelCanPlay, canRemind: hasCookedThisRun },
    });
    // The ranking can still be shown after play has closed, as long as the activity is online and
    // the player has cooked. Entering is checked separately.
    scope.provide(rankings, {
      chef: { canShow: canShowPassCardOrRank, canEnter },
    });
  },
  screens: {
    controllers: [
      ChefBoardViewController,
      ChefDescViewController,
      ChefRuleViewController,
      ChefPassCardRuleViewController,
    ],
    views: {
      // `chef-windows` imports the views as types only. These imports run when a view is asked
      // for, so its code needn't load at startup.
      ChefBoardView: () => import('./views/chef-board-view'),
      ChefDescView: () => import('./views/chef-desc-view'),
      ChefPassCardRuleView: () => import('./views/chef-pass-card-rule-view'),
    },
    install(scope) {
      installEntrances(scope);
      installKitchen(scope);
      installGuides(scope);
    },
  },
});

function installEntrances(scope: Scope): void {
  scope.provide(eventBoards, {
    chef: { isOpen: () => chef().canPlay(), enter: enterKitchenOrExplain },
  });
  scope.provide(centerButtons, {
    [pbMsg.EnActivityType.ACTIVITY_TYPE_CHEF]: {
      canShow: () => chef().canShowBoard() && isInMainModule(),
      onClickHandle() {
        // Leads to the explanation first, whose button opens the kitchen. The `enter` of
        // `eventBoards` goes there directly.
        if (canEnter()) Entry.require(ChefRuleViewController).showView();
      },
    },
  });
  scope.provide(activityButtons, {
    [ClientActivityType.CHEF_PASS]: {
      canShow: canShowPassCardOrRank,
      playLevel: () => chef().playLevel,
      onClickHandle() {
        // The button may be visible while the kitchen can't be entered, so the tap checks again
        // and can explain why nothing opens.
        if (canEnter()) passWindowOf('chef').showView();
      },
      redDotType: RedDotType.ChefPassCard,
    },
  });
  scope.provide(passWindowOptions, {
    chef: {
      openRules: () => Entry.require(ChefPassCardRuleViewController).showView(),
      openPlaceToEarnPoints: enterKitchenOrExplain,
    },
  });
  // Offered while the kitchen can be played and the player hasn't taken part, so it stops once
  // they have.
  scope.provide(popups, {
    ChefRuleTask: firstShowTask(
      ChefRuleViewController,
      () => chef().canPlay() && !chef().userChefData.hadParticipated(),
    ),
  });
}

function installKitchen(scope: Scope): void {
  // `chef-windows` already imports the controller. With this hook, the event's model needs no
  // import back to the windows to close the kitchen.
  scope.add(chefHooks.closing, () => Entry.require(ChefBoardViewController).closeAfterRun());
  scope.add(strip.entrances, passEntrance('chef', BoardType.CHEF));
  // Both kinds of order share one prefab and one card class, which comes from the same module as
  // the board's view.
  scope.add(strip.cardFamilies, {
    kinds: [TaskType.ChefTask, TaskType.ChefSmartTask],
    prefab: `${CHEF_ASSETS}/board/chef_task_bottom`,
    load: async () => (await import('./views/chef-board-view')).ChefTaskBottom,
  });
  scope.add(boardViewHooks.hidesDetail, (item) => item instanceof MachineItem);
  scope.provide(boardPorts, {
    // The result tells the caller whether the recipe window was opened. For an item that isn't on
    // the menu nothing happens here.
    openDishDetails(itemId) {
      const isDish = ItemHelper.isItemOnMenu(itemId);
      if (isDish) Entry.require(ChefDescViewController).showView(itemId);
      return isDish;
    },
  });
}
