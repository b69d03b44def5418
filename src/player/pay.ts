import { TickManager } from '../core/tick-manager';
import { tip } from '../core/tips-manager';
import { PlayerManager } from './player-manager';
import { playerHooks } from './ports';
import { ResourceType, UseType } from './resource-type';

const shortageTips: Readonly<Partial<Record<ResourceType, string>>> = {
  [ResourceType.Diamond]: 'tishi_nodiamond',
  [ResourceType.Coin]: 'short_of_coins',
  [ResourceType.Star]: 'tishi_nocoins',
};

/** Purchases whose price doesn't change with time. */
const fixedPrices: ReadonlySet<UseType> = new Set([
  UseType.BuyItem,
  UseType.Unlock,
  UseType.UnlockWareHouse,
]);

export function canPay(resource: ResourceType, price: number): boolean {
  const { userResData } = PlayerManager.instance;
  if (resource === ResourceType.Power && userResData.hasInfinitePower) return isPrice(price);
  return isPrice(price) && userResData.getResourceByType(resource) >= price;
}

/**
 * Takes the whole price, or takes nothing and returns false. The caller must give the goods right
 * after this call, without an `await` in between, so that one save contains both.
 */
export function pay(resource: ResourceType, price: number, use = UseType.None): boolean {
  if (isPriceUncertain(resource, price, use) || !canPay(resource, price)) return false;
  return PlayerManager.instance.userResData.minusResource(resource, price, use);
}

/** Does the same as `pay`, but a player who can't pay gets a tip and an offer. */
export function payOrExplain(resource: ResourceType, price: number, use = UseType.None): boolean {
  if (pay(resource, price, use)) return true;
  if (isPriceUncertain(resource, price, use)) tip('price_checking');
  else if (isPrice(price)) {
    const shortage = shortageTips[resource];
    if (shortage) tip(shortage);
    playerHooks.resourceFellShort.emit(resource);
  }
  return false;
}

/**
 * After the phone has slept, the game's clock may be late for a moment. Until it is right again,
 * diamonds are only accepted for `fixedPrices`. All other prices depend on a wait or on the day,
 * which may already be over.
 */
const isPriceUncertain = (resource: ResourceType, price: number, use: UseType): boolean =>
  resource === ResourceType.Diamond &&
  price > 0 &&
  !fixedPrices.has(use) &&
  TickManager.mayClockBeLate;

/**
 * Whether something can be sold at this price. Tables contain -1 for what isn't for sale, and the
 * player must not pay 1 for that.
 */
const isPrice = (price: number): boolean => Number.isInteger(price) && price >= 0;
