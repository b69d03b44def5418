import { tapsOfOrder } from './balance';
import { type Chain, itemOf } from './chain';
import { orderKind } from './kinds';
import { laterOrders } from './later-orders';
import * as chains from './main-chains';
import { levelFor, sourceOf, starsFor, tapsOf, type Wanted } from './order-cost';
import type { Tables } from './rows';

const { flower, fruit, dessert, meal, clothes, bags, wood, gadget, sea, treasure } = chains;
const { tree, kitchen, needlework, tools, boat, gift, power, diamond, coin, giftStar, bag } =
  chains;
const { album, mailbox } = chains;

/** Goods by name; the curve decides their levels, unless they are given. */
type Wish = readonly [wanted: readonly (Chain | Wanted)[], gives?: string];

/**
 * The written orders, as they are offered. Their ids are their places, so new ones go to the
 * end, in `later-orders.ts`. Each new producer lacks one piece, which an order gives; the first order
 * for its goods is an easy one.
 */
const wishes: readonly Wish[] = [
  [[[flower, 3]]],
  [[[fruit, 2]]],
  [
    [
      [flower, 3],
      [fruit, 2],
    ],
    itemOf(kitchen, 1),
  ],
  [[[flower, 4]], itemOf(giftStar, 2)],
  [[flower, fruit]],
  [[[dessert, 3]]],
  [[fruit], itemOf(gift, 3)],
  [[dessert, flower]],
  [[[meal, 3]], itemOf(gift, 1)],
  [[flower, dessert], itemOf(tree, 3)],
  [[dessert, meal]],
  [[fruit, flower], itemOf(power, 3)],
  [[dessert]],
  [[flower, meal], itemOf(needlework, 1)],
  [[fruit, dessert]],
  [[[clothes, 3]]],
  [[flower, clothes], itemOf(kitchen, 3)],
  [[dessert, meal, fruit]],
  [[clothes, bags], itemOf(gift, 3)],
  [[flower]],
  [[dessert, clothes], itemOf(gift, 1)],
  [[fruit, bags], itemOf(power, 3)],
  [[clothes, meal]],
  [[flower, dessert, clothes], itemOf(tree, 3)],
  [[bags, clothes]],
  [[dessert], itemOf(tools, 1)],
  [[flower, fruit]],
  [[[wood, 4]]],
  [[clothes, wood], itemOf(kitchen, 4)],
  [[meal, dessert]],
  [[wood, gadget]],
  [[flower, bags], itemOf(gift, 4)],
  [[dessert, wood]],
  [[clothes, fruit, wood]],
  [[gadget, flower], itemOf(needlework, 3)],
  [[wood, meal]],
  [[clothes], itemOf(boat, 1)],
  [[dessert, gadget]],
  [[[sea, 4]]],
  [[flower, wood, sea], itemOf(diamond, 2)],
  [[sea, bags]],
  [[dessert, fruit], itemOf(tree, 3)],
  [[sea, treasure]],
  [[wood, clothes]],
  [[meal, sea], itemOf(gift, 4)],
  [[flower, dessert, gadget]],
  [[treasure, clothes], itemOf(kitchen, 3)],
  [[sea, wood], itemOf(tools, 3)],
  [[fruit, bags, dessert]],
  [[flower, sea]],
  [[gadget, wood], itemOf(boat, 3)],
  [[clothes, meal, sea]],
  [[dessert, treasure]],
  [[wood, flower], itemOf(power, 4)],
  [[sea, clothes]],
  [[bags, gadget, fruit], itemOf(kitchen, 4)],
  [[dessert, wood]],
  [[treasure, sea, flower]],
  [[clothes, meal], itemOf(gift, 5)],
  [[flower, dessert, sea]],
  ...laterOrders,
];

/** When all others are done these go round for ever. */
const evergreens: readonly Wish[] = [
  [[flower, dessert], itemOf(power, 3)],
  [[clothes, wood], itemOf(gift, 3)],
  [[sea, fruit], itemOf(tree, 2)],
  [[meal, gadget], itemOf(kitchen, 2)],
  [[dessert, bags], itemOf(diamond, 1)],
  [[flower, treasure], itemOf(needlework, 2)],
  [[wood, sea], itemOf(tools, 2)],
  [[clothes, fruit], itemOf(boat, 2)],
];

/**
 * Quick ones for the first days, each with a little present: one for every third order of the story.
 * Four of them bring the pieces of an album. Everybody gets all of them, whenever he began to play.
 */
const simple: readonly Wish[] = [
  [[[flower, 2]], itemOf(gift, 1)],
  [[[fruit, 2]], itemOf(album, 2)],
  [[[dessert, 2]], itemOf(gift, 1)],
  [[[flower, 3]], itemOf(album, 2)],
  [[[meal, 2]], itemOf(power, 2)],
  [[[fruit, 3]], itemOf(album, 2)],
  [[[dessert, 3]], itemOf(coin, 2)],
  [[[clothes, 2]], itemOf(album, 2)],
  [[[bags, 2]], itemOf(gift, 1)],
  [[[flower, 4]], itemOf(diamond, 1)],
];

/**
 * A neighbour who writes letters, at these levels of the player: from the second day to the third week.
 * Every sixth order of the story brings one.
 */
const side: readonly (readonly [level: number, ...wish: Wish])[] = [
  [8, [flower, fruit], itemOf(mailbox, 1)],
  [8, [dessert, clothes], itemOf(mailbox, 1)],
  [12, [wood, flower], itemOf(power, 4)],
  [14, [meal, bags], itemOf(mailbox, 1)],
  [17, [clothes, gadget], itemOf(mailbox, 1)],
  [20, [sea, dessert], itemOf(gift, 4)],
  [23, [fruit, wood], itemOf(diamond, 3)],
  [26, [flower, clothes, meal], itemOf(gift, 5)],
];

/** One after the other, until the player knows how it goes; then several at a time. */
const lessons = 5;

/** Later orders are large. With few producers found there would be nothing before them to offer. */
const levelOfLaterOrders = 10;

/** Side orders are as large as the written one of this place. */
const SIDE_ORDER = 20;

const idOf = (place: number): string => String(40000 + place);

/** What each order asks for. The taps of its place are shared out, what is left goes to the last. */
function levelled(wanted: Wish[0], place: number): Wanted[] {
  let taps = tapsOfOrder(place);
  return wanted.map((one, index): Wanted => {
    const [goods, level] = isChain(one) ? [one, 0] : one;
    const chosen: Wanted = [goods, level || levelFor(goods, taps / (wanted.length - index))];
    taps = Math.max(taps - tapsOf(chosen), 1);
    return chosen;
  });
}

const isChain = (one: Chain | Wanted): one is Chain => 'group' in one;

const storyOrders = wishes.map(([wanted], index) => levelled(wanted, index + 1));

function orderRow(id: string, wanted: readonly Wanted[], gives: string | undefined) {
  const producers = wanted.map(([goods]) => sourceOf(goods).from.id);
  return {
    id,
    taskType: orderKind.main,
    taskItems: wanted.map(([goods, level]) => itemOf(goods, level)),
    rewardMagicnum: starsFor(wanted),
    rewardItems: gives ? [gives] : [],
    // Nothing is asked for before its producer was found; the first one is there from the start.
    unlockItems: [...new Set(producers)].filter((producer) => producer !== itemOf(tree, 4)),
  };
}

/** Beside the story: one at a time, the first after this place and the next ones so many places later. */
function besideStory(
  wishes: readonly Wish[],
  { firstId, taskType, after, every }: Record<'firstId' | 'taskType' | 'after' | 'every', number>,
) {
  return wishes.map(([wanted, gives], index) => ({
    ...orderRow(String(firstId + index), levelled(wanted, SIDE_ORDER), gives),
    taskType,
    unlockId: [idOf(after + index * every), ...(index > 0 ? [String(firstId + index - 1)] : [])],
  }));
}

const simpleOrders = besideStory(simple, {
  ...{ firstId: 42001, taskType: orderKind.simple, after: 6, every: 3 },
});

export const orders = {
  mainTasks: [
    ...storyOrders.map((wanted, index) => ({
      ...orderRow(idOf(index + 1), wanted, wishes[index]?.[1]),
      unlockId: [index === 0 ? '0' : idOf(Math.min(index, lessons))],
      Levelunlockid: index < wishes.length - laterOrders.length ? 0 : levelOfLaterOrders,
    })),
    {
      ...orderRow(
        '49999',
        [
          [flower, 5],
          [fruit, 4],
        ],
        itemOf(bag, 1),
      ),
      unlockId: [idOf(10)],
    },
    ...simpleOrders,
    // It comes when the player has the album, and takes its chain out of the game. One of the story would
    // have to wait until fewer than four others are open.
    {
      ...{ id: '49998', taskType: orderKind.simple, taskItems: [itemOf(album, 4)] },
      ...{ rewardMagicnum: 40, rewardItems: [itemOf(gift, 4)], recyleLines: [album.id] },
      unlockId: simpleOrders.flatMap(({ id, rewardItems: [gift = ''] }) =>
        album.items.some((piece) => piece.id === gift) ? [id] : [],
      ),
    },
    ...besideStory(
      side.map(([, ...wish]) => wish),
      { firstId: 43001, taskType: orderKind.side, after: 24, every: 6 },
    ).map((row, index) => ({ ...row, Levelunlockid: side[index]?.[0] })),
    ...evergreens.map(([wanted, gives], index) => ({
      ...orderRow(String(40901 + index), levelled(wanted, wishes.length + index), gives),
      unlockId: [idOf(wishes.length)],
      taskgroup: 1,
    })),
  ],
} satisfies Tables;
