import { isInBoard } from '../../activities/pages';
import { BoardController } from '../../board/model/board-controller';
import { BoardType } from '../../board/model/game-board-define';
import { ItemHelper } from '../../board/model/item-helper';
import type { SecondsLeft } from '../../core/durations';
import { i18nManager } from '../../core/i18n-manager';
import { TickManager } from '../../core/tick-manager';
import { tip } from '../../core/tips-manager';
import type { Point } from '../../engine';
import { RewardAdSpot } from '../../platform/ads/ad-define';
import { GameAdManager } from '../../platform/ads/game-ad-manager';
import { skipAdCard } from '../../platform/ads/ports';
import { earnByVideoOrCoupon } from '../../platform/ads/watch-video';
import { purchase } from '../../platform/pay/purchase';
import { SDKManager } from '../../platform/sdk-manager';
import { FunctionsUtils } from '../../player/functions-utils';
import { payOrExplain } from '../../player/pay';
import { PlayerManager } from '../../player/player-manager';
import { rewardViews } from '../../player/ports';
import { GetType, ResourceType, UseType } from '../../player/resource-type';
import { rewardTypeOfResource } from '../../player/reward-kinds';
import { pbMsg } from '../../protocol/messages';
import { takeUnclaimedToBoard } from '../../tasks/unclaimed/bring-to-board';
import { getShowModelByType } from './sections';
import type { Good } from './shop-defines';

const { REWARD_TYPE_AD_COUPON, REWARD_TYPE_MERGE_ITEM } = pbMsg.EnRewardType;

const shopData = () => PlayerManager.instance.userData.shopData;

export function rewardOf({ items, itemsnum }: Good): pbMsg.RewardItem {
  const resource = rewardTypeOfResource(Number(items));
  return pbMsg.RewardItem.create({
    type: resource ?? REWARD_TYPE_MERGE_ITEM,
    itemId: resource === undefined ? items : '',
    amount: Number.parseInt(itemsnum, 10) || 0,
  });
}

export const isPaidByVideo = ({ moneyType }: Good): boolean => moneyType === ResourceType.Video;
export const isPaidWithMoney = ({ moneyType }: Good): boolean => moneyType === ResourceType.Money;
export const isFree = (good: Good): boolean => good.price < 1 && !isPaidByVideo(good);

/**
 * Whether this build can sell the good. Some builds have no payment or no videos. A coupon that
 * skips videos isn't sold to players who needn't watch any.
 */
export function isSoldHere(good: Good): boolean {
  const hasVideos = GameAdManager.instance.getHasVideoAd();
  if (isPaidByVideo(good)) return hasVideos;
  if (rewardOf(good).type === REWARD_TYPE_AD_COUPON) return hasVideos && !skipAdCard.isValid();
  return !isPaidWithMoney(good) || SDKManager.Pay.hasPay;
}

/**
 * Returns how often the player can still buy the good before the next refresh; infinite if it has
 * no limit.
 */
export const purchasesLeft = ({ id, limitNum }: Good): number =>
  limitNum === -1 ? Number.POSITIVE_INFINITY : shopData().getGoodsBuyNumberById(id, limitNum);

/** Returns the seconds until the player can get the good by watching a video again. */
export function videoCdCount({ id, CDTime }: Good): SecondsLeft {
  const start = CDTime > 0 ? shopData().getCdTimeById(id) : 0;
  return start > 0 ? Math.max(0, start + CDTime - TickManager.timestamp) : 0;
}

export const isAvailable = (good: Good): boolean =>
  isSoldHere(good) &&
  getShowModelByType(good.type).includes(good) &&
  purchasesLeft(good) > 0 &&
  videoCdCount(good) === 0;

/**
 * Reduces the number of purchases left by one, and starts the cooldown of goods that cost a video.
 */
export function recordPurchase({ id, limitNum, CDTime }: Good): void {
  if (limitNum !== -1) shopData().minusGoodsBuyNumberById(id, limitNum);
  if (CDTime > 0) shopData().setCdTimeById(id, TickManager.timestamp);
}

/**
 * Puts bought items on the open board, as far as there is room. Returns where the last of them lies
 * on the screen, if any.
 */
function placeOnBoard({ itemId, amount }: pbMsg.RewardItem, from: Point): Point | undefined {
  const board = BoardController.curBoardType;
  if (board === undefined || !isInBoard() || !ItemHelper.canLieOn(board, itemId)) return undefined;
  let place: Point | undefined;
  for (let left = amount; left > 0; left--) {
    const next = takeUnclaimedToBoard(board, itemId, from);
    if (!next) break;
    place = next;
  }
  return place;
}

/**
 * Buys the good for diamonds, coins, a video or money, or takes it if it is free. Returns whether
 * the player got it. The reward flies in from `from`.
 */
export async function buyGood(good: Good, from?: Point): Promise<boolean> {
  if (!isAvailable(good)) return false;
  const reward = rewardOf(good);
  const price = Math.max(good.price, 0);
  const grant = (getType: GetType) => {
    recordPurchase(good);
    FunctionsUtils.takePbReward(reward, { getType, price, startWorldPoint: from });
    PlayerManager.sync();
    if (!from || !reward.itemId) return;
    const place = placeOnBoard(reward, from);
    rewardViews.flyItem(reward, from, place);
    // The store covers the button to the board and the box in which the item waits, so a tip says
    // where the item is.
    if (!place && ItemHelper.isItemOfBoard(BoardType.MAIN, reward.itemId)) tip('reward_in_lane');
  };
  if (isPaidByVideo(good)) {
    return earnByVideoOrCoupon(RewardAdSpot.StoreBuyBtn, () => grant(GetType.Video), {
      takesCoupon: true,
    });
  }
  if (isPaidWithMoney(good) && price > 0) {
    const details = i18nManager.getLabel(
      reward.itemId ? 'store_items_order' : 'store_diamonds_order',
    );
    const options = { details, propCount: reward.amount, goods: [reward] };
    return purchase(pbMsg.EnPayPointType.POINT_SHOP, good, options);
  }
  if (price > 0 && !payOrExplain(good.moneyType, price, UseType.BuyItem)) return false;
  grant(good.moneyType === ResourceType.Coin ? GetType.CoinBuy : GetType.DiamondBuy);
  return true;
}
