/*
 * Connects the event rankings to the places from which players reach them: an entrance button, the
 * event's pass window and a popup for settled prizes. Installation registers all three for each
 * name in `rankNames`, even while its event is switched off, because the callbacks look up the
 * current state when they are called. When prizes arrive during play, the hook requests the popup
 * task of that ranking by name.
 */
import { activityButtons, featureButtons } from '../../activities/entrances/ports';
import { PopupJudge } from '../../activities/popups/popup-judge';
import { popups } from '../../activities/popups/ports';
import { ShowViewTask } from '../../activities/popups/show-view-task';
import { ClientButtonType } from '../../core/button-types';
import { defineFeature } from '../../core/define-feature';
import type { Scope } from '../../core/port';
import { passRankings } from '../window/ports';
import { rankingPrizesArrived, rankings } from './ports';
import { type RankName, rankNames, rankSettings } from './rank-settings';
import { rankControllers, rankWindowOf } from './rank-view-controllers';
import { RankingController, rankingOf } from './ranking-controller';

/**
 * The rankings of all live events. An event switches its ranking on through the slot `rankings`.
 */
export const eventRankFeature = defineFeature({
  controllers: [RankingController],
  screens: {
    controllers: Object.values(rankControllers).flatMap((family) => Object.values(family)),
    views: {
      RankView: () => import('./rank-view'),
      RankRuleView: () => import('./rank-rule-view'),
      RankAwardView: () => import('./rank-award-view'),
      SltGroupView: () => import('./slt-group-view'),
    },
    install(scope) {
      for (const name of rankNames) installEntrances(scope, name);
      scope.add(rankingPrizesArrived, (name) => PopupJudge.request(awardTaskName(name)));
    },
  },
});

/**
 * Registration and request both build the task's name here, so that a request finds the registered
 * popup.
 */
const awardTaskName = (name: RankName) => `${rankSettings[name].word}RankAwardTask` as const;

function installEntrances(scope: Scope, name: RankName): void {
  const { button } = rankSettings[name];
  const entrance = {
    canShow: () => rankingOf(name).shouldShowButton,
    onClickHandle() {
      // Without a `canEnter` rule, a tap opens the ranking.
      if (rankings[name]?.canEnter?.() ?? true) rankWindowOf(name).tryShowRankView();
    },
  };
  // A ranking whose settings name no button gets the feature button `CUP_RANK` instead.
  if (button) scope.provide(activityButtons, { [button]: entrance });
  else scope.provide(featureButtons, { [ClientButtonType.CUP_RANK]: entrance });

  scope.provide(passRankings, {
    [name]: {
      // This asks for less than the entrance button does: `canShow` and the player's access to the
      // pass don't count here.
      isShown: () => rankingOf(name).isAvailable,
      open: () => rankWindowOf(name).tryShowRankView(true),
    },
  });
  scope.provide(popups, {
    [awardTaskName(name)]: new ShowViewTask(rankControllers.award[name], {
      urgency: 'owed',
      isDue: (controller) => controller.canShowView,
      open: (controller) => controller.showAndClaimAwards(),
    }),
  });
}
