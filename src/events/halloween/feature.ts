/*
 * Plugs the Halloween event into the registries that the rest of the game reads: festivals, reward
 * kinds, guide conditions, buttons, red dots, the card strip and popups. The feature's own
 * `install` provides the festival check and the hammer reward, while the one under `screens` adds
 * what leads the player to a window or a lesson. The entries hold callbacks instead of values, so
 * the state of the event is looked up in its controller when a callback runs, not at installation.
 * Taps and popup conditions therefore follow the event as it opens and closes.
 */
import { centerButtons, featureButtons } from '../../activities/entrances/ports';
import { isInBoard, isInMainRoomOrBoard } from '../../activities/pages';
import { PopupJudge } from '../../activities/popups/popup-judge';
import { popups } from '../../activities/popups/ports';
import { ShowViewTask } from '../../activities/popups/show-view-task';
import { boardViewHooks } from '../../board/view/ports';
import { ClientButtonType } from '../../core/button-types';
import { defineFeature } from '../../core/define-feature';
import { Entry } from '../../core/entry';
import type { Scope } from '../../core/port';
import { festivals } from '../../core/ports';
import { tip } from '../../core/tips-manager';
import { isMainBoardTop, onlyOnce } from '../../guide/conditions';
import { isGuideDue } from '../../guide/guide-gates';
import { guideCheckers } from '../../guide/ports';
import { ResourceType } from '../../player/resource-type';
import { pbMsg } from '../../protocol/messages';
import { entranceToShow, strip } from '../../tasks/ports';
import { rewardKinds } from '../../tasks/reward-kinds';
import { TaskRewardType } from '../../tasks/task-interface';
import { RedDotType, redDots } from '../../ui/red-dot-manager';
import { TabBarManager } from '../../ui/tabs/tab-bar-manager';
import { packButton } from '../common/event-pack-view-controller';
import { isOpenAndWorthBeginning } from '../common/popup-tasks';
import { HalloweenController } from './halloween-controller';
import { HALLOWEEN_ASSETS, PinataTrigger } from './halloween-define';
import {
  HalloweenActivityViewController,
  HalloweenEndViewController,
  HalloweenGiftpackViewController,
  HalloweenRewardViewController,
  HalloweenRuleViewController,
  HalloweenStartViewController,
} from './halloween-windows';
import { halloweenHooks } from './ports';

/**
 * A function and not a constant, so that loading this module doesn't yet touch the controller's
 * instance.
 */
const halloween = () => HalloweenController.instance;

/** The Halloween event: merges earn hammers, with which five players hit one pinata. */
export const halloweenFeature = defineFeature({
  controllers: [HalloweenController],
  install(scope) {
    // Uses `getController` with a fallback, unlike the other callbacks, so the answer is false and
    // not an error while there is no controller.
    scope.provide(festivals, {
      isHalloween: () => Entry.getController(HalloweenController)?.isActivityOpen ?? false,
    });
    scope.provide(rewardKinds, {
      [TaskRewardType.HalloweenHammer]: {
        isValid: () => halloween().isActivityOpen,
        picture: () => `res_${ResourceType.Hammer}`,
        // The hammers are added to the player's count first, and the same `count` then goes to
        // `dispatchPassCard`.
        pay({ count }, { from }) {
          halloween().addResourceCount(count);
          halloween().dispatchPassCard(count, from);
        },
      },
    });
  },
  screens: {
    controllers: [
      HalloweenActivityViewController,
      HalloweenStartViewController,
      HalloweenEndViewController,
      HalloweenRuleViewController,
      HalloweenRewardViewController,
      HalloweenGiftpackViewController,
    ],
    views: { HalloweenActivityView: () => import('./views/halloween-activity-view') },
    install(scope) {
      installEntrances(scope);
      installPopups(scope);
      scope.provide(guideCheckers, {
        // Tied to the other lesson: once `HalloweenViewChecker` is no longer due, this one can't
        // start either, even if it has never run.
        HalloweenTaskChecker: ({ notRun }) =>
          notRun && isMainBoardTop() && isGuideDue('HalloweenViewChecker'),
        HalloweenViewChecker: onlyOnce,
        // Sets no condition of its own.
        HalloweenViewClickPumpkinChecker: () => true,
      });
    },
  },
});

function installEntrances(scope: Scope): void {
  scope.provide(centerButtons, {
    [pbMsg.EnActivityType.ACTIVITY_TYPE_HALLOWEEN]: {
      canShow: () => halloween().showActivity,
      onClickHandle: onButtonTap,
    },
  });
  // `redDotType` stands after the spread, so it wins over a value of the same name from
  // `packButton`.
  scope.provide(featureButtons, {
    [ClientButtonType.HALLOWEEN_GIFTPACK]: {
      ...packButton(HalloweenGiftpackViewController),
      redDotType: RedDotType.HalloweenGiftPack,
    },
  });
  scope.provide(redDots, {
    [RedDotType.HalloweenGiftPack]: () =>
      Entry.require(HalloweenGiftpackViewController).isFirstOpenViewToday() && 'news',
  });
  scope.add(strip.entrances, {
    name: 'halloween',
    event: pbMsg.EnActivityType.ACTIVITY_TYPE_HALLOWEEN,
    prefab: `${HALLOWEEN_ASSETS}/entrance/prefab/halloween_entrance`,
    isValid: () => halloween().isActivityOpen,
    // The card's module is imported only when the strip calls `load`, so it doesn't burden the
    // start of the game.
    load: async () => (await import('./views/halloween-strip-card')).HalloweenEntrance,
  });
}

/**
 * The order of the checks matters. A player below `playLevel` gets the level tip even if the event
 * is already over. After that, an open event leads to the board, one that is online but closed to
 * its end window, and anything else to the "coming soon" tip.
 */
function onButtonTap(): void {
  const event = halloween();
  if (!event.levelCanPlay) tip('UI_tishi_lowlevel', [event.playLevel]);
  else if (event.isActivityOpen) {
    // Set before the jump, so that code which runs during the change to the board already finds
    // the event here.
    entranceToShow.event = event.activityType;
    Entry.require(TabBarManager).jumpToMainBoard();
  } else if (event.activityIsOnlineButClose()) Entry.require(HalloweenEndViewController).showView();
  else tip('UI_national_comingsoon');
}

function installPopups(scope: Scope): void {
  // Read anew at each check, so a flag that was set since the last check counts at once.
  const record = () => halloween().halloweenData.record;
  // Requested both by polling and when the board gets the focus. The request only names the task,
  // whose conditions stand in its entry below.
  const checkAutoPop = () => PopupJudge.request('HalloweenPinataTask');
  scope.add(halloweenHooks.polled, checkAutoPop);
  scope.add(boardViewHooks.focused, checkAutoPop);
  scope.provide(popups, {
    HalloweenStartViewTask: new ShowViewTask(HalloweenStartViewController, {
      urgency: 'news',
      isDue: () => isOpenAndWorthBeginning(halloween()) && !record().startViewOpen,
    }),
    HalloweenEndViewTask: new ShowViewTask(HalloweenEndViewController, {
      // If the player hasn't claimed the prize of a broken pinata, this window opens sooner,
      // because it says that the prize arrives by mail.
      urgency: () => (halloween().hasReward() ? 'owed' : 'news'),
      fits: isInMainRoomOrBoard,
      // Requires `startViewOpen`, so a player who was never introduced to the event isn't told
      // that it has ended. With `startViewOpen` true and `endViewOpen` false the window is due
      // after closing, and once `endViewOpen` is true it stays away.
      isDue: () =>
        halloween().isActivityOnline &&
        halloween().activityIsOnlineButClose() &&
        record().startViewOpen &&
        !record().endViewOpen,
    }),
    HalloweenPinataTask: new ShowViewTask(HalloweenActivityViewController, {
      urgency: 'owed',
      opensForBeginners: true,
      // The window's controller decides this itself, and no flag of the record is involved here.
      isDue: (screen) => screen.shouldOpenByItself,
      fits: isInBoard,
      // Replaces the plain opening in order to pass on that the window opened by itself and not
      // through a tap.
      open: (screen) => screen.open(PinataTrigger.Automatic),
    }),
  });
}
