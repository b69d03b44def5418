import type { Point } from '../../engine';
import { SDKManager } from '../../platform/sdk-manager';
import { payOrExplain } from '../../player/pay';
import { PlayerManager } from '../../player/player-manager';
import { GetType, ResourceType, UseType } from '../../player/resource-type';
import { ShopType } from '../../player/user-shop-data-model';
import { getShowModelByType } from '../shop/sections';
import { type Good, diamondShopModelID as ROW } from '../shop/shop-defines';

/**
 * The store row that sells energy for diamonds. Reading it also resets its purchase count if that
 * is due.
 */
const refillRow = (): Good | undefined =>
  getShowModelByType(ShopType.Power).find(({ id }) => id === ROW);

/** Energy that one refill gives. */
export const refillAmount = (): number => Number.parseInt(refillRow()?.itemsnum ?? '', 10) || 0;

/**
 * Price of the next refill in diamonds: 0 if it is free, null if it isn't for sale. Each refill of
 * a day costs more than the previous one.
 */
export function refillPrice(): number | null {
  const price = refillRow()?.price ?? 0;
  if (price <= 0 || refillAmount() <= 0) return null;
  return isFirstFree() ? 0 : price * (1 + refillsBoughtToday());
}

/**
 * Buys a refill, but only at the price that the player saw. Returns whether it was bought. The
 * energy flies in from `from`.
 */
export function buyRefill(seenPrice: number, from?: Point): boolean {
  if (seenPrice !== refillPrice()) return false;
  if (!payOrExplain(ResourceType.Diamond, seenPrice, UseType.BuyPower)) return false;
  const { shopData, resData } = PlayerManager.instance.userData;
  // A free refill doesn't raise the price of the next one.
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

/**
 * Whether the next refill is free, because it is the player's very first and the server gives that
 * one away.
 */
function isFirstFree(): boolean {
  const { diamondBuyPoweCount } = PlayerManager.instance.userResData;
  return SDKManager.Pay.hasFirstFree && diamondBuyPoweCount === 0;
}

const refillsBoughtToday = (): number =>
  PlayerManager.instance.userData.shopData.getGoodsBuyNumberById(ROW, 0);
