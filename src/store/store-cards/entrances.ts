/*
 * Connects the store cards to the rest of the game through ports: room buttons, a red dot, queries
 * about the VIP and skip-ad cards, and pop-ups. The entries are callbacks that ask
 * StoreHotSaleController or the reminder functions anew on each call, so they follow a purchase or
 * an expiry without being told. Taps and pop-ups then open the quick view or the VIP reward
 * window. A pop-up that opens the quick view has its showing saved in PlayerPrefs, and its isDue
 * reads that back to limit repeats.
 */
import { featureButtons, vipAndAdCards } from '../../activities/entrances/ports';
import { PopupJudge } from '../../activities/popups/popup-judge';
import { popups } from '../../activities/popups/ports';
import { ShowViewTask } from '../../activities/popups/show-view-task';
import { ClientButtonType } from '../../core/button-types';
import { Entry } from '../../core/entry';
import type { Scope } from '../../core/port';
import { SDKManager } from '../../platform/sdk-manager';
import { PlayerPrefs } from '../../player/player-prefs';
import { playerHooks } from '../../player/ports';
import { pbMsg } from '../../protocol/messages';
import { RedDotType, redDots } from '../../ui/red-dot-manager';
import { CardPrefKey, StoreCardView, WEEKLY_PASS_ENTRENCE } from './card-defines';
import {
  countShownVipReminders,
  getWeeklyPassViewOpenData,
  hasWeeklyPassNews,
  isWeeklyPassAutoShow,
  shouldRemindUserBuyVip,
  shouldRemindUserRenewalVip,
} from './reminders';
import { StoreHotSaleController } from './store-hot-sale-controller';
import { StoreHotSaleQuickViewController } from './store-hot-sale-quick-view-controller';
import { isVipRewardWaiting } from './vip-reward';
import { VipRewardViewController } from './vip-reward-view-controller';

const { STORE_CARD_TRY, STORE_CARD_VIP } = pbMsg.EnStoreCardType;

const cards = () => StoreHotSaleController.instance;
const quickView = () => Entry.require(StoreHotSaleQuickViewController);
const hasPay = () => SDKManager.Pay.hasPay;

const icons: Readonly<Partial<Record<StoreCardView, string>>> = {
  [StoreCardView.Try]: 'icon_ex',
  [StoreCardView.Vip]: 'icon_fun',
};

/** Provides the buttons around the room that lead to the store cards. */
export function installEntrances(scope: Scope): void {
  scope.provide(featureButtons, {
    [ClientButtonType.HOT_SALE]: {
      canShow: () => hasPay() && cards().townViewHotSaleButtonVisible(),
      // While this button is visible, the player lacks the VIP or the skip-ad card, so
      // cardToOffer() doesn't get as far as the weekly pass here.
      onClickHandle: () => quickView().offerCard(cards().cardToOffer()),
      getIconName: () => icons[cards().cardToOffer()] ?? 'icon_ad',
    },
    [ClientButtonType.WEEKLY_PASS]: {
      // isWeeklyPassOffered() already includes the check for payment, so hasPay() isn't repeated.
      canShow: () => cards().isWeeklyPassOffered(),
      onClickHandle: () =>
        quickView().showView({
          StoreCardView: StoreCardView.WeelyPass,
          entrence: WEEKLY_PASS_ENTRENCE.activeOpening,
        }),
      redDotType: RedDotType.WeeklyPass,
    },
  });
  scope.provide(redDots, { [RedDotType.WeeklyPass]: () => hasWeeklyPassNews() && 'news' });
  scope.provide(vipAndAdCards, {
    cards: {
      canSkipAd: () => cards().canSkipAd(),
      // A running VIP card takes precedence over a trial. If the VIP card has ended and the trial
      // has 600 seconds left, the result is 600; with neither card the difference is negative and
      // becomes 0.
      vipSecondsLeft: () =>
        Math.max(
          0,
          cards().cardSecondsLeft(cards().isVipValid() ? STORE_CARD_VIP : STORE_CARD_TRY),
        ),
      openSkipAd: () => quickView().offerCard(StoreCardView.Ad),
      openVip: () => Entry.require(VipRewardViewController).showView(),
    },
  });
}

/** Registers the pop-ups of the store cards, which are windows that open without a tap. */
export function installPopups(scope: Scope): void {
  // Starts as false, so a reward that is already waiting at the first tick counts as a change and
  // is requested. Later ticks find both values true and request nothing until the reward has
  // stopped waiting in between.
  let wasWaiting = false;
  // Requests the reward window when a daily reward becomes available: with a new card, or on a new
  // day.
  scope.add(playerHooks.secondPassed, () => {
    const isWaiting = isVipRewardWaiting();
    if (isWaiting && !wasWaiting) PopupJudge.request('VipRewardViewTask');
    wasWaiting = isWaiting;
  });
  scope.provide(popups, {
    VipRewardViewTask: new ShowViewTask(VipRewardViewController, {
      urgency: 'owed',
      every: 'day',
      // Beginners see this pop-up, too, because they may have bought the card, and each day has its
      // own reward.
      opensForBeginners: true,
      isDue: isVipRewardWaiting,
    }),
    WeeklyPassTask: new ShowViewTask(StoreHotSaleQuickViewController, {
      urgency: 'offer',
      // Due in the last day of a pass and after its end, but not for players who never had one.
      // Once shown, it stays silent until a new pass clears PassAnnounced.
      isDue: () => hasPay() && isWeeklyPassAutoShow(),
      open: (quick) => quick.showView(getWeeklyPassViewOpenData()),
      onShown: () => PlayerPrefs.setBool(CardPrefKey.PassAnnounced, true),
    }),
    StoreHotSaleQuickViewTask: new ShowViewTask(StoreHotSaleQuickViewController, {
      urgency: 'offer',
      // The renewal reminder rounds days up: 2.5 days left count as 3 and are within its limit. An
      // ended VIP card counts as 0 days, so it is due as well.
      isDue: () => hasPay() && (shouldRemindUserBuyVip() || shouldRemindUserRenewalVip()),
      open: (quick) => quick.offerCard(StoreCardView.Renewal),
      onShown: countShownVipReminders,
    }),
    StoreHotSaleQuickViewOnlineTask: new ShowViewTask(StoreHotSaleQuickViewController, {
      urgency: 'offer',
      secondsBetweenShowings: 3600,
      isDue: (quick) =>
        hasPay() && !cards().hasRights() && !quick.popupToday() && quick.isOnlineTimeEnough(),
      // This call saves today's date before it opens the window, which makes popupToday() true and
      // ends the pop-up for the day.
      open: (quick) => quick.showRightsWhenOnlineIntervalEnough(),
    }),
  });
}
