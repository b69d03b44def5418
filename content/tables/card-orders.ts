import { itemOf } from './chain';
import { orderKind } from './kinds';
import {
  cardBox,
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

const rows = (wanted: typeof large, firstId: number, box: string, more: object) =>
  wanted.map((goods, index) => ({
    id: String(firstId + index),
    taskItems: goods.map(([chain, level]) => itemOf(chain, level)),
    rewardMagicnum: Math.max(1, starsFor(goods) - STARS_OF_A_CARD),
    rewardItems: [box],
    Levelunlockid: 18,
    ...more,
  }));

/** Orders that pay a card box. Those of the season have four hours, and ask for less. */
export const cardOrders = {
  mainCardBoxTasks: rows(large, 46001, itemOf(cardBox, 1), {
    taskType: orderKind.card,
    taskgroup: 1,
  }),
  limitCardBoxTasks: rows(small, 46101, itemOf(seasonCardBox, 1), {
    taskType: orderKind.seasonCard,
    time: 14400,
    keepConsume: 10,
  }),
} satisfies Tables;
