import { activityButtons } from '../../activities/entrances/ports';
import { popups } from '../../activities/popups/ports';
import { isInBoard, isScreenFree } from '../../activities/popups/screen-state';
import { ShowViewTask, until } from '../../activities/popups/show-view-task';
import { BoardType } from '../../board/model/game-board-define';
import { ClientActivityType } from '../../core/button-types';
import { defineFeature } from '../../core/define-feature';
import { Entry } from '../../core/entry';
import type { Scope } from '../../core/port';
import { once } from '../../guide/conditions';
import { guideCheckers, guideLocations } from '../../guide/ports';
import { SDKManager } from '../../platform/sdk-manager';
import { strip } from '../../tasks/ports';
import { RedDotType, redDots } from '../../ui/red-dot-manager';
import { TabBarManager } from '../../ui/tabs/tab-bar-manager';
import { spaceHooks } from './ports';
import { SPACE_ASSETS, SpaceOpenType } from './space-define';
import { SpaceTravelController } from './space-travel-controller';
import {
  SpaceCompetitionViewController,
  SpaceTravelGameOverViewController,
  SpaceTravelRuleViewController,
} from './space-windows';

const space = () => SpaceTravelController.instance;
const raceScreen = () => Entry.require(SpaceCompetitionViewController);
const isInMainModule = () => Entry.require(TabBarManager).isInMainModule;

/** Five race from planet to planet, and each merge is a step of the way. */
export const spaceTravelFeature = defineFeature({
  controllers: [SpaceTravelController],
  screens: {
    controllers: [
      SpaceCompetitionViewController,
      SpaceTravelRuleViewController,
      SpaceTravelGameOverViewController,
    ],
    views: { SpaceCompetitionView: () => import('./views/space-competition-view') },
    install(scope) {
      installWaysIn(scope);
      installPopups(scope);
      scope.provide(guideCheckers, { SpaceCompetitionChecker: once });
      scope.provide(guideLocations, { SpaceLocation: () => raceScreen().view?.joinRect });
    },
  },
});

function installWaysIn(scope: Scope): void {
  scope.provide(redDots, { [RedDotType.SpaceTravel]: () => space().hasRewardReceive() });
  scope.provide(activityButtons, {
    [ClientActivityType.SPACE_TRAVEL]: {
      canShow: () => SDKManager.Pay.hasPay && space().levelCanShow && !space().isActivityEnd,
      playLevel: () => space().playLevel,
      onClickHandle() {
        if (space().checkCanPlayAndShowTipsIfNot()) raceScreen().open(SpaceOpenType.Button);
      },
      redDotType: RedDotType.SpaceTravel,
    },
  });
  scope.add(strip.entrances, {
    prefab: `${SPACE_ASSETS}/entrance/prefab/spacetravel_entrance`,
    isValid: (board) => (board === BoardType.MAIN || board === BoardType.CUP) && space().canPlay(),
    load: async () => (await import('./views/space-travel-entrance')).SpaceTravelEntrance,
  });
}

function installPopups(scope: Scope): void {
  scope.add(spaceHooks.arrived, () => void showArrival());
  scope.provide(popups, {
    SpaceTravelRuleTask: new ShowViewTask(SpaceTravelRuleViewController, {
      isDue: () =>
        isInMainModule() &&
        space().canPlay() &&
        !space().checkGameOverTenMinit(false) &&
        !space().userSpaceTravelData.autoPop,
      endsFlow: true,
    }),
    SpaceTravelAwardTask: new ShowViewTask(SpaceCompetitionViewController, {
      isDue: () => space().canPlay() && space().hasRewardReceive(),
    }),
    SpaceTravelGameOverTask: new ShowViewTask(SpaceTravelGameOverViewController, {
      isDue: (poster) =>
        isInMainModule() &&
        space().isActivityOnline &&
        space().isActivityEnd &&
        space().isJoinActivity() &&
        poster.canShowGameOver(),
      endsFlow: true,
    }),
  });
}

/** Not into a drag or over another window, and not after the player has gone there by themselves. */
async function showArrival(): Promise<void> {
  const isDue = () => space().canPlay() && space().isComplete && !raceScreen().isViewVisible;
  await until(() => !isDue() || (isScreenFree() && isInBoard()));
  if (isDue()) raceScreen().open(SpaceOpenType.TargetReached);
}
