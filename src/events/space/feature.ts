/*
 * Connects the space race to the rest of the game: its controllers and windows, a button with a
 * red dot, a card in the strip, popups and a guide. What is registered here keeps no state of its
 * own. The conditions are functions that ask the race's controller when they are called, so they
 * follow the race without being registered again.
 */
import { activityButtons } from '../../activities/entrances/ports';
import { isInBoard, isInMainRoomOrBoard } from '../../activities/pages';
import { PopupJudge } from '../../activities/popups/popup-judge';
import { popups } from '../../activities/popups/ports';
import { ShowViewTask } from '../../activities/popups/show-view-task';
import { BoardType } from '../../board/model/game-board-define';
import { ClientActivityType } from '../../core/button-types';
import { defineFeature } from '../../core/define-feature';
import { Entry } from '../../core/entry';
import type { Scope } from '../../core/port';
import { onlyOnce } from '../../guide/conditions';
import { guideCheckers, guideLocations } from '../../guide/ports';
import { SDKManager } from '../../platform/sdk-manager';
import { strip } from '../../tasks/ports';
import { RedDotType, redDots } from '../../ui/red-dot-manager';
import { isOpenAndWorthBeginning } from '../common/popup-tasks';
import { spaceHooks } from './ports';
import { SPACE_ASSETS, SpaceOpenType } from './space-define';
import { SpaceTravelController } from './space-travel-controller';
import {
  SpaceCompetitionViewController,
  SpaceTravelGameOverViewController,
  SpaceTravelRuleViewController,
} from './space-windows';

/**
 * Looked up on each call, so loading this module needs no instance yet.
 */
const space = () => SpaceTravelController.instance;
const raceScreen = () => Entry.require(SpaceCompetitionViewController);

/** Five players race from planet to planet. Each merge brings the player one step closer. */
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
      installEntrances(scope);
      installPopups(scope);
      scope.provide(guideCheckers, { SpaceCompetitionChecker: onlyOnce });
      // Gives undefined as long as the screen has no view, so a caller must cope with a missing
      // rectangle.
      scope.provide(guideLocations, { SpaceLocation: () => raceScreen().view?.joinButtonRect });
    },
  },
});

function installEntrances(scope: Scope): void {
  scope.provide(redDots, { [RedDotType.SpaceTravel]: () => space().hasRewardReceive() });
  scope.provide(activityButtons, {
    [ClientActivityType.SPACE_TRAVEL]: {
      canShow: () => SDKManager.Pay.hasPay && space().levelCanShow && !space().isActivityEnd,
      playLevel: () => space().playLevel,
      onClickHandle() {
        // The button's `canShow` doesn't test whether the player can play, so the tap has to. If
        // the check fails, the race screen stays closed.
        if (space().checkCanPlayAndShowTipsIfNot()) raceScreen().open(SpaceOpenType.Button);
      },
      redDotType: RedDotType.SpaceTravel,
    },
  });
  scope.add(strip.entrances, {
    name: 'space',
    prefab: `${SPACE_ASSETS}/entrance/prefab/spacetravel_entrance`,
    // Stricter than the button: the card needs one of these two boards and a race that can be
    // played now.
    isValid: (board) => (board === BoardType.MAIN || board === BoardType.CUP) && space().canPlay(),
    // The card's code is imported only when `load` is called.
    load: async () => (await import('./views/space-travel-strip-card')).SpaceTravelEntrance,
  });
}

function installPopups(scope: Scope): void {
  // The name must match the key of the task below, because only this string connects the request
  // with it.
  scope.add(spaceHooks.arrived, () => PopupJudge.request('SpaceTravelArrivalTask'));
  scope.provide(popups, {
    SpaceTravelRuleTask: new ShowViewTask(SpaceTravelRuleViewController, {
      urgency: 'news',
      isDue: () => isOpenAndWorthBeginning(space()) && !space().userSpaceTravelData.autoPop,
    }),
    SpaceTravelAwardTask: new ShowViewTask(SpaceCompetitionViewController, {
      urgency: 'owed',
      // Once `canPlay()` is false, this task is no longer due, even with gifts left. The game-over
      // task then takes them into account through its urgency.
      isDue: () => space().canPlay() && space().hasRewardReceive(),
    }),
    SpaceTravelArrivalTask: new ShowViewTask(SpaceCompetitionViewController, {
      urgency: 'owed',
      opensForBeginners: true,
      isDue: () => space().canPlay() && space().isComplete,
      fits: isInBoard,
      // Passes its own open type, so that the screen can tell an arrival from a tap on the button,
      // which passes `SpaceOpenType.Button`.
      open: (screen) => screen.open(SpaceOpenType.TargetReached),
    }),
    SpaceTravelGameOverTask: new ShowViewTask(SpaceTravelGameOverViewController, {
      // If gifts are still unclaimed, this window opens sooner: the race can't be opened any more,
      // and the player might think that the gifts are lost.
      urgency: () => (space().hasRewardReceive() ? 'owed' : 'news'),
      fits: isInMainRoomOrBoard,
      isDue: (poster) => poster.canShowGameOver(),
    }),
  });
}
