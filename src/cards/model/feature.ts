/*
 * Connects the card controller to the rest of the game through ports and hooks. Cards and season
 * data come in through the login reply and received rewards. Red dots, the pass and its button ask
 * the controller for its state in return. Those callbacks fetch the controller when they are
 * called, so their answers follow its current state and not that at install time.
 */
import { activityButtons } from '../../activities/entrances/ports';
import { ClientActivityType } from '../../core/button-types';
import { defineFeature } from '../../core/define-feature';
import { passButton } from '../../passcard/entrance/pass-entrance';
import { passOf } from '../../passcard/model/pass-card-controller';
import { passes } from '../../passcard/model/ports';
import { queueSettledRewardsWindow } from '../../passcard/window/show-settled';
import { loginReplied, replyListener } from '../../platform/ports';
import { rewardReceivers } from '../../player/ports';
import { areaModels } from '../../player/user-data-model';
import { pbMsg } from '../../protocol/messages';
import { RedDotType, redDots } from '../../ui/red-dot-manager';
import { CardController } from './card-controller';
import { CardSource } from './card-define';
import { cardHooks } from './ports';
import { UserCardDataModel } from './user-card-data-model';

/**
 * A function instead of a constant, so that the instance is looked up at each use and not while
 * this module loads.
 */
const cards = () => CardController.instance;

/**
 * The player's cards, the seasons, and the season's pass. Each card from a box earns a point of the
 * pass.
 */
export const cardsFeature = defineFeature({
  controllers: [CardController],
  install(scope) {
    scope.provide(areaModels, { cardData: UserCardDataModel });
    scope.add(
      loginReplied,
      replyListener(pbMsg.NsCardMatchData, (data) => {
        // Kept on the class, so the handler needs no instance.
        CardController.loginData = data;
      }),
    );
    scope.provide(rewardReceivers, {
      addCard: (cardId) => cards().addCard(cardId, CardSource.Reward),
      changeSeasonCard: (cardId, isGiven) => cards().completeCardGift(cardId, isGiven),
    });
    scope.provide(redDots, {
      [RedDotType.CardReward]: () => cards().hadCardReward(),
      [RedDotType.CardMatchReward]: () => cards().hadMatchCardReward(),
      [RedDotType.CardMainReward]: () => cards().hadMainCardReward(),
    });
    scope.provide(passes, { cards: { levelOK: () => cards().levelOk } });
    scope.add(cardHooks.drawn, () => {
      // A card drawn while `cardActivityValid` is false earns no point.
      if (cards().cardActivityValid)
        passOf('cards').addExpAndUplevel(1, { isNotShowAnimation: true });
    });
  },
  screens: {
    install(scope) {
      scope.add(cardHooks.paidOut, queueSettledRewardsWindow);
      const button = passButton('cards');
      scope.provide(activityButtons, {
        [ClientActivityType.CARD_PASS]: {
          ...button,
          // Must follow the spread to replace the button's own `canShow`, which is still asked
          // last, after the level and the state of the run.
          canShow: (run) => cards().levelOk && !run.isOnlineButNotOpen() && button.canShow(run),
        },
      });
    },
  },
});
