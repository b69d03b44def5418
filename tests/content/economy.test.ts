import { expect, test, vi } from 'vitest';
import { type ScheduleName, schedules } from '../../content/calendar';
import { itemIdOf } from '../../content/tables/chain';
import { levelOnePiecesIn, tapsPerDiamond } from '../../content/tables/economy';
import { gameConfig } from '../../content/tables/game-config';
import { itemKind, prop, resource } from '../../content/tables/kinds';
import { bottle, cardBox, fullBottle, petal } from '../../content/tables/main-chains';
import { TAPS_PER_ROSE } from '../../content/tables/rose-orders';
import {
  CARD_BOX_PRICES,
  CAT_SNACK_COST,
  JIGSAW_BOX_COST,
  PASS_LEVEL_PRICE,
  SCRATCH_COIN_REFUND,
  SCRATCH_TICKET_COST,
  tuning,
} from '../../content/tables/tunables';
import { Calendar } from '../../server/calendar';
import { dropItem } from '../../src/board/model/drag-items';
import { GridChangeSource } from '../../src/board/model/item-define';
import { removeItemAndNotify } from '../../src/board/model/move-items';
import { boardHooks } from '../../src/board/model/ports';
import type { Feature } from '../../src/core/define-feature';
import { PropType } from '../../src/core/game-enum';
import { balloonFeature } from '../../src/events/balloon/feature';
import { butterFlyFeature } from '../../src/events/butterfly/feature';
import { candyFeature } from '../../src/events/candy/feature';
import { JigsawRewardPropsId } from '../../src/events/jigsaw/jigsaw-define';
import { midAutumnFeature } from '../../src/events/mid-autumn/feature';
import { ScratchGroup } from '../../src/events/scratch/scratch-define';
import { passOf } from '../../src/passcard/model/pass-card-controller';
import { type PassName, passNames, passSettings } from '../../src/passcard/model/pass-settings';
import { pbMsg } from '../../src/protocol/messages';
import { board, cell, putFlower, startPayloadEvent } from '../support/payload-rules';

/*
 * These tests make sure that players can't gain energy by exchanging goods in a circle. Everything
 * gets a worth: the most energy that a player can get out of it. If no single exchange returns more
 * worth than it takes, no series of exchanges does.
 *
 * Left out are things that cost money or a video, and things that a player gets only once: gifts,
 * levels, the collection, the first copy of a card, and the fixed levels of a pass.
 */

const tables = pbMsg.ClientConfig.fromObject(gameConfig);
const allItems = [...tables.mergeItems, ...tables.summerItems, ...tables.chefMergeItems];

/**
 * The most energy that orders return for goods that take one tap to make. Goods return energy in no
 * other way.
 */
const ORDER_RETURN = 0.3;

const sum = (numbers: readonly number[]): number => numbers.reduce((a, b) => a + b, 0);
const mean = (entries: readonly (readonly [weight: number, value: number])[]): number =>
  sum(entries.map(([weight, value]) => weight * value)) / sum(entries.map(([weight]) => weight));

function rowOf<Row extends { id: string }>(rows: readonly Row[], id: string | number): Row {
  const row = rows.find((one) => one.id === String(id));
  if (!row) throw new Error(`The tables have no row with the id ${id}.`);
  return row;
}
const item = (id: string) => rowOf(allItems, id);

// ---- worth ----

/**
 * Worth of one unit of each resource. Stars are missing because they can only build. Coupons are
 * missing because each one replaces a video, and the number of videos per day is limited.
 */
const resourceWorth: Readonly<Record<number, number>> = {
  [resource.power]: 1,
  [resource.diamond]: tapsPerDiamond,
  [resource.coin]: 0.5,
};

/**
 * Worth of an average card from the best card box, in taps. Spare cards are exchanged for diamonds
 * at the end of their season.
 */
const cardWorth = Math.max(
  ...tables.cardBoxs.map(({ dropProb }) =>
    mean(
      dropProb.map((chance, index) => {
        const card = tables.seasoncards.find(({ level }) => level === index + 1);
        return [chance, (card?.salePrice ?? 0) * tapsPerDiamond];
      }),
    ),
  ),
);

const contentsOf = ({ createData }: Pick<pbMsg.MergeItem, 'createData'>) =>
  createData
    .map((entry) => entry.split('_'))
    .map(([id = '', weight]) => [Number(weight), itemWorth(id)] as const);

function worthOfUsing(row: pbMsg.MergeItem): number {
  switch (row.isCreator) {
    case itemKind.resource:
      return row.useResnum * (resourceWorth[row.useRestype] ?? 0);
    case itemKind.box:
    case itemKind.vanishing:
    case itemKind.leavesAnother:
      return row.outPut * mean(contentsOf(row));
    case itemKind.cardBox:
    case itemKind.seasonCardBox:
      return cardWorth;
    // A wand can copy the best goods. A saw or an hourglass adds nothing.
    case itemKind.prop:
      return row.useRestype === prop.wand ? Math.max(...allItems.map(goodsWorth)) / 2 : 0;
    default:
      return goodsWorth(row);
  }
}

/**
 * Returns the worth of goods. Producers and their parts are worth nothing, because they need energy
 * to produce. Parts are recognised by two columns: they have no selling price, and the game asks
 * before the player gives them up.
 */
const goodsWorth = ({ isCreator, sellPrice, unlockPrice, saleRemind, lv }: pbMsg.MergeItem) =>
  isCreator === itemKind.merge && unlockPrice > 0 && (sellPrice > 0 || !saleRemind)
    ? levelOnePiecesIn(lv) * ORDER_RETURN
    : 0;

/**
 * Returns the item's value if it is used now, or if it is merged into higher levels first,
 * whichever is more.
 */
function itemWorth(id: string): number {
  const row = item(id);
  return Math.max(worthOfUsing(row), row.mergeTarget === '0' ? 0 : itemWorth(row.mergeTarget) / 2);
}

function bundleWorth(id: string | number): number {
  const row: Record<string, unknown> = { ...rowOf(tables.propss, id) };
  return sum(
    [1, 2, 3, 4].map((slot) => {
      const [kind, what, amount] = ['itemtype', 'item', 'itemnum'].map((key) => row[key + slot]);
      if (!amount) return 0;
      if (kind === PropType.ITEM) return Number(amount) * itemWorth(String(what));
      return kind === PropType.RESOURCE ? Number(amount) * (resourceWorth[Number(what)] ?? 0) : 0;
    }),
  );
}

/**
 * Returns the points that each level needs, and the worth of its rewards. The last row is the level
 * that repeats.
 */
function passLevels(name: PassName) {
  const rows = tables[passSettings[name].table] as pbMsg.BattlePass[];
  return rows.map(({ bpPoint, normalGift, xiaokelaoGift, kelaoGift }, index) => ({
    points: bpPoint - (rows[index - 1]?.bpPoint ?? 0),
    worth: sum([normalGift, xiaokelaoGift, kelaoGift].map(bundleWorth)),
  }));
}

// ---- buying ----

type Exchange = readonly [what: string, takes: number, gives: number];

const diamonds = (amount: number): number => amount * tapsPerDiamond;

const exchanges: Record<string, readonly Exchange[]> = {
  'the store and the energy refill': tables.shops
    .filter(({ price, moneyType }) => price > 0 && moneyType !== resource.money)
    .map(({ id, price, moneyType, items, itemsnum }) => [
      id,
      price * (resourceWorth[moneyType] ?? 0),
      Number(itemsnum) * (Number(items) < 100 ? (resourceWorth[+items] ?? 0) : itemWorth(items)),
    ]),
  bubbles: allItems
    .filter(({ bubbleItems, bubbleProb }) => bubbleItems && bubbleProb > -100)
    .map(({ bubbleItems: id }) => [id, diamonds(item(id).bubblePrice), itemWorth(id)]),
  'sealed items': allItems
    .filter(({ unlockPrice }) => unlockPrice > 0)
    .map(({ id, unlockPrice }) => [id, diamonds(unlockPrice), itemWorth(id)]),
  'card boxes': CARD_BOX_PRICES.map((price) => [
    'a box',
    diamonds(price),
    itemWorth(itemIdOf(cardBox, 2)),
  ]),
  'levels of a pass': passNames.flatMap((name) =>
    passLevels(name).map(
      ({ worth }, index): Exchange => [`${name} ${index + 1}`, diamonds(PASS_LEVEL_PRICE), worth],
    ),
  ),
};

test.each(Object.keys(exchanges))('a player gains no energy by paying for %s', (name) => {
  const offered = exchanges[name] ?? [];
  expect(offered.some(([, , gives]) => gives > 0)).toBe(true);
  expect(offered.filter(([, takes, gives]) => !(gives <= takes))).toEqual([]);
});

test('the store limits everything that it gives for free or for a video', () => {
  expect(tables.shops.filter(({ price, limitNum }) => price <= 0 && limitNum < 1)).toEqual([]);
});

// ---- playing ----

/**
 * Number of merges per tap that lead to level 3 or higher. There is almost one merge per tap, but
 * every second merge only leads to level 2.
 */
const GREAT_MERGES = 0.5;

const piecesOf = (ids: readonly string[]): number =>
  sum(ids.map((id) => levelOnePiecesIn(item(id).lv)));

/** Returns the two items that the dish is made of. */
const ingredientsOf = (dish: string): string[] =>
  tables.menuRules.flatMap((one) =>
    one.menuList === dish ? [one.materialOne, one.materialTwo] : [],
  );

/**
 * The most points that one tap can earn in each pass, if the player chooses the best of the orders
 * that return again and again.
 */
const pointsPerTap = {
  rose: item(itemIdOf(petal, 2)).useResnum / 2 / TAPS_PER_ROSE,
  butterfly: 1 / tuning.butterflyEnergyFactor,
  balloon: 1 / tuning.balloonEnergyFactor,
  pet: Math.max(
    ...tables.catTasks.map(
      (one) => one.bonus / (piecesOf(one.taskItems) * CAT_SNACK_COST + one.deduct),
    ),
  ),
  midAutumn: GREAT_MERGES / tuning.moonMerges,
  workshop: Math.max(...tables.shoptasks.map((one) => one.score / piecesOf(one.taskItems))),
  chef: Math.max(
    ...tables.chefTasks
      .filter(({ taskgroup }) => taskgroup > 0)
      .map((one) => one.rewardMagicnum / piecesOf(one.taskItems.flatMap(ingredientsOf))),
  ),
  cup: Math.max(
    ...tables.summerTasks
      .filter(({ taskgroup }) => taskgroup > 0)
      .map((one) => one.rewardMagicnum / piecesOf(one.taskItems)),
  ),
  candy: GREAT_MERGES,
  jigsaw: 1 / JIGSAW_BOX_COST,
  scratch: 1 / SCRATCH_TICKET_COST,
  // An order for a card box appears only after several other orders, which need at least as many
  // items.
  cards:
    1 /
    (tuning.ordersPerCardOrder *
      Math.min(...tables.limitCardBoxTasks.map((one) => piecesOf(one.taskItems)))),
} satisfies Partial<Record<PassName, number>>;

/** Makes an item of this level in cell `index`: taps for items of level 1 and merges them. */
function makeByTapsAndMerges(level: number, index = 0): void {
  if (level === 1) {
    boardHooks.energySpent.emit(1);
    putFlower(index, 1);
    return;
  }
  makeByTapsAndMerges(level - 1, index);
  makeByTapsAndMerges(level - 1, index + 1);
  dropItem(board(), cell(index + 1), cell(index));
}

test.each<[keyof typeof pointsPerTap, Feature, pbMsg.EnActivityType]>([
  ['butterfly', butterFlyFeature, pbMsg.EnActivityType.ACTIVITY_TYPE_BUTTERFLY],
  ['balloon', balloonFeature, pbMsg.EnActivityType.ACTIVITY_TYPE_BALLOON],
  ['midAutumn', midAutumnFeature, pbMsg.EnActivityType.ACTIVITY_TYPE_MIDATUM],
  ['candy', candyFeature, pbMsg.EnActivityType.ACTIVITY_TYPE_CANDY],
])(
  'a player who taps, merges and delivers earns about the assumed number of %s points',
  (name, feature, type) => {
    startPayloadEvent(feature, type, 20);
    const earned = vi.spyOn(passOf(name), 'addExpAndUplevel');
    const level = 6;
    const rounds = 100;
    for (let round = 0; round < rounds; round++) {
      makeByTapsAndMerges(level);
      removeItemAndNotify(cell(0), GridChangeSource.TAKE);
    }
    const points =
      sum(earned.mock.calls.map(([count]) => count)) / (rounds * levelOnePiecesIn(level));
    expect(points).toBeGreaterThan(pointsPerTap[name] / 3);
    expect(points).toBeLessThan(pointsPerTap[name] * 1.1);
  },
);

function passReturn(name: keyof typeof pointsPerTap): number {
  const { points = 0, worth = 0 } = passLevels(name).at(-1) ?? {};
  return (pointsPerTap[name] * worth) / points;
}

/**
 * Returns the worth of a scratch ticket, for a player who changes the card as soon as its big prize
 * is found. On average, half of the card is scratched by then, and half of the other prizes are
 * found.
 */
function ticketWorth(): number {
  const [big = 0, second = 0, small = 0] = [
    ScratchGroup.BIG,
    ScratchGroup.SECOND,
    ScratchGroup.SMALL,
  ].map((group) =>
    mean(
      tables.scratchs
        .filter((row) => row.group === group)
        .map(({ weight, propId }) => [weight, bundleWorth(propId)]),
    ),
  );
  return Math.max(SCRATCH_COIN_REFUND, (big + second / 2 + 7 * small) / 8.5);
}

const firstPrize = (type: pbMsg.EnActivityType): number =>
  Math.max(
    ...tables.activityRankRewards
      .filter(({ activityType }) => activityType === type)
      .map(({ propsId }) => bundleWorth(propsId)),
  );

/** Returns the worth of a candy, for a player who wins the race and occupies every room. */
function candyWorth(): number {
  const rooms = tables.candyAdventureCosts;
  const rewards = rooms.flatMap(({ freeReward, bigReward }) => [freeReward, bigReward]);
  return (
    (sum(rewards.filter(Boolean).map(bundleWorth)) + firstPrize(schedules.candy.type)) /
    sum(rooms.map(({ arriveCost, occupyCost }) => arriveCost + occupyCost))
  );
}

/**
 * Returns the worth of a moon of level 1: its share of a moon cake, and of the items that merges
 * sometimes give in addition. The weights of those items are percentages.
 */
function moonWorth(): number {
  const cake = bundleWorth(tables.midAtumBonuss.at(-1)?.bonus ?? '');
  return sum(
    tables.midAtumMergeItems.map((row) => {
      const extras = sum(contentsOf(row).map(([percent, worth]) => (percent * worth) / 100));
      return (extras + (row.mergeTarget === '0' ? cake : 0)) / levelOnePiecesIn(row.lv);
    }),
  );
}

/**
 * For each live event, the energy that a tap returns through the event's own prizes. Rankings,
 * matches, shifts, daily tasks and the spare cards at the end of a season are left out, because
 * they are limited by time, not by taps.
 */
const prizesPerTap: Partial<Record<ScheduleName, number>> = {
  // Assumes that friends swap their pieces, so that none is left over.
  jigsaw: bundleWorth(JigsawRewardPropsId) / (9 * JIGSAW_BOX_COST),
  scratch: ticketWorth() / SCRATCH_TICKET_COST,
  candy: GREAT_MERGES * candyWorth(),
  firefly:
    itemWorth(itemIdOf(fullBottle, 3)) /
    item(itemIdOf(bottle, 3)).useResnum /
    tuning.fireflyEnergyForPoint,
  // A hammer that is left over is exchanged for one energy.
  halloween: GREAT_MERGES / tuning.hammerMerges,
  midAutumn: pointsPerTap.midAutumn * moonWorth(),
};

/**
 * For each board, the live events in which a tap on this board earns points. The cup counts as open
 * on every day.
 */
const boards: Record<string, readonly ScheduleName[]> = {
  main: (Object.keys(schedules) as ScheduleName[]).filter((one) => one !== 'cup' && one !== 'chef'),
  cup: ['cup', 'rose', 'butterfly', 'balloon', 'pet', 'halloween'],
  chef: ['chef', 'rose', 'butterfly', 'balloon', 'cards'],
};

const hasPass = (name: string): name is keyof typeof pointsPerTap => name in pointsPerTap;

test.each(Object.keys(boards))(
  'even with all paid tracks, a tap on the %s board returns less energy than it costs',
  (board) => {
    const days = Array.from({ length: 28 }, (_, day) => {
      const now = Date.UTC(2027, 0, 1 + day) / 1000;
      const running = (boards[board] ?? []).filter((name) => {
        const run = Calendar.regular.shownRun(schedules[name].type, now);
        return name === 'cup' || (run && run.startTime <= now && now < run.endTime);
      });
      return sum(
        running.map((one) => (hasPass(one) ? passReturn(one) : 0) + (prizesPerTap[one] ?? 0)),
      );
    });
    expect(Math.max(...days)).toBeLessThan(1);
  },
);

test('goods return no more energy than `ORDER_RETURN` says', () => {
  // Two ranked passes can share a day, but each order belongs to only one of them. So only the pass
  // with the highest return counts.
  const byOrders = Math.max(...(['rose', 'workshop', 'chef', 'cup'] as const).map(passReturn));
  expect(byOrders + passReturn('cards')).toBeLessThan(ORDER_RETURN);
});
