import { Entry } from '../../src/core/entry';
import { PlusPowerViewController } from '../../src/store/energy/plus-power-view-controller';

/** What a refill costs now, in diamonds, and how much is in it; below 0 there is none. */
export function energyShop(): { readonly price: number; readonly refill: number } {
  const shop = Entry.getController(PlusPowerViewController);
  return { price: shop?.getBuyPackModelPrice() ?? -1, refill: shop?.refill ?? 0 };
}
