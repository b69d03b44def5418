import { tunables } from '../../config/tunables';
import { DAY } from '../../core/calendar-time';
import { TickManager } from '../../core/tick-manager';
import { SDKManager } from '../../platform/sdk-manager';
import { PlayerManager } from '../../player/player-manager';
import { PlayerPrefs } from '../../player/player-prefs';
import { pbMsg } from '../../protocol/messages';
import {
  CardPrefKey,
  type QuickViewOptions,
  StoreCardView,
  WEEKLY_PASS_ENTRENCE,
  WEEKLY_PASS_TRIGGER_SCENE,
} from './card-defines';
import { StoreHotSaleController } from './store-hot-sale-controller';

/* Decides when the store cards may remind the player of themselves without a tap. */

const { STORE_CARD_VIP, STORE_CARD_WEEK } = pbMsg.EnStoreCardType;

/** Number of days before the end of the VIP card from which its renewal is offered. */
const RENEWAL_DAYS = 3;

const cards = () => StoreHotSaleController.instance;

/** A reminder that appears at most once a day, and only a limited number of times in all. */
class Reminder {
  constructor(
    private readonly timeKey: string,
    private readonly countKey: string,
    private readonly most: number,
  ) {}

  get canShowToday(): boolean {
    const last = PlayerPrefs.getInt(this.timeKey, 0);
    return !TickManager.isTimeToday(last) && PlayerPrefs.getInt(this.countKey, 0) < this.most;
  }

  noteShown(): void {
    PlayerPrefs.setInt(this.timeKey, TickManager.timestamp);
    PlayerPrefs.setInt(this.countKey, PlayerPrefs.getInt(this.countKey, 0) + 1);
  }

  reset(): void {
    for (const key of [this.timeKey, this.countKey]) PlayerPrefs.clearData(key);
  }
}

const buyReminder = new Reminder(CardPrefKey.TryReminded, CardPrefKey.TryReminders, 3);
const renewalReminder = new Reminder(CardPrefKey.VipReminded, CardPrefKey.VipReminders, 7);

/** Only players whose trial card has expired are reminded. */
export const shouldRemindUserBuyVip = (): boolean =>
  cards().isTryCardBuied() && !cards().hasRights() && buyReminder.canShowToday;

export const shouldRemindUserRenewalVip = (): boolean =>
  (cards().vipCardInfo()?.endTime ?? 0) > 0 &&
  cards().daysToOverdue() <= RENEWAL_DAYS &&
  renewalReminder.canShowToday;

/**
 * Marks the due reminders as shown. This can be more than one, because the reminders to buy a card
 * and to renew one share a window.
 */
export function countShownVipReminders(): void {
  if (shouldRemindUserBuyVip()) buyReminder.noteShown();
  if (shouldRemindUserRenewalVip()) renewalReminder.noteShown();
}

/** Lets the reminders of a newly bought card appear again. */
export function resetReminders(bought: readonly pbMsg.StoreCardData[]): void {
  for (const { cardType } of bought) {
    if (cardType === STORE_CARD_WEEK) PlayerPrefs.setBool(CardPrefKey.PassAnnounced, false);
    if (cardType === STORE_CARD_VIP)
      for (const reminder of [buyReminder, renewalReminder]) reminder.reset();
  }
}

// ---- the weekly pass ----

const passSecondsLeft = () => cards().cardSecondsLeft(STORE_CARD_WEEK);

export const isWeeklyPassAutoShow = (): boolean =>
  cards().lastOwnedWeeklyPass() !== undefined &&
  passSecondsLeft() < DAY &&
  !PlayerPrefs.getBool(CardPrefKey.PassAnnounced, false);

export function getWeeklyPassViewOpenData(): QuickViewOptions {
  const isOver = passSecondsLeft() <= 0;
  return {
    StoreCardView: StoreCardView.WeelyPass,
    triggerScene: WEEKLY_PASS_TRIGGER_SCENE[isOver ? 'renewal' : 'hasOneDay'],
    entrence: WEEKLY_PASS_ENTRENCE[isOver ? 'expiredPopUp' : 'oneDayPopUp'],
  };
}

export const hasWeeklyPassNews = (): boolean =>
  !PlayerPrefs.getBool(CardPrefKey.PassSeen, false) &&
  (!cards().lastOwnedWeeklyPass() || Math.floor(passSecondsLeft() / DAY) === 1);

// ---- the skip-ad card, before a video ----

function savedSkipAdOffers(): { readonly last: number; readonly today: number } {
  const [last = 0, count = 0] = PlayerPrefs.getString(CardPrefKey.AdOffers, '0_0')
    .split('_')
    .map(Number);
  return { last, today: TickManager.isTimeToday(last) ? count : 0 };
}

export function isSkipAdOfferDue(): boolean {
  const { last, today } = savedSkipAdOffers();
  const pause = tunables.skipAdOfferPause;
  return (
    SDKManager.Pay.hasPay &&
    !cards().canSkipAd() &&
    PlayerManager.instance.userData.level >= tunables.skipAdOfferLevel &&
    today < tunables.skipAdOffersADay &&
    TickManager.onlineTime >= pause &&
    TickManager.timestamp - last > pause
  );
}

export function countSkipAdOffer(): void {
  PlayerPrefs.setString(
    CardPrefKey.AdOffers,
    `${TickManager.timestamp}_${savedSkipAdOffers().today + 1}`,
  );
}
