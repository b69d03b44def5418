import type { ConfigRow } from '../../config/config-model';
import { ShopModel } from '../../config/models';
import { TickManager } from '../../core/tick-manager';
import type { Point } from '../../engine';
import { SDKManager } from '../../platform/sdk-manager';
import { pay } from '../../player/pay';
import { PlayerManager } from '../../player/player-manager';
import { GetType, ResourceType, UseType } from '../../player/resource-type';
import type { pbMsg } from '../../protocol/messages';

/** The row of the store that sells energy for diamonds. */
const ROW = '1090113';

export const refillRow = (): ConfigRow<pbMsg.Shop> | undefined => ShopModel.getModelById(ROW);

/** The energy in one refill. */
export const refillAmount = (): number => Number.parseInt(refillRow()?.itemsnum ?? '', 10) || 0;

/** In diamonds: each refill of a day costs more than the last. 0 is free, -1 not for sale. */
export function refillPrice(): number {
  const price = refillRow()?.price ?? 0;
  if (price <= 0 || refillAmount() <= 0) return -1;
  return isFirstFree() ? 0 : price * (1 + boughtToday());
}

/** Buys at the price that the player saw, or not at all. The energy flies in from `from`. */
export function buyRefill(seenPrice: number, from?: Point): boolean {
  if (seenPrice !== refillPrice()) return false;
  if (!pay(ResourceType.Diamond, seenPrice, UseType.BuyPower)) return false;
  const { shopData, resData } = PlayerManager.instance.userData;
  // The free one doesn't make the others dearer.
  shopData.setGoodsBuyNumberById(ROW, boughtToday() + (seenPrice > 0 ? 1 : 0));
  shopData.setRefreshTimeById(ROW, TickManager.timestamp);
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

function boughtToday(): number {
  const { shopData } = PlayerManager.instance.userData;
  const isToday = TickManager.isTimeToday(shopData.getRefreshTimeById(ROW));
  return isToday ? shopData.getGoodsBuyNumberById(ROW, 0) : 0;
}
