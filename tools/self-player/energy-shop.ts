import { refillAmount, refillPrice } from '../../src/store/energy/energy-refill';

/** What a refill costs now, in diamonds, and how much is in it; below 0 there is none. */
export function energyShop(): { readonly price: number; readonly refill: number } {
  return { price: refillPrice(), refill: refillAmount() };
}
