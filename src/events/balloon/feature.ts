/*
 * Wires the balloon event into the game. The outer install provides what the pass and the ranking
 * need, and the one under screens adds buttons, popups, windows and the board icons. The card view
 * and the board presence are imported dynamically, so their code is loaded on demand, while the
 * window controllers are imported directly.
 */
import { activityButtons } from '../../activities/entrances/ports';
import { popups } from '../../activities/popups/ports';
import { ClientActivityType } from '../../core/button-types';
import { defineFeature } from '../../core/define-feature';
import { Entry } from '../../core/entry';
import { passButton } from '../../passcard/entrance/pass-entrance';
import { passes } from '../../passcard/model/ports';
import { rankings } from '../../passcard/rank/ports';
import { passWindowOptions } from '../../passcard/window/ports';
import { delayedOfferTask, packButton } from '../common/event-pack-view-controller';
import { payloadBoards } from '../common/payload/carriers';
import { installPayloadCardAndGuides } from '../common/payload/payload-feature';
import { passRulesTask } from '../common/popup-tasks';
import { showOnBoardWhileOpen } from '../common/show-while-open';
import { BalloonController } from './balloon-controller';
import {
  BalloonBingeViewController,
  BalloonCatchViewController,
  BalloonGiftPackViewController,
  BalloonLimitViewController,
  BalloonRuleViewController,
} from './balloon-windows';

/**
 * The balloon event: merges put balloons on items, and the collected balloons lift a cat through
 * the levels of the event's pass.
 */
export const balloonFeature = defineFeature({
  controllers: [BalloonController],
  install(scope) {
    // A function rather than a value: the controller is looked up when a condition is checked, not
    // while the feature is being installed.
    const event = () => BalloonController.instance;
    // The pass asks for the level condition and the ranking for the online condition. These are
    // separate checks, so one can hold without the other.
    scope.provide(passes, { balloon: { levelOK: () => event().levelCanPlay } });
    scope.provide(rankings, { balloon: { canShow: () => event().isActivityOnline } });
  },
  screens: {
    controllers: [
      BalloonRuleViewController,
      BalloonGiftPackViewController,
      BalloonBingeViewController,
      BalloonLimitViewController,
      BalloonCatchViewController,
    ],
    views: { BalloonPassCardView: () => import('./balloon-pass-card-view') },
    install(scope) {
      installPayloadCardAndGuides(scope, BalloonController, {
        pass: 'balloon',
        guides: 'Balloon',
        entrance: 'remote/-balloon/entrance/prefab/balloon_entrance',
      });
      showOnBoardWhileOpen(scope, BalloonController, {
        prefab: 'remote/-balloon/board/balloon_icon',
        // Keep this import dynamic. A static import of the presence at the top of the file would
        // pull its code in together with the feature.
        load: async () => (await import('./balloon-presence')).BalloonPresence,
      });
      scope.provide(activityButtons, {
        [ClientActivityType.BALLOON_PASS]: passButton('balloon'),
        [ClientActivityType.BALLOON_GIFT]: packButton(BalloonGiftPackViewController),
      });
      scope.provide(passWindowOptions, {
        balloon: {
          // The window controller is required on each call, so nothing is looked up during
          // installation.
          openRules: () => Entry.require(BalloonRuleViewController).showView(),
          boards: payloadBoards,
        },
      });
      // The second key must equal the task name in delayedOffer of the gift pack controller.
      scope.provide(popups, {
        BalloonRuleViewTask: passRulesTask(BalloonRuleViewController, 'balloon'),
        BalloonPackTask: delayedOfferTask(BalloonGiftPackViewController),
      });
    },
  },
});
