import { i18nManager } from '../../core/i18n-manager';
import { TickManager } from '../../core/tick-manager';
import { purchase, warnIfStillBuying } from '../../platform/pay/purchase';
import { SDKManager } from '../../platform/sdk-manager';
import { PlayerManager } from '../../player/player-manager';
import { pbMsg } from '../../protocol/messages';
import { reportBuyTap } from '../gift-packs/pack-rules';

/** The limited-time gift that the server sent last. */
export const limitGift = {
  giftModel: null as pbMsg.LimitGift | null,

  /** Seconds until the sale ends; 0 before its start and after its end. */
  get secondsLeft(): number {
    const { startTime = 0, endTime = 0 } = this.giftModel ?? {};
    const now = TickManager.timestamp;
    return now < startTime ? 0 : Math.max(endTime - now, 0);
  },

  isOnline(): boolean {
    return this.secondsLeft > 0;
  },

  /** How often the player can still buy the gift; Infinity if it has no limit. */
  get purchasesLeft(): number {
    if (!this.giftModel) return 0;
    const { pid, buyCount } = this.giftModel;
    const made = PlayerManager.instance.userData.shopData.getGoodsBuyNumberById(pid, 0);
    return buyCount > 0 ? buyCount - made : Infinity;
  },

  get buyableGift(): pbMsg.LimitGift | null {
    const { giftModel } = this;
    if (!giftModel || !SDKManager.Pay.hasPay || !this.isOnline()) return null;
    const isAllowed = PlayerManager.instance.userData.level >= giftModel.showLevel;
    return isAllowed && this.purchasesLeft > 0 ? giftModel : null;
  },

  /** Starts the purchase. Returns whether the player paid. */
  async pay(): Promise<boolean> {
    const gift = this.buyableGift;
    if (!gift || warnIfStillBuying()) return false;
    reportBuyTap(gift.pid);
    return purchase(
      pbMsg.EnPayPointType.POINT_GIFT,
      { id: gift.pid, price: gift.realAmount / 100 },
      { details: i18nManager.getLabel('limit_gift_title'), propCount: 3, goods: gift.rewards },
    );
  },
};
