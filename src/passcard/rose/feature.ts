/*
 * Connects the rose pass to the registries that the passes share. The outer `install` covers the
 * pass, its ranking and its point items, while the one under `screens` adds the entrance, the
 * button, the rules and the pop-up. The name 'rose' ties these entries together, and `passOf`
 * finds the pass by it.
 */
import { isWorthBeginning } from '../../activities/activity';
import { activityButtons } from '../../activities/entrances/ports';
import { popups } from '../../activities/popups/ports';
import { ShowViewTask } from '../../activities/popups/show-view-task';
import { BoardType } from '../../board/model/game-board-define';
import { ClientActivityType } from '../../core/button-types';
import { defineFeature } from '../../core/define-feature';
import { Entry } from '../../core/entry';
import { ResourceType } from '../../player/resource-type';
import { strip } from '../../tasks/ports';
import { passButton, passEntrance } from '../entrance/pass-entrance';
import { registerPassPointItems } from '../model/board-points';
import { passOf } from '../model/pass-card-controller';
import { passes } from '../model/ports';
import { rankings } from '../rank/ports';
import { passWindowOptions } from '../window/ports';
import { MainRuleViewController } from './main-rule-view-controller';

/**
 * The pass of the main board. Its orders pay rosettes, and a tap on a rosette turns it into roses,
 * the points of this pass.
 */
export const rosePassFeature = defineFeature({
  install(scope) {
    // The empty object means that this pass adds no conditions of its own. The purchase reminder,
    // for instance, treats a missing `canRemind` as permission.
    scope.provide(passes, { rose: {} });
    scope.provide(rankings, { rose: {} });
    registerPassPointItems(scope, 'rose', ResourceType.Rose, 'magicplant_task_upload');
  },
  screens: {
    controllers: [MainRuleViewController],
    install(scope) {
      scope.add(strip.entrances, passEntrance('rose', BoardType.MAIN));
      scope.provide(passWindowOptions, {
        rose: { openRules: () => Entry.require(MainRuleViewController).showView('rose') },
      });
      scope.provide(activityButtons, {
        [ClientActivityType.ROSE_PASS]: passButton('rose'),
      });
      scope.provide(popups, {
        MainPassCardViewRuleTask: new ShowViewTask(MainRuleViewController, {
          urgency: 'news',
          // The flag behind `isFirstShow` is set as soon as the rules appear, even if the player
          // opened them through `openRules`. Either way, this pop-up is no longer due afterwards.
          isDue(window) {
            const { isOpenToPlayer, activity, firstOpen } = passOf('rose');
            // A player who has already opened the pass window doesn't need the rules any more.
            return isOpenToPlayer && isWorthBeginning(activity) && window.isFirstShow && firstOpen;
          },
          open: (window) => window.showView('rose'),
        }),
      });
    },
  },
});
