import { itemOf } from './chain';
import { resource } from './kinds';
import { gift, hourglass, power, saw, wand } from './main-chains';
import { type Bundles, diamonds, energy, items, type Reward } from './reward';
import type { Tables } from './rows';

const free = { price: 0 };
const video = { moneyType: resource.video, price: 1 };
const yuan = (price: number) => ({ moneyType: resource.money, price });
const bargain = { priceTag: 1 };

/**
 * Three gifts lead to the first price. A paid card alone holds the diamonds that the store sells for
 * that money, and more; with the free cards behind it the worth is about twice the price or above.
 */
const chain: readonly (readonly [cost: object, ...rewards: Reward[]])[] = [
  [free, energy(15)],
  [video, diamonds(3)],
  [free, items(itemOf(gift, 3))],

  [{ ...yuan(6), ...bargain, bonusLoop: 1 }, diamonds(60), energy(100)],
  [free, energy(60), diamonds(15)],
  [free, items(itemOf(hourglass, 1)), items(itemOf(gift, 4))],
  [video, energy(30)],

  [yuan(12), diamonds(120), energy(200), items(itemOf(wand, 1))],
  [free, items(itemOf(gift, 4)), energy(80)],
  [free, diamonds(30)],
  [video, items(itemOf(power, 5))],
  [free, items(itemOf(saw, 1)), items(itemOf(hourglass, 1))],

  [{ ...yuan(30), ...bargain }, diamonds(330), energy(1000), items(itemOf(gift, 6))],
  [free, energy(250)],
  [free, items(itemOf(wand, 1), 2), items(itemOf(hourglass, 1), 2)],
  [video, diamonds(8)],
  [free, diamonds(80), items(itemOf(gift, 5))],
];

const bundleId = (index: number): number => 231201 + index;

export const littleShopBundles: Bundles = Object.fromEntries(
  chain.map(([, ...rewards], index) => [bundleId(index), rewards]),
);

export const littleShop = {
  unlimitedGifts: chain.map(([cost], index) => ({
    id: String(180001 + index),
    order: index + 1,
    orderGift: bundleId(index),
    ...cost,
  })),
} satisfies Tables;
