import { Entry } from '../../core/entry';
import { TickManager } from '../../core/tick-manager';
import { registered } from '../../engine';
import { PlayerPrefs } from '../../player/player-prefs';
import { BaseViewController } from '../../ui';
import { RewardViewController } from '../../ui/reward/reward-view-controller';
import { CardPrefKey, StoreCardView } from './card-defines';
import { countSkipAdOffer, isSkipAdOfferDue } from './reminders';
import { StoreHotSaleController } from './store-hot-sale-controller';
import type { StoreHotSaleQuickView } from './store-hot-sale-quick-view';

/** Seconds of play since the game's start after which the VIP rights are offered. */
const ONLINE_TIME = 1200;

/** The window that sells one store card. */
@registered('StoreHotSaleQuickViewController')
export class StoreHotSaleQuickViewController extends BaseViewController<StoreHotSaleQuickView> {
  offerCard(card: StoreCardView): void {
    this.showView({ StoreCardView: card });
  }

  /**
   * Opens the cheapest card with the VIP rights: the trial card, or the VIP card if the player has
   * had a trial.
   */
  skipToRights(): void {
    const hadTrial = StoreHotSaleController.instance.isTryCardBuied();
    this.offerCard(hadTrial ? StoreCardView.Vip : StoreCardView.Try);
  }

  /**
   * Offers the skip-ad card before a video if that is due, and waits until the player has closed
   * the offer. Returns false if the player turned to something else before the offer appeared.
   */
  async checkHotSaleViewAdTask(): Promise<boolean> {
    if (!isSkipAdOfferDue()) return true;
    countSkipAdOffer();
    await this.showUntilClosed({ StoreCardView: StoreCardView.Ad });
    // If the player bought the card, wait until the window with its rewards has closed, because it
    // would cover the video's reward.
    const rewards = Entry.require(RewardViewController);
    while (rewards.isViewVisible) await rewards.untilClosed();
    return !this.wasDropped;
  }

  /** Whether the VIP rights have already been offered without a tap today. */
  popupToday(): boolean {
    return TickManager.isTimeToday(PlayerPrefs.getInt(CardPrefKey.RightsOffered, 0));
  }

  isOnlineTimeEnough(): boolean {
    return TickManager.onlineTime >= ONLINE_TIME;
  }

  /** Offers the VIP rights at once. The caller has checked `isOnlineTimeEnough`. */
  showRightsWhenOnlineIntervalEnough(): void {
    PlayerPrefs.setInt(CardPrefKey.RightsOffered, TickManager.timestamp);
    this.skipToRights();
  }
}
