/*
 * Connects the candy event to the rest of the game: its controller, its windows, its entrance
 * buttons, its card in the strip and the windows that open without a tap. The conditions are
 * functions that look up the controller on each call, so they follow the current state of the
 * race. The map's button, the claim task and a tap on the strip card all lead to the same window,
 * `CandyViewController`.
 */
import { canEnterOrExplain, canShowEventButtons } from '../../activities/entrances/enter-activity';
import { activityButtons } from '../../activities/entrances/ports';
import { PopupJudge } from '../../activities/popups/popup-judge';
import { popups } from '../../activities/popups/ports';
import { ShowViewTask } from '../../activities/popups/show-view-task';
import { BoardType } from '../../board/model/game-board-define';
import { ClientActivityType } from '../../core/button-types';
import { defineFeature } from '../../core/define-feature';
import { Entry } from '../../core/entry';
import type { Scope } from '../../core/port';
import { isMainBoardTop } from '../../guide/conditions';
import { passButton, withoutNotificationOffer } from '../../passcard/entrance/pass-entrance';
import { passes } from '../../passcard/model/ports';
import { requestSucceeded } from '../../protocol/ports';
import { strip } from '../../tasks/ports';
import { TabBarManager } from '../../ui/tabs/tab-bar-manager';
import { packButton } from '../common/event-pack-view-controller';
import { isOpenAndWorthBeginning } from '../common/popup-tasks';
import { CandyController } from './candy-controller';
import { CANDY_ASSETS, CandyMatchState } from './candy-define';
import { installGuides } from './candy-guides';
import {
  CandyContainerFullViewController,
  CandyEnterPanelViewController,
  CandyFinalRewardViewController,
  CandyFinishViewController,
  CandyGiftPackViewController,
  CandyMatchRuleViewController,
  CandyOverPanelViewController,
  CandyPopRewardViewController,
  CandyViewController,
} from './candy-windows';
import { candyHooks } from './ports';

/**
 * Seconds until the map may open again without a tap, if the player has finished a race but hasn't
 * claimed its prize.
 */
const CLAIM_PAUSE = 60;

/**
 * Both are looked up on each call, not stored when the module loads, so that importing this module
 * doesn't need the controller or the window to exist yet.
 */
const candy = () => CandyController.instance;
const map = () => Entry.require(CandyViewController);

/** Merges give candy, which pays the way through seven rooms in a race of four players. */
export const candyFeature = defineFeature({
  controllers: [CandyController],
  install(scope) {
    // Provides a function instead of a value, so that a change of `levelCanPlay` after the
    // installation still counts.
    scope.provide(passes, { candy: { levelOK: () => candy().levelCanPlay } });
  },
  screens: {
    controllers: [
      CandyViewController,
      CandyPopRewardViewController,
      CandyFinishViewController,
      CandyMatchRuleViewController,
      CandyEnterPanelViewController,
      CandyOverPanelViewController,
      CandyFinalRewardViewController,
      CandyGiftPackViewController,
      CandyContainerFullViewController,
    ],
    views: {
      CandyView: () => import('./views/candy-view'),
      CandyPopRewardView: () => import('./views/candy-pop-reward-view'),
      CandyFinishView: () => import('./views/candy-finish-view'),
    },
    install(scope) {
      installEntrances(scope);
      installPopups(scope);
      installGuides(scope);
    },
  },
});

function installEntrances(scope: Scope): void {
  scope.provide(activityButtons, {
    [ClientActivityType.CANDY_MATCH]: {
      canShow: (activity) => canShowEventButtons() && !activity.isOnlineButClose(),
      playLevel: () => candy().playLevel,
      onClickHandle(activity) {
        // The map opens only if `canEnterOrExplain` returns true. The handler returns false in
        // both cases, so its result doesn't tell whether the map was opened.
        if (canEnterOrExplain(activity, candy().playLevel)) map().showView();
        return false;
      },
    },
    [ClientActivityType.CANDY_PASS]: {
      ...withoutNotificationOffer(passButton('candy')),
      // Must stay below the spread. The later property wins, so this condition replaces any
      // `canShow` that comes with the pass button.
      canShow: () => candy().isOpenOrStillShown,
    },
    [ClientActivityType.CANDY_GIFT]: packButton(CandyGiftPackViewController),
  });
  scope.add(strip.entrances, {
    name: 'candy',
    prefab: `${CANDY_ASSETS}/entrance/candy_entrance`,
    // On any other board the comparison is already false, and the controller isn't asked.
    isValid: (board) => board === BoardType.MAIN && candy().canPlay(),
    load: async () => (await import('./views/candy-strip-card')).CandyEntrance,
  });
}

/**
 * The key `CandyClaimTask` is also the text in the request at the end of this function, so both
 * must change together.
 */
function installPopups(scope: Scope): void {
  scope.provide(popups, {
    CandyFirstEnterTask: new ShowViewTask(CandyEnterPanelViewController, {
      urgency: 'news',
      // Both parts are needed: once `hasJoinedActivity` is set, the invitation is no longer due,
      // even while the event is still open.
      isDue: () => isOpenAndWorthBeginning(candy()) && !candy().hasJoinedActivity.isSet,
    }),
    CandyActivityOverTask: new ShowViewTask(CandyOverPanelViewController, {
      urgency: 'owed',
      isDue: (panel) => panel.isSummaryDue,
      // Kept apart from `isDue`, because the summary can be due while the player is in another
      // module.
      fits: () => Entry.require(TabBarManager).isInMainModule,
      open: (panel) => panel.claimAndShowSummary(),
    }),
    CandyClaimTask: new ShowViewTask(CandyViewController, {
      urgency: 'owed',
      every: CLAIM_PAUSE,
      opensForBeginners: true,
      // `END` alone is not enough: the event must still be playable and the main board on top, so
      // that the map doesn't open over something else.
      isDue: () => candy().canPlay() && candy().state === CandyMatchState.END && isMainBoardTop(),
    }),
  });
  // This hook is called only if no guide explains the full store, so the listener needn't check
  // for guides itself.
  scope.add(candyHooks.storeFilled, () =>
    Entry.require(CandyContainerFullViewController).announceFullStore(),
  );
  // Requests the window with the claim whenever the server has replied to another request, for
  // example the save after a merge, because the server can be reached at that moment.
  scope.add(requestSucceeded, () => PopupJudge.request('CandyClaimTask'));
}
