import { ItemHelper } from '../../board/model/item-helper';
import { PLATFORM_TYPE } from '../../core/framework-enum';
import { PlatformManager } from '../../platform/platform-manager';
import { PlayerManager } from '../../player/player-manager';
import { ResourceType } from '../../player/resource-type';
import { ShopType } from '../../player/user-shop-data-model';
import { isFree, isPaidByVideo, purchasesLeft, rewardOf } from './goods';
import { getShowModelByType, secondsToRefresh, sectionsOfPage } from './sections';
import type { Good } from './shop-defines';

/* Parts of the store that other screens show: red dots and discounts. */

const QQ_DOT_LEVEL = 5;
const BARGAIN_LEVEL = 8;

const level = () => PlayerManager.instance.userData.level;
const isQq = () => PlatformManager.instance.platform.platformType() === PLATFORM_TYPE.QQ;

/**
 * Whether the player can still take a limited good. Goods without a limit don't count, because the
 * red dot would never disappear.
 */
const isUnclaimed = (good: Good): boolean => good.limitNum !== -1 && purchasesLeft(good) > 0;

export function isShowFreeRedSpot(): boolean {
  if (isQq() && level() < QQ_DOT_LEVEL) return false;
  return Object.values(sectionsOfPage)
    .flat()
    .some((type) => getShowModelByType(type).some((good) => isFree(good) && isUnclaimed(good)));
}

export const isShowVideoRedSpot = (): boolean =>
  isQq() &&
  level() >= QQ_DOT_LEVEL &&
  getShowModelByType(ShopType.EveryDay).some(
    (good) => isPaidByVideo(good) && good.price < 1 && isUnclaimed(good),
  );

/**
 * Returns how much cheaper the good is than freeing the same item on the board, such as "-40%";
 * null if it isn't cheaper.
 */
export function discountLabel(good: Good): string | null {
  if (good.type !== ShopType.TimeDis || good.moneyType !== ResourceType.Diamond) return null;
  const usual = (ItemHelper.itemConfigForId(good.items)?.unlockPrice ?? 0) * rewardOf(good).amount;
  return usual > good.price ? `-${Math.floor(100 - (100 * good.price) / usual)}%` : null;
}

export function bargainSecondsLeft(): number {
  const [good] = getShowModelByType(ShopType.TimeDis);
  return good ? secondsToRefresh(good) : Number.POSITIVE_INFINITY;
}

/**
 * Returns the discount at which the store sells this item now. Null if there is none, or if the
 * player already has such an item waiting in the box.
 */
export function bargainDiscountLabel(itemId: string): string | null {
  const { unclaimedItemData: box } = PlayerManager.instance.userData.unclaimedData;
  if (level() < BARGAIN_LEVEL || box.countOf(itemId) > 0) return null;
  const good = getShowModelByType(ShopType.TimeDis).find(
    (one) => one.items === itemId && purchasesLeft(one) > 0,
  );
  return good ? discountLabel(good) : null;
}
