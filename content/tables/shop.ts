import { ShopType } from '../../src/player/user-shop-data-model';
import { energy, tapsPerDiamond } from './balance';
import { packs } from './bundles';
import { type Chain, itemOf } from './chain';
import { resource } from './kinds';
import * as chains from './main-chains';
import { mainItems } from './main-items';
import { passPrices } from './passes';
import type { Tables } from './rows';

const { gift, hourglass, kitchen, power, saw, star, tree, wand } = chains;

const refreshed = (...hours: number[]) => ({ RefreshType: 1, RefreshTime: hours.join(',') });

const forDiamonds = (price: number) => ({ moneyType: resource.diamond, price });
/** Coins come only out of boxes; one is worth half a tap. */
const forCoins = (diamonds: number) => ({
  moneyType: resource.coin,
  price: 2 * tapsPerDiamond * diamonds,
});
const forVideo = { moneyType: resource.video, price: 0 };
const free = forDiamonds(0);

const good = (items: string | number, amount: number, cost: object, limitNum: number) => ({
  items: String(items),
  itemsnum: String(amount),
  ...cost,
  limitNum,
});

const section = (firstId: number, type: ShopType, rule: object, goods: readonly object[]) =>
  goods.map((one, index) => ({ id: String(firstId + index), type, ...rule, ...one }));

/** What it costs to free the item on the board, which the store's discounts are measured by. */
function usualPrice(itemId: string): number {
  const price = mainItems.mergeItems.find(({ id }) => id === itemId)?.unlockPrice ?? 0;
  if (price <= 0) throw new Error(`Item ${itemId} has no price by which a bargain could go.`);
  return price;
}

/** The highest level stands first in the section. It has to be known, unless it is a beginner's. */
const bargains = (chain: Chain, isForBeginners = false) =>
  [5, 6, 7].map((level) => {
    const item = itemOf(chain, level);
    const unlockitems = isForBeginners ? [] : [itemOf(chain, level - 1)];
    const price = Math.floor(0.7 * usualPrice(item));
    return { ...good(item, 1, forDiamonds(price), 2), unlockitems, first: level === 7 ? 1 : 0 };
  });

const shops = [
  ...section(1090113, ShopType.Power, {}, [
    {
      ...good(resource.power, energy.refill, forDiamonds(energy.refillPrice), -1),
      ...refreshed(0),
    },
    { ...good(resource.power, 25, forVideo, 3), ...refreshed(0, 6, 12, 18), CDTime: 180 },
  ]),
  ...section(1090001, ShopType.EveryDay, refreshed(0), [
    good(itemOf(power, 3), 1, free, 1),
    { ...good(itemOf(star, 4), 1, forVideo, 2), CDTime: 60 },
    good(itemOf(gift, 3), 1, forDiamonds(3), 3),
    good(itemOf(tree, 3), 1, forDiamonds(usualPrice(itemOf(tree, 3))), 2),
    good(itemOf(kitchen, 3), 1, forDiamonds(usualPrice(itemOf(kitchen, 3))), 2),
    good(itemOf(gift, 4), 1, forDiamonds(6), 1),
  ]),
  ...section(1090301, ShopType.TimeDis, refreshed(0, 12), [
    ...[chains.flower, chains.fruit, chains.dessert].flatMap((chain) => bargains(chain, true)),
    ...[chains.meal, chains.tea, chains.wood, chains.gadget, chains.clothes, chains.sea].flatMap(
      (chain) => bargains(chain),
    ),
  ]),
  ...section(1090401, ShopType.Treasure, refreshed(0), [
    good(itemOf(hourglass, 1), 1, forDiamonds(15), 2),
    good(itemOf(saw, 1), 1, forDiamonds(20), 2),
    good(itemOf(wand, 1), 1, forDiamonds(40), 1),
  ]),
  // Ten diamonds a yuan, and more in each larger pack.
  ...section(
    1090201,
    ShopType.Diamond,
    { moneyType: resource.money },
    (
      [
        [6, 60],
        [18, 189],
        [30, 330],
        [68, 782],
        [128, 1536],
        [198, 2475],
      ] as const
    ).map(([price, amount]) => good(resource.diamond, amount, { price }, -1)),
  ),
  ...section(1090501, ShopType.EggCoin, refreshed(0), [
    good(resource.power, 10, forCoins(1), 3),
    good(itemOf(tree, 2), 1, forCoins(2), 1),
    good(itemOf(kitchen, 2), 1, forCoins(2), 1),
    good(resource.video, 1, forCoins(3), 1),
    good(itemOf(gift, 3), 1, forCoins(3), 1),
    good(itemOf(hourglass, 1), 1, forCoins(10), 1),
  ]),
];

/** Cards, funds and passes in yuan, in the order of the store's page. The game knows their ids. */
const prices: readonly (readonly [id: number, price: number])[] = [
  [170001, 1],
  [170002, 12],
  [170003, 30],
  [170004, 198],
  [170020, 12],
  [170005, 28],
  [170012, 68],
  [170016, 98],
  ...passPrices,
];

export const shop = {
  shops,
  hotsells: prices.map(([id, price], index) => ({
    id: String(id),
    moneyType: resource.money,
    price,
    Weight: 50 - index,
    dailyprops: String(packs.vipDay),
  })),
} satisfies Tables;
