/*
 * Holds the rules of the daily box offer. Both ways to a box, a video or a payment, end in
 * `giveBox`, which raises the matching counter in the player's card data, hands over the box and
 * dispatches an event for the window. The getters work out limits and price from those counters at
 * each read, so there is no second copy to keep in step.
 */
import { CARD_BOX_PRICES, CARD_BOX_VIDEOS_A_DAY } from '../../../content/tables/tunables';
import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import { RewardAdSpot } from '../../platform/ads/ad-define';
import { GameAdManager } from '../../platform/ads/game-ad-manager';
import { earnByVideoOrCoupon } from '../../platform/ads/watch-video';
import { FunctionsUtils } from '../../player/functions-utils';
import { payOrExplain } from '../../player/pay';
import { GetType, ResourceType } from '../../player/resource-type';
import { pbMsg } from '../../protocol/messages';
import { CardController } from '../model/card-controller';
import { MAIN_BOX_ITEM, SEASON_BOX_ITEM } from '../model/card-define';

const record = () => CardController.instance.userCardData;

/** Gives a few card boxes a day, for a video or for diamonds. */
export const videoChest = {
  /**
   * Item id of the box on offer: the season's box, or the main album's box while no season is open.
   */
  get boxItemId(): string {
    return CardController.instance.cardActivityValid ? SEASON_BOX_ITEM : MAIN_BOX_ITEM;
  },
  get videosLeft(): number {
    // The clamp matters if the saved count exceeds the table's limit: a limit of 2 and a count of
    // 3 give 0, not -1.
    return Math.max(0, CARD_BOX_VIDEOS_A_DAY - record().videoChestBuyNumber);
  },
  get canWatch(): boolean {
    const videos = GameAdManager.instance;
    return this.videosLeft > 0 && videos.getHasVideoByAdSpot(RewardAdSpot.CardVideoChest);
  },
  get purchasesLeft(): number {
    return Math.max(0, CARD_BOX_PRICES.length - record().videoChestByDiamondNumber);
  },
  /** The price of today's next box, in diamonds. Undefined if today's boxes are sold out. */
  get nextBoxPrice(): number | undefined {
    // The number of boxes bought is also the index of the next price: after 1 purchase this reads
    // entry 1, the second price.
    return CARD_BOX_PRICES[record().videoChestByDiamondNumber];
  },

  async earnBoxByVideo(): Promise<boolean> {
    if (!this.canWatch) return false;
    const grant = () => giveBox('videoChestBuyNumber');
    return earnByVideoOrCoupon(RewardAdSpot.CardVideoChest, grant, { takesCoupon: true });
  },

  buy(): boolean {
    const { nextBoxPrice: price } = this;
    // Sold out is checked first, so `payOrExplain` is never called without a price.
    if (price === undefined || !payOrExplain(ResourceType.Diamond, price)) return false;
    giveBox('videoChestByDiamondNumber');
    return true;
  },
};

function giveBox(counter: 'videoChestBuyNumber' | 'videoChestByDiamondNumber'): void {
  // Counting comes before the event, so its listeners already see the new limits and price.
  record()[counter]++;
  const type = pbMsg.EnRewardType.REWARD_TYPE_MERGE_ITEM;
  // The box is chosen now and not when the video began, so a season that ends in between gives the
  // main album's box.
  const box = [pbMsg.RewardItem.create({ type, itemId: videoChest.boxItemId, amount: 1 })];
  FunctionsUtils.takeAndSyncPbRewards(box, GetType.CardBox);
  EventManager.dispatch(EventName.CARD_VIDEO_CHEST_CHANGE, box);
}

declare module '../../core/event-name' {
  interface EventPayloads {
    [EventName.CARD_VIDEO_CHEST_CHANGE]: [box: readonly pbMsg.RewardItem[]];
  }
}
