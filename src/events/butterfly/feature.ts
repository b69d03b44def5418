/*
 * Wires the butterfly event into the game. The outer install registers its pass and its ranking,
 * and the one under screens adds the button, the rules popup, the pass window options and the
 * board icons. The board presence is loaded on demand.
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
import { payloadBoards } from '../common/payload/carriers';
import { installPayloadCardAndGuides } from '../common/payload/payload-feature';
import { passRulesTask } from '../common/popup-tasks';
import { showOnBoardWhileOpen } from '../common/show-while-open';
import { ButterFlyController } from './butter-fly-controller';
import {
  ButterFlyBingeViewController,
  ButterFlyColorViewController,
  ButterFlyRuleViewController,
} from './butter-fly-windows';

/**
 * The butterfly event: merges put butterflies on items, which become points of a pass when the
 * items leave the board.
 */
export const butterFlyFeature = defineFeature({
  controllers: [ButterFlyController],
  install(scope) {
    // The empty objects still register the key 'butterfly'. They add no conditions of their own,
    // whereas the balloon event passes a level check and an online check here.
    scope.provide(passes, { butterfly: {} });
    scope.provide(rankings, { butterfly: {} });
  },
  screens: {
    controllers: [
      ButterFlyRuleViewController,
      ButterFlyBingeViewController,
      ButterFlyColorViewController,
    ],
    install(scope) {
      installPayloadCardAndGuides(scope, ButterFlyController, {
        pass: 'butterfly',
        guides: 'ButterFly',
        entrance: 'remote/-butterfly/entrance/prefab/butterfly_entrance',
      });
      showOnBoardWhileOpen(scope, ButterFlyController, {
        prefab: 'remote/-butterfly/board/butter_fly_icon',
        // The dynamic import keeps the presence code out of the initial load. Importing the class
        // at the top of the file would undo that.
        load: async () => (await import('./butter-fly-presence')).ButterFlyPresence,
      });
      scope.provide(activityButtons, {
        [ClientActivityType.BUTTERFLY_PASS]: passButton('butterfly'),
      });
      scope.provide(passWindowOptions, {
        butterfly: {
          // Looks the controller up when the rules are opened, not while the feature is being
          // installed.
          openRules: () => Entry.require(ButterFlyRuleViewController).showView(),
          boards: payloadBoards,
        },
      });
      // This event has no gift pack, so the rules are its only popup task here.
      scope.provide(popups, {
        ButterFlyRuleViewTask: passRulesTask(ButterFlyRuleViewController, 'butterfly'),
      });
    },
  },
});
