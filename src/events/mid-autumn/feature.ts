/*
 * Connects the mid-autumn event to the rest of the game by filling in the ports of other modules.
 * The rules part registers the saved data, the receiver for moons, the pass and its ranking; the
 * screens part adds entrances, pop-ups and guides, which need the window controllers. The
 * functions handed over ask the controllers when they are called, so no state is kept here. At the
 * end of a run, control goes from `miniBoardSettled` to the end window's controller, which stores
 * the result and requests the pop-up task that shows it.
 */
import { activityButtons } from '../../activities/entrances/ports';
import { isInBoard } from '../../activities/pages';
import { popups } from '../../activities/popups/ports';
import { ShowViewTask } from '../../activities/popups/show-view-task';
import { BoardType } from '../../board/model/game-board-define';
import { boardViewHooks } from '../../board/view/ports';
import { ClientActivityType } from '../../core/button-types';
import { defineFeature } from '../../core/define-feature';
import { Entry } from '../../core/entry';
import type { Scope } from '../../core/port';
import { isGuideDue } from '../../guide/guide-gates';
import { GuideTrigger } from '../../guide/guide-trigger';
import { passes } from '../../passcard/model/ports';
import { rankings } from '../../passcard/rank/ports';
import { passWindowOf } from '../../passcard/window/pass-card-view-controller';
import { passWindowOptions } from '../../passcard/window/ports';
import { rewardReceivers } from '../../player/ports';
import { areaModels } from '../../player/user-data-model';
import { pbMsg } from '../../protocol/messages';
import { strip } from '../../tasks/ports';
import { TaskView } from '../../tasks/task-view';
import { RedDotType } from '../../ui/red-dot-type';
import { PackTrigger, packButton } from '../common/event-pack-view-controller';
import { isOpenAndWorthBeginning } from '../common/popup-tasks';
import { MidAutumnController, miniBoardSettled } from './mid-autumn-controller';
import { installGuides } from './mid-autumn-guides';
import {
  goToBoard,
  MID_AUTUMN_ASSETS,
  MidAtumPackageViewController,
  MidAutumnActivityOpenViewController,
  MidAutumnActivityViewController,
  MidAutumnEndViewController,
  PACK_POPUP_INTERVAL,
} from './mid-autumn-windows';
import { UserMiniBoardDataModel } from './user-mini-board-data-model';

/**
 * Looked up at each call. A constant would require the controller while this module is still
 * loading, before the feature that brings it is installed.
 */
const event = () => MidAutumnController.instance;
/**
 * Shows a tip when the answer is no, so it belongs in the handling of a tap, not in a check of
 * what to display.
 */
const canEnter = () => event().checkCanPlayAndShowTipsIfNot();
const miniBoard = () => Entry.require(MidAutumnActivityViewController);

/**
 * The mid-autumn event: merges on the main board earn moons, which are merged into moon cakes on a
 * mini board of 5 × 5 cells.
 */
export const midAutumnFeature = defineFeature({
  controllers: [MidAutumnController],
  install(scope) {
    scope.provide(areaModels, { miniBoardData: UserMiniBoardDataModel });
    scope.provide(rewardReceivers, {
      // During a run, a crescent '1740011' joins the moons waiting for the mini board. Between
      // runs, the main board's box gets a replacement instead, here '10216'.
      addMiniBoardItem: (itemId, source) => event().giveItemOrReplacement(itemId, source),
    });
    scope.provide(passes, { midAutumn: { levelOK: () => event().levelCanPlay } });
    scope.provide(rankings, {
      midAutumn: {
        canShow: () => event().canShowRankIcon,
        canEnter,
        hidesPlayButtonAtFirst: true,
      },
    });
  },
  screens: {
    controllers: [
      MidAutumnActivityViewController,
      MidAutumnActivityOpenViewController,
      MidAutumnEndViewController,
      MidAtumPackageViewController,
    ],
    views: { MidAutumnActivityView: () => import('./views/mid-autumn-activity-view') },
    install(scope) {
      installEntrances(scope);
      installPopups(scope);
      installGuides(scope);
      scope.add(boardViewHooks.closed, () => miniBoard().hideView());
    },
  },
});

function installEntrances(scope: Scope): void {
  scope.add(strip.entrances, {
    name: 'midAutumn',
    event: pbMsg.EnActivityType.ACTIVITY_TYPE_MIDATUM,
    prefab: `${MID_AUTUMN_ASSETS}/entrance/mid_atum_entrance`,
    isValid: (board) => board === BoardType.MAIN && event().isActivityOpen,
    load: async () => (await import('./views/mid-autumn-strip-card')).MidAtumEntrance,
  });
  scope.provide(activityButtons, {
    [ClientActivityType.MID_AUTUMN_PASS]: {
      canShow: () => event().canShowPassCard,
      playLevel: () => event().playLevel,
      onClickHandle() {
        // The button can be visible before the event opens, and from `miniEventShowLevel` on,
        // while playing needs `miniEventLevel`. So the tap needs a check of its own.
        if (canEnter()) passWindowOf('midAutumn').showView();
      },
      redDotType: RedDotType.MidAtumPasscard,
    },
    [ClientActivityType.MID_AUTUMN_GIFT]: packButton(MidAtumPackageViewController),
  });
  scope.provide(passWindowOptions, { midAutumn: { openPlaceToEarnPoints: goToBoard } });
}

function installPopups(scope: Scope): void {
  // The keys are the names of the tasks. `announceResult` requests 'MidAutumnEndViewTask' by name,
  // so the two must stay equal.
  scope.provide(popups, {
    MidAutumnActivityOpenTask: new ShowViewTask(MidAutumnActivityOpenViewController, {
      urgency: 'news',
      // Opening the mini board also sets `isParticipated`, so a player who found it first gets no
      // welcome in this run.
      isDue: () => isOpenAndWorthBeginning(event()) && !event().isParticipated,
    }),
    MidAutumnPackageOpenTask: new ShowViewTask(MidAtumPackageViewController, {
      urgency: 'offer',
      // Without this, offers that had to wait could follow each other directly.
      secondsBetweenShowings: PACK_POPUP_INTERVAL,
      // With two offers a day, they are due from 540 and 1080 seconds of play. If the first has to
      // wait until 1080, both are due at once, and only the interval above keeps them apart.
      isDue: (window) => window.isPackPopupDue,
      open: (window) => window.showView({ triggerType: PackTrigger.Popup }),
      // Counted when shown, not when due, so that an offer that has to wait doesn't use up one of
      // the day's offers.
      onShown: (window) => window.countPopup(),
    }),
    // Leads the player to the mini board: at first by a guide, later by opening the board when many
    // moons are waiting.
    MidAutumnBoardTask: {
      urgency: 'owed',
      opensForBeginners: true,
      predicate: () =>
        event().isActivityOpen &&
        isInBoard() &&
        (miniBoard().isReminderDue || isGuideDue('MidAutumnMergeChecker')),
      async execute(onSeen) {
        onSeen();
        // The reminder wins if the guide is due as well. `execute` has to ask again, because
        // `predicate` doesn't say which of the two made the task due.
        if (!miniBoard().isReminderDue) {
          if (GuideTrigger.run('MidAutumnMergeChecker')) TaskView.instantiate?.tryScrollToLeft();
          return;
        }
        miniBoard().autoShowView();
        // Keeps the task running as long as the window is open. Otherwise it would end right after
        // opening it.
        await miniBoard().untilClosed();
      },
    },
    MidAutumnEndViewTask: new ShowViewTask(MidAutumnEndViewController, {
      urgency: 'owed',
      // Stays true until the end window has disappeared, so the result isn't lost while other
      // pop-ups go first.
      isDue: (window) => window.hasResultToShow,
    }),
  });
  scope.add(miniBoardSettled, (settlement) =>
    Entry.require(MidAutumnEndViewController).announceResult(settlement),
  );
}
