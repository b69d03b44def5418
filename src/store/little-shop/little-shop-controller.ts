import type { Activity } from '../../activities/activity';
import { ActivityController, type SavedRunId } from '../../activities/activity-controller';
import { ActivityManager } from '../../activities/activity-manager';
import { UnlimitedGiftModel } from '../../config/models';
import { tunables } from '../../config/tunables';
import { Entry } from '../../core/entry';
import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import { i18nManager } from '../../core/i18n-manager';
import { TickManager } from '../../core/tick-manager';
import { registered } from '../../engine';
import { RewardAdSpot } from '../../platform/ads/ad-define';
import { skipAdCard } from '../../platform/ads/ports';
import { earnByVideoOrCoupon } from '../../platform/ads/watch-video';
import { AnalyticsSpot } from '../../platform/analytics/analytics-spot';
import { purchase } from '../../platform/pay/purchase';
import { SDKManager } from '../../platform/sdk-manager';
import { FunctionsUtils } from '../../player/functions-utils';
import { PlayerManager } from '../../player/player-manager';
import { playerPorts } from '../../player/ports';
import { GetType } from '../../player/resource-type';
import { pbMsg } from '../../protocol/messages';
import { fillChain, type Goods, paymentKind, rewardsOf } from './goods';

/** A shop with an endless chain of goods, of which the player can take only the first. */
@registered('LittleShopController')
export class LittleShopController extends ActivityController {
  readonly activityType = pbMsg.EnActivityType.ACTIVITY_TYPE_LITTLESHOP;

  static get instance(): LittleShopController {
    return Entry.require(LittleShopController);
  }

  get shopData(): pbMsg.LittleShopData {
    return PlayerManager.instance.userData.activityData.littleShopData;
  }

  get activityId(): SavedRunId {
    return this.shopData.activityId;
  }

  override get activity(): Activity | null {
    return ActivityManager.instance.getOnlineActivityByType(this.activityType);
  }

  override get levelOK(): boolean {
    return PlayerManager.instance.userData.level >= tunables.littleShopLevel;
  }

  canShow(): boolean {
    return this.activity !== null && this.levelOK && SDKManager.Pay.hasPay;
  }

  /** The goods on the shelves. Goods that the table no longer contains are left out. */
  get chain(): Goods[] {
    const { littleShopRewards } = this.shopData;
    return fillChain(littleShopRewards.flatMap((id) => UnlimitedGiftModel.getModelById(id) ?? []));
  }

  /**
   * Takes or buys `goods` if they are the first in the chain. A second tap on the same card
   * therefore does nothing.
   */
  async takeOrBuy(goods: Goods): Promise<void> {
    if (!this.canShow() || !this.isFirstInChain(goods.id)) return;
    SDKManager.Analytics.trackEvent(AnalyticsSpot.LittleShopBtn).parameter('id', goods.id).flush();
    const cost = paymentKind(goods);
    if (cost === 'free' || (cost === 'video' && skipAdCard.isValid())) this.addReward(goods);
    else if (cost === 'video') {
      const { activityId } = this;
      // A video that ends after the shop's run has ended still gives its reward.
      const isStillUseful = () => this.isFirstInChain(goods.id) || this.activityId !== activityId;
      await earnByVideoOrCoupon(RewardAdSpot.LittleShop, () => this.addReward(goods), {
        isStillUseful,
      });
    } else if (cost === 'money') {
      const details = i18nManager.getLabel('little_shop_title');
      const options = { details, goods: rewardsOf(goods) };
      await purchase(pbMsg.EnPayPointType.LITTLE_SHOPE, goods, options);
    }
  }

  /**
   * Removes goods from the chain after the player took or paid for them. The chain changes only if
   * they are still the first ones, because a late purchase may belong to an earlier chain.
   */
  advanceChain(takenGoodsId: string): void {
    const { shopData } = this;
    if (this.isFirstInChain(takenGoodsId)) {
      shopData.littleShopRewards = fillChain(this.chain.slice(1)).map((goods) => goods.id);
      shopData.level++;
      shopData.refreshPage = true;
    }
    playerPorts.report('unlimitedstore_btn', {
      id: takenGoodsId,
      goods_level: shopData.level,
      btn_click_time: TickManager.timestamp,
    });
  }

  /** Starts the chain again from its first goods, for the current run. */
  protected deleteData(): void {
    PlayerManager.instance.userData.activityData.littleShopData = pbMsg.LittleShopData.create({
      activityId: String(this.activity?.id ?? ''),
    });
  }

  private isFirstInChain(id: string): boolean {
    return this.chain[0]?.id === id;
  }

  /** Grants the goods, and removes them from the shop's chain of goods. */
  private addReward(goods: Goods): void {
    const rewards = rewardsOf(goods);
    this.advanceChain(goods.id);
    FunctionsUtils.takeAndShowReward(rewards, GetType.LittleShop, showNextGoods);
    PlayerManager.sync();
  }
}

/** Tells the window to move the next goods up. Call this when the player has seen the rewards. */
export const showNextGoods = (): void => EventManager.dispatch(EventName.UP_LITTLE_SHOP);

declare module '../../core/event-name' {
  interface EventPayloads {
    [EventName.UP_LITTLE_SHOP]: [];
  }
}
