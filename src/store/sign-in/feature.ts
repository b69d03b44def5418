/*
 * Connects the sign-in calendar to the rest of the game. It registers the rules and the window,
 * and gives the red dot, the activity button and the popup queue small functions that ask the
 * controller for its current state when they are called.
 */
import { activityButtons } from '../../activities/entrances/ports';
import { popups } from '../../activities/popups/ports';
import { ShowViewTask } from '../../activities/popups/show-view-task';
import { ClientActivityType } from '../../core/button-types';
import { defineFeature } from '../../core/define-feature';
import { Entry } from '../../core/entry';
import { playerHooks } from '../../player/ports';
import { RedDotManager, RedDotType, redDots } from '../../ui/red-dot-manager';
import { SignInController } from './sign-in-controller';
import { SignInViewController, SignOpenType } from './sign-in-view-controller';

/**
 * Looks the controller up at each use, because it doesn't exist yet when this module is loaded.
 */
const rules = () => SignInController.instance;

/** Gives a reward for opening the game on each of seven days. */
export const signInFeature = defineFeature({
  controllers: [SignInController],
  screens: {
    controllers: [SignInViewController],
    views: { SignInView: () => import('./sign-in-view') },
    install(scope) {
      scope.provide(redDots, { [RedDotType.SignIn]: () => rules().isHaveCanReceiveGift() });
      scope.add(playerHooks.dayBegan, () => RedDotManager.sendRedDotRefresh([RedDotType.SignIn]));
      scope.provide(activityButtons, {
        [ClientActivityType.SIGN_IN]: {
          canShow: () => rules().hasRewardsLeft(),
          onClickHandle: () => Entry.require(SignInViewController).showView(SignOpenType.Button),
          redDotType: RedDotType.SignIn,
        },
      });
      // The window opens at most once a day: at the start of the game, or after a new level.
      const task = new ShowViewTask(SignInViewController, {
        urgency: 'owed',
        // Opening the window sets `todayIsOpened`, which ends this condition until the next day.
        isDue: () => rules().canSignToday() && !rules().todayIsOpened,
        open: (window) => window.showView(SignOpenType.BeiDong),
      });
      // Both names share one task and thus one condition, so a window shown at the start isn't due
      // again after a new level.
      scope.provide(popups, { SignInTask: task, UpLevelSignInTask: task });
    },
  },
});
