import { type Chain, itemIdOf } from './chain';
import { tapsOfOrder } from './economy';
import { orderKind } from './kinds';
import { laterOrders } from './later-orders';
import * as chains from './main-chains';
import { levelWorthTaps, sourceOf, starRewardFor, type Wanted, worthInTaps } from './order-cost';
import type { Tables } from './rows';

const { flower, fruit, dessert, meal, clothes, bags, wood, gadget, sea, treasure } = chains;
const { tree, kitchen, needlework, tools, boat, gift, power, diamond, coin, giftStar, bag } =
  chains;
const { album, mailbox } = chains;

/**
 * Id, wanted goods, and the id of the item that the order gives. Goods without a level get one that
 * suits the order's place in the story.
 */
type Wish = readonly [id: number, wanted: readonly (Chain | Wanted)[], gives?: string];

/**
 * Orders of the story, in the order in which they open. To get a new producer, players merge
 * several items. One of these is missing on the board, and an order gives it as its reward. The
 * first order for the new producer's goods is easy.
 */
const wishes: readonly Wish[] = [
  [40001, [[flower, 3]]],
  [40002, [[fruit, 2]]],
  [
    40003,
    [
      [flower, 3],
      [fruit, 2],
    ],
    itemIdOf(kitchen, 1),
  ],
  [40004, [[flower, 4]], itemIdOf(giftStar, 2)],
  [40005, [flower, fruit]],
  [40006, [[dessert, 3]]],
  [40007, [fruit], itemIdOf(gift, 3)],
  [40008, [dessert, flower]],
  [40009, [[meal, 3]], itemIdOf(gift, 1)],
  [40010, [flower, dessert], itemIdOf(tree, 3)],
  [40011, [dessert, meal]],
  [40012, [fruit, flower], itemIdOf(power, 3)],
  [40013, [dessert]],
  [40014, [flower, meal], itemIdOf(needlework, 1)],
  [40015, [fruit, dessert]],
  [40016, [[clothes, 3]]],
  [40017, [flower, clothes], itemIdOf(kitchen, 3)],
  [40018, [dessert, meal, fruit]],
  [40019, [clothes, bags], itemIdOf(gift, 3)],
  [40020, [flower]],
  [40021, [dessert, clothes], itemIdOf(gift, 1)],
  [40022, [fruit, bags], itemIdOf(power, 3)],
  [40023, [clothes, meal]],
  [40024, [flower, dessert, clothes], itemIdOf(tree, 3)],
  [40025, [bags, clothes]],
  [40026, [dessert], itemIdOf(tools, 1)],
  [40027, [flower, fruit]],
  [40028, [[wood, 4]]],
  [40029, [clothes, wood], itemIdOf(kitchen, 4)],
  [40030, [meal, dessert]],
  [40031, [wood, gadget]],
  [40032, [flower, bags], itemIdOf(gift, 4)],
  [40033, [dessert, wood]],
  [40034, [clothes, fruit, wood]],
  [40035, [gadget, flower], itemIdOf(needlework, 3)],
  [40036, [wood, meal]],
  [40037, [clothes], itemIdOf(boat, 1)],
  [40038, [dessert, gadget]],
  [40039, [[sea, 4]]],
  [40040, [flower, wood, sea], itemIdOf(diamond, 2)],
  [40041, [sea, bags]],
  [40042, [dessert, fruit], itemIdOf(tree, 3)],
  [40043, [sea, treasure]],
  [40044, [wood, clothes]],
  [40045, [meal, sea], itemIdOf(gift, 4)],
  [40046, [flower, dessert, gadget]],
  [40047, [treasure, clothes], itemIdOf(kitchen, 3)],
  [40048, [sea, wood], itemIdOf(tools, 3)],
  [40049, [fruit, bags, dessert]],
  [40050, [flower, sea]],
  [40051, [gadget, wood], itemIdOf(boat, 3)],
  [40052, [clothes, meal, sea]],
  [40053, [dessert, treasure]],
  [40054, [wood, flower], itemIdOf(power, 4)],
  [40055, [sea, clothes]],
  [40056, [bags, gadget, fruit], itemIdOf(kitchen, 4)],
  [40057, [dessert, wood]],
  [40058, [treasure, sea, flower]],
  [40059, [clothes, meal], itemIdOf(gift, 5)],
  [40060, [flower, dessert, sea]],
  ...laterOrders,
];

/** After all orders of the story, these repeat forever. */
const evergreens: readonly Wish[] = [
  [40901, [flower, dessert], itemIdOf(power, 3)],
  [40902, [clothes, wood], itemIdOf(gift, 3)],
  [40903, [sea, fruit], itemIdOf(tree, 2)],
  [40904, [meal, gadget], itemIdOf(kitchen, 2)],
  [40905, [dessert, bags], itemIdOf(diamond, 1)],
  [40906, [flower, treasure], itemIdOf(needlework, 2)],
  [40907, [wood, sea], itemIdOf(tools, 2)],
  [40908, [clothes, fruit], itemIdOf(boat, 2)],
];

/**
 * Quick orders for the first days, each with a small gift. One appears for every third order of the
 * story. Every player gets all of them, no matter when the player began to play. Four of the gifts
 * are the pieces of an album.
 */
const simple: readonly Wish[] = [
  [42001, [[flower, 2]], itemIdOf(gift, 1)],
  [42002, [[fruit, 2]], itemIdOf(album, 2)],
  [42003, [[dessert, 2]], itemIdOf(gift, 1)],
  [42004, [[flower, 3]], itemIdOf(album, 2)],
  [42005, [[meal, 2]], itemIdOf(power, 2)],
  [42006, [[fruit, 3]], itemIdOf(album, 2)],
  [42007, [[dessert, 3]], itemIdOf(coin, 2)],
  [42008, [[clothes, 2]], itemIdOf(album, 2)],
  [42009, [[bags, 2]], itemIdOf(gift, 1)],
  [42010, [[flower, 4]], itemIdOf(diamond, 1)],
];

/**
 * Orders of a neighbour who writes letters, with the player level at which each can open: from the
 * second day to the third week. One appears after every sixth order of the story.
 */
const side: readonly (readonly [level: number, wish: Wish])[] = [
  [8, [43001, [flower, fruit], itemIdOf(mailbox, 1)]],
  [8, [43002, [dessert, clothes], itemIdOf(mailbox, 1)]],
  [12, [43003, [wood, flower], itemIdOf(power, 4)]],
  [14, [43004, [meal, bags], itemIdOf(mailbox, 1)]],
  [17, [43005, [clothes, gadget], itemIdOf(mailbox, 1)]],
  [20, [43006, [sea, dessert], itemIdOf(gift, 4)]],
  [23, [43007, [fruit, wood], itemIdOf(diamond, 3)]],
  [26, [43008, [flower, clothes, meal], itemIdOf(gift, 5)]],
];

/**
 * This many orders open one after the other, until the player knows how orders work. Then several
 * are open at the same time.
 */
const ORDERS_ONE_BY_ONE = 5;

/**
 * Player level that unlocks the large orders in `later-orders.ts`. Without it, players with few
 * producers would get these orders too soon, because many of the earlier orders wait until their
 * producers are found.
 */
const LEVEL_OF_LATER_ORDERS = 10;

/** Place of a story order. Side orders cost as many taps as the story order in this place. */
const SIDE_ORDER = 20;

/**
 * Chooses the missing levels of the goods that an order wants. The order's place decides how many
 * taps it should cost. These taps are divided among the goods, and the last goods get what is left.
 */
function withChosenLevels(wanted: Wish[1], place: number): Wanted[] {
  let taps = tapsOfOrder(place);
  return wanted.map((one, index): Wanted => {
    const [goods, level] = isChain(one) ? [one, 0] : one;
    const chosen: Wanted = [goods, level || levelWorthTaps(goods, taps / (wanted.length - index))];
    taps = Math.max(taps - worthInTaps(chosen), 1);
    return chosen;
  });
}

const isChain = (one: Chain | Wanted): one is Chain => 'group' in one;

/** Id of the story's order in this place. Places count from 1. */
const storyOrderId = (place: number): string => String(wishes[place - 1]?.[0]);

function orderRow([id, wishedFor, gives]: Wish, place: number) {
  const wanted = withChosenLevels(wishedFor, place);
  const producers = wanted.map(([goods]) => sourceOf(goods).from.id);
  return {
    id: String(id),
    taskType: orderKind.main,
    taskItems: wanted.map(([goods, level]) => itemIdOf(goods, level)),
    rewardMagicnum: starRewardFor(wanted),
    rewardItems: gives ? [gives] : [],
    // An order waits until the player has found the producers of its goods. The first producer is
    // on the board from the start.
    unlockItems: [...new Set(producers)].filter((producer) => producer !== itemIdOf(tree, 4)),
  };
}

/**
 * Returns orders that appear next to those of the story, one at a time: the first after the story's
 * order in place `after`, the others `every` places apart.
 */
function ordersBesideStory(
  wishes: readonly Wish[],
  { taskType, after, every }: Record<'taskType' | 'after' | 'every', number>,
) {
  return wishes.map((wish, index) => ({
    ...orderRow(wish, SIDE_ORDER),
    taskType,
    unlockId: [
      storyOrderId(after + index * every),
      ...wishes.slice(Math.max(index - 1, 0), index).map(([before]) => String(before)),
    ],
  }));
}

const simpleOrders = ordersBesideStory(simple, {
  ...{ taskType: orderKind.simple, after: 6, every: 3 },
});

export const orders = {
  mainTasks: [
    ...wishes.map((wish, index) => ({
      ...orderRow(wish, index + 1),
      unlockId: [index === 0 ? '0' : storyOrderId(Math.min(index, ORDERS_ONE_BY_ONE))],
      Levelunlockid: index < wishes.length - laterOrders.length ? 0 : LEVEL_OF_LATER_ORDERS,
    })),
    {
      ...orderRow(
        [
          49999,
          [
            [flower, 5],
            [fruit, 4],
          ],
          itemIdOf(bag, 1),
        ],
        1,
      ),
      unlockId: [storyOrderId(10)],
    },
    ...simpleOrders,
    // This order asks for the finished album and removes its chain from the game. It appears after
    // all orders that give pieces of the album. It isn't a story order, because it would then have
    // to wait while four other story orders are open.
    {
      ...{ id: '49998', taskType: orderKind.simple, taskItems: [itemIdOf(album, 4)] },
      ...{ rewardMagicnum: 40, rewardItems: [itemIdOf(gift, 4)], recyleLines: [album.id] },
      unlockId: simpleOrders.flatMap(({ id, rewardItems: [gift = ''] }) =>
        album.items.some((piece) => piece.id === gift) ? [id] : [],
      ),
    },
    ...ordersBesideStory(
      side.map(([, wish]) => wish),
      { taskType: orderKind.side, after: 24, every: 6 },
    ).map((row, index) => ({ ...row, Levelunlockid: side[index]?.[0] })),
    ...evergreens.map((wish, index) => ({
      ...orderRow(wish, wishes.length + index),
      unlockId: [storyOrderId(wishes.length)],
      taskgroup: 1,
    })),
  ],
} satisfies Tables;
