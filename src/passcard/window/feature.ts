/*
 * Connects the pass windows to the rest of the game. It registers one window controller for each
 * pass along with the shared dialogs, and names the module that holds each view. `install` then
 * supplies the red dots and pop-ups, and listens for settled rewards, refunds and granted orders.
 * The first two queue a window, while a granted order can show rewards directly.
 */
import { Activity } from '../../activities/activity';
import { popups } from '../../activities/popups/ports';
import { defineFeature } from '../../core/define-feature';
import { orderGranted } from '../../store/fulfilment/ports';
import { RedDotType, redDots } from '../../ui/red-dot-manager';
import { LevelUpCelebration } from '../entrance/level-up-celebration';
import { passOf } from '../model/pass-card-controller';
import { offerOfPayId, passNames, passSettings } from '../model/pass-settings';
import { passHooks } from '../model/ports';
import {
  ButterFlyUpgradeViewController,
  CongratsViewController,
  PassCardUnlockViewController,
  PassRuleViewController,
} from './dialog-controllers';
import { passViewControllers } from './pass-card-view-controller';
import {
  queueRefundWindow,
  queueSettledRewardsWindow,
  settledRewardsTask,
  showSettledRewards,
} from './show-settled';

/** The window and the red dot of every pass. */
export const passWindowFeature = defineFeature({
  screens: {
    controllers: [
      ...Object.values(passViewControllers),
      PassCardUnlockViewController,
      ButterFlyUpgradeViewController,
      CongratsViewController,
      PassRuleViewController,
    ],
    views: {
      // Each view is behind a dynamic import, so its module is loaded when the function is called
      // and not together with this feature. The keys are the names under which the views are
      // registered.
      PassCardView: () => import('./pass-card-view'),
      PassCardUnlockView: () => import('./pass-card-unlock-view'),
      ButterFlyUpgradeView: () => import('./celebration-views'),
      CongratsView: () => import('./celebration-views'),
      PassRuleView: () => import('./pass-rule-view'),
    },
    install(scope) {
      for (const name of passNames) {
        scope.provide(redDots, {
          // The pass is looked up inside the function, so every query gets the current state and
          // not the one at installation.
          [RedDotType[passSettings[name].redDot]]: () => passOf(name).redDotState,
        });
      }
      scope.add(passHooks.settled, (name, rewards) => {
        const { activity } = passOf(name);
        // The rewards are queued with the name of the live event they came from. A pass whose
        // `activity` isn't an `Activity` has no such name and passes an empty string.
        queueSettledRewardsWindow(
          rewards,
          activity instanceof Activity ? activity.activityName : '',
        );
      });
      scope.add(passHooks.refunded, queueRefundWindow);
      // Usually, no reward window follows the purchase of a pass's paid track. But if the track
      // arrives after the end of its run, its rewards are paid out and are shown at once.
      scope.add(orderGranted, ({ pid }) => {
        // Orders for anything but a pass offer are ignored. Nothing here waits for the window, so
        // the promise is dropped on purpose with `void`.
        if (offerOfPayId(pid)) void showSettledRewards();
      });
      scope.provide(popups, {
        SettledRewardsTask: settledRewardsTask,
        PassLevelTask: LevelUpCelebration.task,
      });
    },
  },
});
