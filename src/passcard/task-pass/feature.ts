/*
 * Connects the task pass to the rest of the game by giving callbacks to the ports of the pass
 * model, the board, the order strip, the entrance buttons and the pop-ups. The callbacks ask
 * `MainBPController` when they are called, so a change in the run shows wherever a port is next
 * read. What the pass model needs is installed apart from the screens, whose views are imported on
 * demand.
 */
import { featureButtons } from '../../activities/entrances/ports';
import { popups } from '../../activities/popups/ports';
import { ShowViewTask } from '../../activities/popups/show-view-task';
import { boardViewHooks } from '../../board/view/ports';
import { ClientButtonType } from '../../core/button-types';
import { DAY } from '../../core/calendar-time';
import { defineFeature } from '../../core/define-feature';
import { Entry } from '../../core/entry';
import { SDKManager } from '../../platform/sdk-manager';
import { strip } from '../../tasks/ports';
import { RedDotType } from '../../ui/red-dot-type';
import { passes } from '../model/ports';
import { passWindowOptions } from '../window/ports';
import { MainBPController } from './main-bp-controller';
import {
  BpPassCardViewTriggerType,
  MainBpAchieveTaskViewController,
  MainBpTaskViewController,
  MainLineOpenPanelViewController,
  MainLineUnlockViewController,
  MainLineWelcomeBackViewController,
  type NewTasksViewController,
  openTaskPass,
} from './task-pass-windows';

/**
 * If the player doesn't start the task pass when it is offered, the game offers it again after this
 * many seconds. The entrance button can start it at any time.
 */
const OFFER_INTERVAL = 7 * DAY;

/**
 * Looks the controller up at each call, because it is registered through the feature defined below
 * and can't be required at import.
 */
const tasks = () => MainBPController.instance;

/**
 * Returns the pop-up that announces new tasks: either a normal set, or a catch-up set, which pays
 * more points after days of absence.
 */
const newTasksPopup = (type: new () => NewTasksViewController, isRemedy: boolean) =>
  new ShowViewTask(type, {
    urgency: ({ isAwaited }) => (isAwaited ? 'owed' : 'news'),
    // `RefreshFlag` is true only while points can be earned, so a set left over in a complete pass
    // isn't announced. Both pop-ups read the same flag, and `isRemedy` picks one of them: a set
    // with factor 3 goes to the welcome-back window.
    isDue: ({ HasPopUp }) =>
      !HasPopUp && tasks().RefreshFlag && tasks().taskDatas.isRemedy === isRemedy,
    // Without this, the pop-up would stay due for as long as `RefreshFlag` is true.
    onShown: (window) => (window.HasPopUp = true),
  });

/**
 * The task pass. Each player starts it once, and can then earn its points with daily tasks for 28
 * days.
 */
export const taskPassFeature = defineFeature({
  controllers: [MainBPController],
  install(scope) {
    scope.provide(passes, {
      mainLine: {
        // Null until the first start. A closed run keeps its id, so the controller is still
        // returned then.
        run: () => (tasks().isPlayerFirstEnter() ? null : tasks()),
        levelOK: () => tasks().levelOK,
        hasNews: () => tasks().RefreshFlag,
      },
    });
  },
  screens: {
    controllers: [
      MainBpTaskViewController,
      MainBpAchieveTaskViewController,
      MainLineOpenPanelViewController,
      MainLineUnlockViewController,
      MainLineWelcomeBackViewController,
    ],
    views: {
      MainBpTaskView: () => import('./main-bp-task-view'),
      MainBpAchieveTaskView: () => import('./main-bp-achieve-task-view'),
      MainLineOpenPanelView: () => import('./announcements'),
      MainLineUnlockView: () => import('./announcements'),
      MainLineWelcomeBackView: () => import('./announcements'),
    },
    install(scope) {
      scope.add(boardViewHooks.closed, () => {
        const icons = Entry.require(MainBpAchieveTaskViewController);
        if (icons.isViewVisible) icons.hideView();
      });
      scope.add(strip.trailingViews, {
        prefab: 'remote/-passCard/mainLineBp/bp_task_view',
        load: async () => (await import('./bp-task-view')).BpTaskView,
        isValid: () => tasks().canEarnPoints(),
      });
      scope.provide(passWindowOptions, {
        mainLine: {
          earnButtonText: 'main_bp_see_tasks',
          canEarnPoints: () => tasks().canEarnPoints(),
          openPlaceToEarnPoints: () => openTaskPass(BpPassCardViewTriggerType.NONE),
        },
      });
      scope.provide(featureButtons, {
        [ClientButtonType.MAIN_LINE_BP]: {
          // Being online includes the hours for claiming after `endTime`. A closed run has an
          // `endTime` of 0 but keeps its id, so it fits neither case and the button no longer
          // shows.
          canShow: () =>
            tasks().isUserMatchCondition() &&
            (tasks().isPlayerFirstEnter() || tasks().isOnline()) &&
            tasks().levelOK &&
            SDKManager.Pay.hasPay,
          onClickHandle: () => openTaskPass(BpPassCardViewTriggerType.CLICKICON),
          redDotType: RedDotType.MainLineBp,
          // Counts down to the end of play, not of claiming. During the claim hours it is 0, and
          // `showOverLabel` returns true.
          getCountDownInterval: () => tasks().intervalToClose(),
          showOverLabel: () => tasks().isEndShow(),
        },
      });
      scope.provide(popups, {
        MainBpFirstEnterTask: new ShowViewTask(MainLineOpenPanelViewController, {
          urgency: 'news',
          every: OFFER_INTERVAL,
          // Turns false once the run starts, because `beginFirstRun` sets the id.
          isDue: () => tasks().canStartRun(),
        }),
        MainLineWelcomeViewTask: newTasksPopup(MainLineWelcomeBackViewController, true),
        MainLineUnlockViewTask: newTasksPopup(MainLineUnlockViewController, false),
      });
    },
  },
});
