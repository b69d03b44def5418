/*
 * Ties the gift rounds for returning players to the game. The start of a day ends or begins a
 * round and lets the window open by itself again. From then on, the entrance button follows the
 * round, while the pop-up also needs a gift that is still due today.
 */
import { ClientButtonType } from '../../core/button-types';
import { defineFeature } from '../../core/define-feature';
import { Entry } from '../../core/entry';
import { playerHooks } from '../../player/ports';
import { featureButtons } from '../entrances/ports';
import { popups } from '../popups/ports';
import { ShowViewTask } from '../popups/show-view-task';
import { endCompletedRound, tryBeginNewRound } from './returning-gifts';
import { ReturningOpenType, ReturningViewController } from './returning-view-controller';

const giftWindow = () => Entry.require(ReturningViewController);

/** Gifts on seven days for players who return after a break. */
export const returningFeature = defineFeature({
  install(scope) {
    scope.add(playerHooks.dayBegan, endCompletedRound);
    scope.add(playerHooks.dayBegan, tryBeginNewRound);
  },
  screens: {
    controllers: [ReturningViewController],
    views: { ReturningView: () => import('./returning-view') },
    install(scope) {
      scope.add(playerHooks.dayBegan, () => {
        giftWindow().showFirstOnDay = false;
      });
      scope.provide(featureButtons, {
        [ClientButtonType.RETURNING]: {
          // After the seventh gift the button stays until the next day begins, because only
          // `endCompletedRound` clears `initiate`.
          canShow: () => giftWindow().isInitiate(),
          onClickHandle() {
            giftWindow().report('welcome_back_gift_icon_click');
            giftWindow().showView(ReturningOpenType.Entrance);
          },
        },
      });
      scope.provide(popups, {
        ReturningTask: new ShowViewTask(ReturningViewController, {
          urgency: 'owed',
          opensForBeginners: true,
          isDue: (controller) => controller.canShowView(),
          // With `Popup`, the view hides its close button until today's gift is claimed.
          open: (controller) => controller.showView(ReturningOpenType.Popup),
          // Runs only for showings by this task, so opening the window from the entrance doesn't
          // use up the day's pop-up.
          onShown(controller) {
            controller.showFirstOnDay = true;
          },
        }),
      });
    },
  },
});
