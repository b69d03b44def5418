import { ItemHelper } from '../../board/model/item-helper';
import { PLATFORM_TYPE } from '../../core/framework-enum';
import { PlatformManager } from '../../platform/platform-manager';
import { PlayerManager } from '../../player/player-manager';
import { ResourceType } from '../../player/resource-type';
import { ShopType } from '../../player/user-shop-data-model';
import { isFree, isPaidByVideo, purchasesLeft, rewardOf } from './goods';
import { getShowModelByType, secondsToRefresh, sectionsOfPage } from './sections';
import type { Good } from './shop-defines';

/* What the rest of the game shows of the store: red dots and sale marks. */

const QQ_DOT_LEVEL = 5;
const BARGAIN_LEVEL = 8;

const level = () => PlayerManager.instance.userData.level;
const isQq = () => PlatformManager.instance.platform.platformType() === PLATFORM_TYPE.QQ;

/** A good without a limit would keep the dot on for ever. */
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

/** "-40%": how much less it costs than freeing the same item on the board. */
export function discountLabel(good: Good): string | null {
  if (good.type !== ShopType.TimeDis || good.moneyType !== ResourceType.Diamond) return null;
  const usual = (ItemHelper.itemConfigForId(good.items)?.unlockPrice ?? 0) * rewardOf(good).amount;
  return usual > good.price ? `-${Math.floor(100 - (100 * good.price) / usual)}%` : null;
}

export function bargainSecondsLeft(): number {
  const [good] = getShowModelByType(ShopType.TimeDis);
  return good ? secondsToRefresh(good) : Number.POSITIVE_INFINITY;
}

/** The discount with which the store sells this item now, to a player who has none waiting. */
export function bargainDiscountLabel(itemId: string): string | null {
  const { unclaimedItemData: box } = PlayerManager.instance.userData.unclaimedData;
  if (level() < BARGAIN_LEVEL || box.countOf(itemId) > 0) return null;
  const good = getShowModelByType(ShopType.TimeDis).find(
    (one) => one.items === itemId && purchasesLeft(one) > 0,
  );
  return good ? discountLabel(good) : null;
}
