/*
 * Connects the scratch event to the board, the pass, the entrances and the popups. A collected
 * ticket passes two listeners, one for the coins and one for the pass points. `installEntrances`
 * sets up the strip card, the buttons, the red dot for unspent coins and the links out of the pass
 * window, while `installPopups` sets up the windows that open without a tap. Both open the same
 * scratch card window and tell it through `ScratchViewOpenType` which way the player came.
 */
import { canEnterOrExplain, canShowEventButtons } from '../../activities/entrances/enter-activity';
import { activityButtons, featureButtons } from '../../activities/entrances/ports';
import { isInBoard } from '../../activities/pages';
import { popups } from '../../activities/popups/ports';
import { ShowViewTask } from '../../activities/popups/show-view-task';
import { BoardType } from '../../board/model/game-board-define';
import { boardHooks } from '../../board/model/ports';
import { ClientActivityType, ClientButtonType } from '../../core/button-types';
import { defineFeature } from '../../core/define-feature';
import { Entry } from '../../core/entry';
import { EventName } from '../../core/event-name';
import type { Scope } from '../../core/port';
import { tip } from '../../core/tips-manager';
import { passButton, withoutNotificationOffer } from '../../passcard/entrance/pass-entrance';
import { registerPassPointItems } from '../../passcard/model/board-points';
import { passes } from '../../passcard/model/ports';
import { passWindowOptions } from '../../passcard/window/ports';
import { playerHooks } from '../../player/ports';
import { ResourceType } from '../../player/resource-type';
import { strip } from '../../tasks/ports';
import { RedDotManager, RedDotType, redDots } from '../../ui/red-dot-manager';
import { TabBarManager } from '../../ui/tabs/tab-bar-manager';
import { delayedOfferTask, packButton } from '../common/event-pack-view-controller';
import { listen } from '../common/listen';
import { firstShowTask } from '../common/popup-tasks';
import { eventHooks } from '../common/ports';
import { ScratchController } from './scratch-controller';
import { ScratchViewOpenType } from './scratch-define';
import { installGuides } from './scratch-guides';
import {
  ActivityGiftpackViewController,
  CommonInfoViewController,
  ScratchGetRewardInfoViewController,
  ScratchRuleViewController,
  ScratchStartViewController,
  ScratchViewController,
} from './scratch-windows';

/**
 * Looked up at each call, so nothing is requested from `ScratchController` while the module loads.
 */
const event = () => ScratchController.instance;
const card = () => Entry.require(ScratchViewController);
/**
 * Carries no value of its own. Whether the dot shows is decided by the check registered under
 * `redDots`.
 */
const refreshDot = () => RedDotManager.sendRedDotRefresh([RedDotType.Scratch]);

/**
 * The scratch event: products bring tickets along, with which the player scratches a card of hidden
 * prizes.
 */
export const scratchFeature = defineFeature({
  controllers: [ScratchController],
  install(scope) {
    scope.provide(passes, { scratch: {} });
    // A ticket is worth a coin and a point of the pass. This listener adds the coin, and leaves the
    // ticket to the next listener, which adds the point.
    scope.add(boardHooks.collectForEvent, ({ resType, resRewardCount }) => {
      // The amount is the ticket's own reward count, so a ticket that counts for 5 adds 5 coins.
      // Other resources pass through unchanged.
      if (resType === ResourceType.ScratchPassValue) event().addCoin(resRewardCount);
      return false;
    });
    // Has to stay below the coin listener. This one takes the ticket, so if it came first, the
    // coins could be lost.
    registerPassPointItems(scope, 'scratch', ResourceType.ScratchPassValue, 'scratch_task_upload');
    scope.add(playerHooks.dayBegan, () => event().onDayChange());
  },
  screens: {
    controllers: [
      ScratchViewController,
      ScratchStartViewController,
      ScratchRuleViewController,
      ScratchGetRewardInfoViewController,
      CommonInfoViewController,
      ActivityGiftpackViewController,
    ],
    views: {
      ScratchView: () => import('./views/scratch-view'),
      ScratchGetRewardInfoView: () => import('./views/scratch-get-reward-info-view'),
      CommonInfoView: () => import('./views/common-info-view'),
    },
    install(scope) {
      installEntrances(scope);
      installPopups(scope);
      installGuides(scope);
    },
  },
});

function installEntrances(scope: Scope): void {
  scope.add(strip.entrances, {
    name: 'scratch',
    prefab: 'remote/-activity/-scratch/entrance/scratch_entrance',
    // Stricter than the button below: the card needs the main board as well as a valid event.
    isValid: (board) => board === BoardType.MAIN && event().isActivityValid(),
    load: async () => (await import('./views/scratch-strip-card')).ScratchEntrance,
  });
  scope.provide(activityButtons, {
    [ClientActivityType.SCRATCH]: {
      canShow: (activity) => canShowEventButtons() && !activity.isOnlineButClose(),
      playLevel: () => event().playLevel,
      onClickHandle(activity) {
        // The level is checked first, so a player below it gets this tip and `canEnterOrExplain`
        // doesn't run. That function tells the player about other obstacles itself, which is why
        // there is no last `else`.
        if (!event().levelCanPlay) tip('UI_tishi_lowlevel', [event().playLevel]);
        else if (canEnterOrExplain(activity)) card().showView(ScratchViewOpenType.MAIN);
        return false;
      },
      redDotType: RedDotType.Scratch,
    },
    [ClientActivityType.SCRATCH_PASS]: withoutNotificationOffer(passButton('scratch')),
  });
  scope.provide(featureButtons, {
    [ClientButtonType.ACTIVITY_GIFTPACK]: packButton(ActivityGiftpackViewController),
  });
  scope.provide(redDots, {
    // Both conditions are needed: coins left over from a run that has ended must not light the
    // dot.
    [RedDotType.Scratch]: () => event().isActivityValid() && event().scratchCoinCount > 0,
  });
  // The hook reports other events too, so the controller is compared by identity. The listener is
  // tied to `whileOpen` and not to the feature's `scope`, so it lasts no longer than the run and
  // doesn't pile up when the event opens again.
  scope.add(eventHooks.opened, (opened, whileOpen) => {
    if (opened !== event()) return;
    listen(whileOpen, EventName.UP_RES, ({ resourceType }) => {
      // Other resources change often and can't affect this dot, so they cause no refresh.
      if (resourceType === ResourceType.ScratchCoin) refreshDot();
    });
    // Coins saved from an earlier session send no `UP_RES` now, so the dot needs one refresh at
    // the start.
    refreshDot();
  });
  scope.provide(passWindowOptions, {
    scratch: {
      openRules: () => Entry.require(ScratchRuleViewController).showView(),
      openPlaceToEarnPoints() {
        // The window of the pass may have been opened from the scratch card's window, which must
        // close as well.
        card().hideView();
        Entry.require(TabBarManager).jumpToMainBoard();
      },
    },
  });
}

/**
 * Adds three popups: the start window, the scratch card and the gift pack offer. The first depends
 * on the event being valid, and the card on a flag that its own window controller keeps.
 */
function installPopups(scope: Scope): void {
  scope.provide(popups, {
    ScratchStartViewTask: firstShowTask(ScratchStartViewController, () =>
      event().isActivityValid(),
    ),
    ScratchCardTask: new ShowViewTask(ScratchViewController, {
      urgency: 'owed',
      opensForBeginners: true,
      isDue: (window) => window.isAutoShowDue,
      fits: isInBoard,
      // `BOARD` marks an opening by the popup queue, where the entrance button passes `MAIN`.
      open: (window) => window.showView(ScratchViewOpenType.BOARD),
      onShown(window) {
        // Set once the window has been shown, not when it becomes due. A popup that is held back,
        // for instance because the player isn't in a board, therefore isn't counted as shown.
        window.hasAutoShown = true;
      },
    }),
    ScratchPackTask: delayedOfferTask(ActivityGiftpackViewController),
  });
}
