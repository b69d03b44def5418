import { checkCanEnter } from '../../activities/entrances/enter-activity';
import { activityButtons } from '../../activities/entrances/ports';
import { popups } from '../../activities/popups/ports';
import { ShowViewTask } from '../../activities/popups/show-view-task';
import { BoardType } from '../../board/model/game-board-define';
import { ClientActivityType } from '../../core/button-types';
import { defineFeature } from '../../core/define-feature';
import { Entry } from '../../core/entry';
import { SDKManager } from '../../platform/sdk-manager';
import { PlayerManager } from '../../player/player-manager';
import { ResourceType } from '../../player/resource-type';
import { strip } from '../../tasks/ports';
import { RedDotType } from '../../ui/red-dot-type';
import { passEntrance } from '../entrance/pass-entrance';
import { feedPassFromBoard } from '../model/board-points';
import { passOf } from '../model/pass-card-controller';
import { passes } from '../model/ports';
import { rankings } from '../rank/ports';
import { passWindowOf } from '../window/pass-card-view-controller';
import { passLinks } from '../window/ports';
import { MainRuleViewController } from './main-rule-view-controller';

/** From this level the button shows what is to come. */
const SHOW_LEVEL = 4;

/** The pass of the main board: its orders give items, and those give roses. */
export const rosePassFeature = defineFeature({
  install(scope) {
    scope.provide(passes, { rose: {} });
    scope.provide(rankings, { rose: {} });
    feedPassFromBoard(scope, 'rose', ResourceType.Rose, 'magicplant_task_upload');
  },
  screens: {
    controllers: [MainRuleViewController],
    install(scope) {
      scope.add(strip.entrances, passEntrance('rose', BoardType.MAIN));
      scope.provide(passLinks, {
        rose: { openRules: () => Entry.require(MainRuleViewController).showView('rose') },
      });
      scope.provide(activityButtons, {
        [ClientActivityType.ROSE_PASS]: {
          canShow: () =>
            PlayerManager.instance.userData.level >= SHOW_LEVEL && SDKManager.Pay.hasPay,
          onClickHandle(activity) {
            if (checkCanEnter(activity)) passWindowOf('rose').showView();
          },
          redDotType: RedDotType.MainPasscard,
        },
      });
      scope.provide(popups, {
        MainPassCardViewRuleTask: new ShowViewTask(MainRuleViewController, {
          isDue: (window) => passOf('rose').isValid && window.isFirstShow,
          open: (window) => window.showView('rose'),
        }),
      });
    },
  },
});
