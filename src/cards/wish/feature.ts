/*
 * Wires the wish merge into the game: its windows, an entrance button and the check for its guide.
 * The controllers are imported directly, while each view is a dynamic import that runs when it is
 * asked for. The button and the guide share `hasEntrance`, so the guide's check fails whenever the
 * button is hidden.
 */
import { featureButtons } from '../../activities/entrances/ports';
import { ClientButtonType } from '../../core/button-types';
import { defineFeature } from '../../core/define-feature';
import { Entry } from '../../core/entry';
import { isPageInFront } from '../../guide/conditions';
import { guideCheckers } from '../../guide/ports';
import { SDKManager } from '../../platform/sdk-manager';
import { CardViewController } from '../album/card-view-controller';
import { CardController } from '../model/card-controller';
import { hasRemaining3Cards } from './materials';
import {
  CardAnimationViewController,
  CardDivinationRewardViewController,
  CardDivinationRuleViewController,
  CardDivinationViewController,
  CardSelectViewController,
  MatSelectViewController,
  MergeRecordViewController,
} from './wish-windows';

/**
 * This is a function because `hasPay` has to be read at each check, not once at load.
 */
const hasEntrance = () => SDKManager.Pay.hasPay;

/**
 * Lets players exchange three spare copies for one card, with a chance that it is the card that
 * they wish for. The rules are plain functions, and most of them load only with the screens.
 */
export const wishMergeFeature = defineFeature({
  screens: {
    controllers: [
      CardAnimationViewController,
      CardDivinationViewController,
      CardSelectViewController,
      MatSelectViewController,
      CardDivinationRewardViewController,
      CardDivinationRuleViewController,
      MergeRecordViewController,
    ],
    views: {
      CardAnimationView: () => import('./views/card-animation-view'),
      CardDivinationView: () => import('./views/card-divination-view'),
      CardSelectView: () => import('./views/card-select-view'),
      MatSelectView: () => import('./views/mat-select-view'),
      CardDivinationRewardView: () => import('./views/card-divination-reward-view'),
      CardDivinationRuleView: () => import('./views/card-divination-rule-view'),
      MergeRecordView: () => import('./views/merge-record-view'),
    },
    install(scope) {
      scope.provide(featureButtons, {
        [ClientButtonType.CARD_DIVINATION]: {
          canShow: hasEntrance,
          onClickHandle: () => Entry.require(CardDivinationViewController).openBehindCurtain(),
        },
      });
      // The conditions stop at the first one that fails, so spare cards are gathered and sorted
      // only if the cheaper checks before have passed. Spare copies count across cards: 2 of one
      // and 1 of another make the 3 that are needed. `CardDivinationView` finishes the guide under
      // this same key, so the two names must change together.
      scope.provide(guideCheckers, {
        CardDivinationChecker: ({ notRun }) =>
          notRun &&
          hasEntrance() &&
          !CardController.instance.hasMergedCard() &&
          hasRemaining3Cards() &&
          isPageInFront(Entry.require(CardViewController)),
      });
    },
  },
});
