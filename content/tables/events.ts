import { prize } from './bundles';
import { itemOf } from './chain';
import { orderKind } from './kinds';
import * as chains from './main-chains';
import { starsFor, type Wanted } from './order-cost';
import type { Tables } from './rows';

const { flower, fruit, dessert, meal, tree, kitchen } = chains;

const list = <T>(count: number, make: (number: number) => T): T[] =>
  Array.from({ length: count }, (_, index) => make(index + 1));

/** Orders of a shift in the workshop; while one runs, the producers of its chain never rest. */
const shift: readonly (readonly [Wanted, source: string])[] = [
  [[flower, 4], tree.id],
  [[fruit, 3], tree.id],
  [[dessert, 4], kitchen.id],
  [[meal, 3], kitchen.id],
];

export const events = {
  // The first row is the piece that fits everywhere.
  jigsaws: list(10, (number) => ({
    id: String(1120000 + number),
    point: number - 1,
    image: `puzzle_${number - 1}`,
    send: number > 1 ? 1 : 0,
  })),
  puzzleRules: list(4, (group) => ({
    id: String(1130000 + group),
    group,
    puzzleProbability: [1, 20, 20, 20, 15, 15, 10, 10, 5, 3],
  })),

  scratchs: list(9, (number) => ({
    id: String(1710000 + number),
    type: 1,
    group: number > 7 ? 1 : 2,
    propId: prize(number),
    weight: 100 - number * 10,
  })),
  midAtumBonuss: list(5, (number) => ({
    id: String(1770000 + number),
    bonus: Number(prize(5 + number)),
  })),

  shoptasks: shift.map(([wanted, Sources], index) => ({
    id: String(1860001 + index),
    taskType: orderKind.workshop,
    taskItems: [itemOf(...wanted)],
    rewardMagicnum: starsFor([wanted]),
    score: 5 + 5 * index,
    // The order before it; the last one goes round.
    infortask: index === 0 ? '0' : String(1860000 + index),
    cycle: index === shift.length - 1 ? 1 : 0,
    Sources,
  })),
  stagerewards: [3, 6, 10, 15].map((order, index) => ({
    id: String(1870001 + index),
    order,
    reward: prize(4 + index * 2),
  })),

  friendInvites: [1, 3, 5].map((count, index) => ({
    id: String(1140001 + index),
    count,
    inviteReward: prize(5 + index * 2),
  })),
} satisfies Tables;
