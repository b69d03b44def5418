import { itemIdOf } from './chain';
import { resource } from './kinds';
import { gift, hourglass, power, saw, wand } from './main-chains';
import { diamonds, energy, items, type Reward, type RewardBundles } from './reward';
import type { Tables } from './rows';

const free = { price: 0 };
const video = { moneyType: resource.video, price: 1 };
const yuan = (price: number) => ({ moneyType: resource.money, price });
const bargain = { priceTag: 1 };

/**
 * Cards in the order in which they open; three gifts come before the first price. Each paid card
 * alone contains the diamonds that the store sells for that money, and more. Together with the free
 * cards after it, it is worth at least about twice its price.
 */
const chain: readonly (readonly [id: number, cost: object, ...rewards: Reward[]])[] = [
  [180001, free, energy(15)],
  [180002, video, diamonds(3)],
  [180003, free, items(itemIdOf(gift, 3))],

  [180004, { ...yuan(6), ...bargain, bonusLoop: 1 }, diamonds(60), energy(100)],
  [180005, free, energy(60), diamonds(15)],
  [180006, free, items(itemIdOf(hourglass, 1)), items(itemIdOf(gift, 4))],
  [180007, video, energy(30)],

  [180008, yuan(12), diamonds(120), energy(200), items(itemIdOf(wand, 1))],
  [180009, free, items(itemIdOf(gift, 4)), energy(80)],
  [180010, free, diamonds(30)],
  [180011, video, items(itemIdOf(power, 5))],
  [180012, free, items(itemIdOf(saw, 1)), items(itemIdOf(hourglass, 1))],

  [180013, { ...yuan(30), ...bargain }, diamonds(330), energy(1000), items(itemIdOf(gift, 6))],
  [180014, free, energy(250)],
  [180015, free, items(itemIdOf(wand, 1), 2), items(itemIdOf(hourglass, 1), 2)],
  [180016, video, diamonds(8)],
  [180017, free, diamonds(80), items(itemIdOf(gift, 5))],
];

/**
 * Returns the id of the bundle with a card's goods. Its last two digits are the same as in the
 * card's id.
 */
const bundleIdOf = (id: number): number => 231200 + (id % 100);

export const littleShopBundles: RewardBundles = Object.fromEntries(
  chain.map(([id, , ...rewards]) => [bundleIdOf(id), rewards]),
);

export const littleShop = {
  unlimitedGifts: chain.map(([id, cost], index) => ({
    id: String(id),
    order: index + 1,
    orderGift: bundleIdOf(id),
    ...cost,
  })),
} satisfies Tables;
