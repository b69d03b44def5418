import { itemIdOf } from './chain';
import { dishOrderColumns } from './chef-board';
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
import { starRewardFor, type Wanted } from './order-cost';
import type { Tables } from './rows';

/**
 * Stars that a card from a card box is worth on average. Orders that give a card box pay that many
 * stars less.
 */
const STARS_OF_A_CARD = 20;

/** The goods that each order wants. The keys are the last digits of the order ids. */
type Orders = Readonly<Record<number, readonly Wanted[]>>;

// biome-ignore format: one order a line
const large: Orders = {
  1: [[flower, 5], [dessert, 5]],
  2: [[clothes, 5], [meal, 4]],
  3: [[wood, 5], [flower, 5]],
  4: [[dessert, 6]],
  5: [[fruit, 5], [tea, 4]],
  6: [[flower, 6]],
};

// biome-ignore format: one order a line
const small: Orders = {
  1: [[flower, 4], [dessert, 4]],
  2: [[clothes, 4], [meal, 3]],
  3: [[wood, 4], [flower, 4]],
  4: [[dessert, 5]],
  5: [[fruit, 4], [tea, 3]],
  6: [[wood, 5]],
};

/**
 * Orders of the chef's kitchen: "o9" is the oven's ninth dish, "j4" the juicer's fourth. Each order
 * needs an ingredient from the farm, so that none appears before the order that the guide uses.
 */
// biome-ignore format: a table
const largeDishes = {
  1: 'o9 j4 o3', 2: 'o7 o8 j2', 3: 'o4 j6 o5', 4: 'o8 j6 o2', 5: 'o9 o7', 6: 'j7 o8',
};
// biome-ignore format: a table
const smallDishes = {
  1: 'o7 j4', 2: 'o9 j2', 3: 'o8 j6', 4: 'o5 j6', 5: 'o4 j7', 6: 'o10 o3',
};

const goodsOrderColumns = (goods: readonly Wanted[]) => ({
  taskItems: goods.map(([chain, level]) => itemIdOf(chain, level)),
  rewardMagicnum: starRewardFor(goods),
});

const orderRows = <Order>(
  orders: Readonly<Record<number, Order>>,
  wantedBy: (order: Order) => ReturnType<typeof goodsOrderColumns>,
  idBase: number,
  kind: object,
  worth = STARS_OF_A_CARD,
) =>
  Object.entries(orders).map(([digits, order]) => {
    const { taskItems, rewardMagicnum } = wantedBy(order);
    return {
      id: String(idBase + Number(digits)),
      taskItems,
      rewardMagicnum: Math.max(1, rewardMagicnum - worth),
      Levelunlockid: 18,
      ...kind,
    };
  });

const ofAlbum = { taskType: orderKind.card, rewardItems: [itemIdOf(cardBox, 2)], taskgroup: 1 };
const ofVoucher = { ...ofAlbum, rewardItems: [itemIdOf(cardBox, 1)] };
const ofKitchen = { ...ofAlbum, rewardItems: [itemIdOf(chefCardBox, 1)] };
const ofSeason = {
  taskType: orderKind.seasonCard,
  rewardItems: [itemIdOf(seasonCardBox, 1)],
  time: 14400,
  // Diamonds for keeping the order when its time is up. For comparison, a whole card box costs
  // five.
  keepConsume: 2,
};

/**
 * Orders that pay with a card box. Orders of the card season are open for four hours and ask for
 * less.
 */
export const cardOrders = {
  mainCardBoxTasks: [
    ...orderRows(large, goodsOrderColumns, 46000, ofAlbum),
    // These orders pay with a voucher; two vouchers merge into a card box.
    ...orderRows(small, goodsOrderColumns, 46050, ofVoucher, STARS_OF_A_CARD / 2).slice(0, 3),
  ],
  limitCardBoxTasks: orderRows(small, goodsOrderColumns, 46100, ofSeason),
  chiefCardBoxTasks: orderRows(largeDishes, dishOrderColumns, 46200, ofKitchen),
  limitChiefCardBoxTasks: orderRows(smallDishes, dishOrderColumns, 46300, ofSeason),
} satisfies Tables;
