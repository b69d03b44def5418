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

/** Seconds of one sitting after which the rights are offered. */
const ONLINE_TIME = 1200;

/** Sells one store card. */
@registered('StoreHotSaleQuickViewController')
export class StoreHotSaleQuickViewController extends BaseViewController<StoreHotSaleQuickView> {
  showCard(card: StoreCardView): void {
    this.showView({ StoreCardView: card });
  }

  showRenewalView(): void {
    this.showCard(StoreCardView.Renewal);
  }

  /** The cheapest way to the VIP rights. */
  skipToRights(): void {
    const hadTrial = StoreHotSaleController.instance.isTryCardBuied();
    this.showCard(hadTrial ? StoreCardView.Vip : StoreCardView.Try);
  }

  /** See `skipAdCard.offer`. It settles at once where none is due. */
  async checkHotSaleViewAdTask(): Promise<boolean> {
    if (!isSkipAdOfferDue()) return true;
    countSkipAdOffer();
    await this.showUntilClosed({ StoreCardView: StoreCardView.Ad });
    // The rewards of a card that was bought here come before the video's own, which they would cover.
    const rewards = Entry.require(RewardViewController);
    while (rewards.isViewVisible) await rewards.untilClosed();
    return !this.wasDropped;
  }

  popupToday(): boolean {
    return TickManager.isTimeToday(PlayerPrefs.getInt(CardPrefKey.RightsOffered, 0));
  }

  isOnlineTimeEnough(): boolean {
    return TickManager.onlineTime >= ONLINE_TIME;
  }

  showRightsWhenOnlineIntervalEnough(): void {
    PlayerPrefs.setInt(CardPrefKey.RightsOffered, TickManager.timestamp);
    this.skipToRights();
  }
}
