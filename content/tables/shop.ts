import { ShopType } from '../../src/player/user-shop-data-model';
import { packs } from './bundles';
import { type Chain, itemIdOf } from './chain';
import { energyRefill, tapsPerDiamond } from './economy';
import { resource } from './kinds';
import * as chains from './main-chains';
import { mainItems } from './main-items';
import { passPrices } from './passes';
import type { Tables } from './rows';

const { gift, hourglass, kitchen, power, saw, star, tree, wand } = chains;

const refreshedAt = (...hours: number[]) => ({ RefreshType: 1, RefreshTime: hours.join(',') });

const forDiamonds = (price: number) => ({ moneyType: resource.diamond, price });
/**
 * Price in coins for goods that are worth this many diamonds. Coins come only from boxes, and each
 * is worth half a tap.
 */
const forCoins = (diamonds: number) => ({
  moneyType: resource.coin,
  price: 2 * tapsPerDiamond * diamonds,
});
const forVideo = { moneyType: resource.video, price: 0 };
const free = forDiamonds(0);

const goodRow = (
  id: number,
  items: string | number,
  amount: number,
  cost: object,
  limitNum: number,
) => ({
  id: String(id),
  items: String(items),
  itemsnum: String(amount),
  ...cost,
  limitNum,
});

const section = <Good extends object>(type: ShopType, rule: object, goods: readonly Good[]) =>
  goods.map((one) => ({ type, ...rule, ...one }));

/**
 * Returns the price for freeing this item on the board. The store's discounts are relative to it.
 */
function usualPrice(itemId: string): number {
  const price = mainItems.mergeItems.find(({ id }) => id === itemId)?.unlockPrice ?? 0;
  if (price <= 0)
    throw new Error(
      `The store can't sell item ${itemId} at a discount, because it has no unlock price.`,
    );
  return price;
}

/**
 * Returns the store's offers for the items of level 5, 6 and 7. The ids of these offers count up
 * from `firstId`. The first place in the store's section is for an item of level 7. Players see an
 * offer only after they have found the item one level lower, except for chains that are meant for
 * beginners.
 */
const bargainRows = (firstId: number, chain: Chain, { isForBeginners = false } = {}) =>
  [5, 6, 7].map((level, step) => {
    const item = itemIdOf(chain, level);
    const unlockitems = isForBeginners ? [] : [itemIdOf(chain, level - 1)];
    const price = Math.floor(0.7 * usualPrice(item));
    return {
      ...goodRow(firstId + step, item, 1, forDiamonds(price), 2),
      unlockitems,
      first: level === 7 ? 1 : 0,
    };
  });

const shops = [
  ...section(ShopType.Power, {}, [
    {
      ...goodRow(1090113, resource.power, energyRefill.amount, forDiamonds(energyRefill.price), -1),
      ...refreshedAt(0),
    },
    {
      ...goodRow(1090114, resource.power, 25, forVideo, 3),
      ...refreshedAt(0, 6, 12, 18),
      CDTime: 180,
    },
  ]),
  ...section(ShopType.EveryDay, refreshedAt(0), [
    goodRow(1090001, itemIdOf(power, 3), 1, free, 1),
    { ...goodRow(1090002, itemIdOf(star, 4), 1, forVideo, 2), CDTime: 60 },
    goodRow(1090003, itemIdOf(gift, 3), 1, forDiamonds(3), 3),
    goodRow(1090004, itemIdOf(tree, 3), 1, forDiamonds(usualPrice(itemIdOf(tree, 3))), 2),
    goodRow(1090005, itemIdOf(kitchen, 3), 1, forDiamonds(usualPrice(itemIdOf(kitchen, 3))), 2),
    goodRow(1090006, itemIdOf(gift, 4), 1, forDiamonds(6), 1),
  ]),
  ...section(ShopType.TimeDis, refreshedAt(0, 12), [
    ...bargainRows(1090301, chains.flower, { isForBeginners: true }),
    ...bargainRows(1090304, chains.fruit, { isForBeginners: true }),
    ...bargainRows(1090307, chains.dessert, { isForBeginners: true }),
    ...bargainRows(1090310, chains.meal),
    ...bargainRows(1090313, chains.tea),
    ...bargainRows(1090316, chains.wood),
    ...bargainRows(1090319, chains.gadget),
    ...bargainRows(1090322, chains.clothes),
    ...bargainRows(1090325, chains.sea),
  ]),
  ...section(ShopType.Treasure, refreshedAt(0), [
    goodRow(1090401, itemIdOf(hourglass, 1), 1, forDiamonds(15), 2),
    goodRow(1090402, itemIdOf(saw, 1), 1, forDiamonds(20), 2),
    goodRow(1090403, itemIdOf(wand, 1), 1, forDiamonds(40), 1),
  ]),
  // Ten diamonds for each yuan, and more in larger packs.
  ...section(
    ShopType.Diamond,
    { moneyType: resource.money },
    (
      [
        [1090201, 6, 60],
        [1090202, 18, 189],
        [1090203, 30, 330],
        [1090204, 68, 782],
        [1090205, 128, 1536],
        [1090206, 198, 2475],
      ] as const
    ).map(([id, price, amount]) => goodRow(id, resource.diamond, amount, { price }, -1)),
  ),
  ...section(ShopType.EggCoin, refreshedAt(0), [
    goodRow(1090501, resource.power, 10, forCoins(1), 3),
    goodRow(1090502, itemIdOf(tree, 2), 1, forCoins(2), 1),
    goodRow(1090503, itemIdOf(kitchen, 2), 1, forCoins(2), 1),
    goodRow(1090504, resource.video, 1, forCoins(3), 1),
    goodRow(1090505, itemIdOf(gift, 3), 1, forCoins(3), 1),
    goodRow(1090506, itemIdOf(hourglass, 1), 1, forCoins(10), 1),
  ]),
];

/**
 * Prices of store cards, funds and passes in yuan, in the order of the store's page. The game's
 * code refers to these ids. `STORE_CARD_DAYS` in `tunables.ts` says how long the cards are valid.
 */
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
