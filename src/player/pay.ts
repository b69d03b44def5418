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

/** These prices are the same at any time. */
const fixedPrices: ReadonlySet<UseType> = new Set([
  UseType.BuyItem,
  UseType.Unlock,
  UseType.UnlockWareHouse,
]);

export interface PayOptions {
  /** The caller explains a shortage itself: no tip and no offer. */
  readonly isQuiet?: boolean;
}

export function canPay(resource: ResourceType, price: number): boolean {
  const { userResData } = PlayerManager.instance;
  if (resource === ResourceType.Power && userResData.hasInfinitePower) return isPrice(price);
  return isPrice(price) && userResData.getResourceByType(resource) >= price;
}

/**
 * Takes the whole price, or nothing and returns false; a player who is short gets a tip and an
 * offer. The caller hands out the goods in the same step, so that one save holds both.
 *
 * While the clock may be late, no diamonds are taken for what shortens a wait or gets dearer within a
 * day: the wait or the day may be over already.
 */
export function pay(
  resource: ResourceType,
  price: number,
  use = UseType.None,
  { isQuiet = false }: PayOptions = {},
): boolean {
  const mayHaveChanged = resource === ResourceType.Diamond && price > 0 && !fixedPrices.has(use);
  if (mayHaveChanged && TickManager.mayBeLate) {
    if (!isQuiet) tip('price_checking');
    return false;
  }
  if (canPay(resource, price)) {
    return PlayerManager.instance.userResData.minusResource(resource, price, use);
  }
  if (isQuiet || !isPrice(price)) return false;
  const shortage = shortageTips[resource];
  if (shortage) tip(shortage);
  playerHooks.resourceFellShort.emit(resource);
  return false;
}

/** Tables mark what is not for sale with -1, which must not be taken as a price of 1. */
const isPrice = (price: number): boolean => Number.isInteger(price) && price >= 0;
