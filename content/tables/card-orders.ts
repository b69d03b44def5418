import { itemOf } from './chain';
import { dishesWanted } from './chef-board';
import { orderKind } from './kinds';
import {
  cardBox,
  chefCardBox,
  clothes,
  dessert,
  flower,
  fruit,
  meal,
  seasonCardBox,
  tea,
  wood,
} from './main-chains';
import { starsFor, type Wanted } from './order-cost';
import type { Tables } from './rows';

/** About what the card in the box pays in stars; the order pays that much less. */
const STARS_OF_A_CARD = 20;

// biome-ignore format: one order a line
const large: readonly (readonly Wanted[])[] = [
  [[flower, 5], [dessert, 5]],
  [[clothes, 5], [meal, 4]],
  [[wood, 5], [flower, 5]],
  [[dessert, 6]],
  [[fruit, 5], [tea, 4]],
  [[flower, 6]],
];

// biome-ignore format: one order a line
const small: readonly (readonly Wanted[])[] = [
  [[flower, 4], [dessert, 4]],
  [[clothes, 4], [meal, 3]],
  [[wood, 4], [flower, 4]],
  [[dessert, 5]],
  [[fruit, 4], [tea, 3]],
  [[wood, 5]],
];

/** In the kitchen. Each wants something of the farm, so none comes before the guide's order. */
const largeDishes = ['o9 j4 o3', 'o7 o8 j2', 'o4 j6 o5', 'o8 j6 o2', 'o9 o7', 'j7 o8'].map(
  dishesWanted,
);
const smallDishes = ['o7 j4', 'o9 j2', 'o8 j6', 'o5 j6', 'o4 j7', 'o10 o3'].map(dishesWanted);

const goodsWanted = (goods: readonly Wanted[]) => ({
  taskItems: goods.map(([chain, level]) => itemOf(chain, level)),
  rewardMagicnum: starsFor(goods),
});

const rows = (
  orders: ReturnType<typeof goodsWanted>[],
  firstId: number,
  kind: object,
  worth = STARS_OF_A_CARD,
) =>
  orders.map(({ taskItems, rewardMagicnum }, index) => ({
    id: String(firstId + index),
    taskItems,
    rewardMagicnum: Math.max(1, rewardMagicnum - worth),
    Levelunlockid: 18,
    ...kind,
  }));

const ofAlbum = { taskType: orderKind.card, rewardItems: [itemOf(cardBox, 2)], taskgroup: 1 };
const ofVoucher = { ...ofAlbum, rewardItems: [itemOf(cardBox, 1)] };
const ofKitchen = { ...ofAlbum, rewardItems: [itemOf(chefCardBox, 1)] };
const ofSeason = {
  taskType: orderKind.seasonCard,
  rewardItems: [itemOf(seasonCardBox, 1)],
  time: 14400,
  // In diamonds. A whole box costs five.
  keepConsume: 2,
};

/** Orders that pay a card box. Those of the season have four hours, and ask for less. */
export const cardOrders = {
  mainCardBoxTasks: [
    ...rows(large.map(goodsWanted), 46001, ofAlbum),
    // Two vouchers merge into a box.
    ...rows(small.slice(0, 3).map(goodsWanted), 46051, ofVoucher, STARS_OF_A_CARD / 2),
  ],
  limitCardBoxTasks: rows(small.map(goodsWanted), 46101, ofSeason),
  chiefCardBoxTasks: rows(largeDishes, 46201, ofKitchen),
  limitChiefCardBoxTasks: rows(smallDishes, 46301, ofSeason),
} satisfies Tables;
