import type { Point } from '../../engine';
import { SDKManager } from '../../platform/sdk-manager';
import { pay } from '../../player/pay';
import { PlayerManager } from '../../player/player-manager';
import { GetType, ResourceType, UseType } from '../../player/resource-type';
import { ShopType } from '../../player/user-shop-data-model';
import { getShowModelByType } from '../shop/sections';
import { type Good, diamondShopModelID as ROW } from '../shop/shop-defines';

/** The row that sells energy for diamonds, with its count renewed if that is due. */
const refillRow = (): Good | undefined =>
  getShowModelByType(ShopType.Power).find(({ id }) => id === ROW);

/** The energy in one refill. */
export const refillAmount = (): number => Number.parseInt(refillRow()?.itemsnum ?? '', 10) || 0;

/** In diamonds: each refill of a day costs more than the last. 0 is free, -1 not for sale. */
export function refillPrice(): number {
  const price = refillRow()?.price ?? 0;
  if (price <= 0 || refillAmount() <= 0) return -1;
  return isFirstFree() ? 0 : price * (1 + refillsBoughtToday());
}

/** Buys at the price that the player saw, or not at all. The energy flies in from `from`. */
export function buyRefill(seenPrice: number, from?: Point): boolean {
  if (seenPrice !== refillPrice()) return false;
  if (!pay(ResourceType.Diamond, seenPrice, UseType.BuyPower)) return false;
  const { shopData, resData } = PlayerManager.instance.userData;
  // The free one doesn't make the others dearer.
  shopData.setGoodsBuyNumberById(ROW, refillsBoughtToday() + (seenPrice > 0 ? 1 : 0));
  resData.addDiamondBuyPoweCount();
  resData.addResource(ResourceType.Power, refillAmount(), {
    getType: GetType.DiamondBuy,
    price: seenPrice,
    startWorldPoint: from,
  });
  PlayerManager.sync();
  return true;
}

/** The very first refill, where the server gives it away. */
function isFirstFree(): boolean {
  const { diamondBuyPoweCount } = PlayerManager.instance.userResData;
  return SDKManager.Pay.hasFirstFree && diamondBuyPoweCount === 0;
}

const refillsBoughtToday = (): number =>
  PlayerManager.instance.userData.shopData.getGoodsBuyNumberById(ROW, 0);
