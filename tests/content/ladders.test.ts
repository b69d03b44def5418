/*
 * Turns rewards, packs and prices from the game's tables into plain numbers and checks how these
 * rise from one step to the next. The maps and worth functions at the top do the conversion: a
 * bundle is split into its goods, and each good is priced directly or through its merge chain. The
 * tests then mostly compare a list with its own sorted copy, so the order of the rows in a table
 * matters as much as their contents. Where equal neighbours are faults too, the copy also passes
 * through a set.
 */
import { expect, test } from 'vitest';
import { rankedPasses } from '../../content/calendar';
import { tapsPerDiamond } from '../../content/tables/economy';
import { gameConfig } from '../../content/tables/game-config';
import { itemKind, resource } from '../../content/tables/kinds';
import { yuanWorth } from '../../content/tables/offer-goods';
import { energy } from '../../content/tables/reward';
import { tuning } from '../../content/tables/tunables';
import { MAX_CARDS, marketOfferFor } from '../../src/cards/market/market-offer';
import { groupBy, range } from '../../src/core/collections';
import { PropType } from '../../src/core/game-enum';
import { type Offer, PassReward } from '../../src/passcard/model/pass-define';
import {
  type PassName,
  passNames,
  passSettings,
  payIdOf,
} from '../../src/passcard/model/pass-settings';
import { ShopType } from '../../src/player/user-shop-data-model';
import { pbMsg } from '../../src/protocol/messages';

/*
 * These tests compare rewards that players see side by side, such as the steps of an event. Their
 * worth is the store's price, counted in taps. An item that isn't sold is worth half of the next
 * item in its chain, or twice the previous one. If the store sells nothing of its chain, it is
 * worth as much as an item of the same level that costs as much to unseal.
 */

const tables = pbMsg.ClientConfig.fromObject(gameConfig);
const items = new Map(tables.mergeItems.map((row) => [row.id, row]));
/**
 * Leads from an item back to the one that merges into it. If several rows name the same target,
 * the last one wins.
 */
const sources = new Map(tables.mergeItems.map((row) => [row.mergeTarget, row.id]));
const bundles = new Map(tables.propss.map((row) => [row.id, row]));

const soldSingly: ReadonlySet<number> = new Set([
  ShopType.EveryDay,
  ShopType.TimeDis,
  ShopType.Treasure,
]);

/**
 * A price of 0 has to stay out: the `??` in the searches below would take it for a real price and
 * stop there.
 */
const prices = new Map(
  tables.shops
    .filter(({ type }) => soldSingly.has(type))
    .filter(({ price, moneyType }) => price > 0 && moneyType === resource.diamond)
    .map((good) => [good.items, good.price * tapsPerDiamond]),
);

const resourceWorth: Readonly<Record<number, number>> = {
  [resource.star]: 1,
  [resource.power]: 1,
  [resource.diamond]: tapsPerDiamond,
};

/**
 * Goes up the chain to the first item with a price and halves that price once per merge. If the
 * item two merges ahead costs 80 taps, this one is worth 20. The id '0' and an id without a row
 * both end the search with 0.
 */
const worthFromNextItem = (id = '0'): number =>
  id === '0' ? 0 : (prices.get(id) ?? worthFromNextItem(items.get(id)?.mergeTarget) / 2);
/**
 * Goes down the chain and doubles once per merge, so an item two merges above one that costs 10
 * taps is worth 40. The first item of a chain has no source, which ends the search with 0.
 */
const worthFromPreviousItem = (id?: string): number =>
  id === undefined ? 0 : (prices.get(id) ?? 2 * worthFromPreviousItem(sources.get(id)));

/**
 * A search without a result returns 0, not undefined, so `||` is needed here to reach the second
 * one.
 */
const worthFromChain = (id: string): number => worthFromNextItem(id) || worthFromPreviousItem(id);
/**
 * Takes the first match whose own chain has a price. Items with an `unlockPrice` of 0 or less
 * match nothing and are worth 0. This must call `worthFromChain` and not `itemWorth`, because two
 * similar items without a price would otherwise call each other endlessly.
 */
const worthFromSimilarItem = ({ lv, unlockPrice }: pbMsg.MergeItem): number =>
  tables.mergeItems
    .filter((one) => unlockPrice > 0 && one.unlockPrice === unlockPrice && one.lv === lv)
    .map(({ id }) => worthFromChain(id))
    .find(Boolean) ?? 0;

/**
 * An item that stands for a resource is worth the amount it holds: one with 5 diamonds gives 5 *
 * `tapsPerDiamond`. Ids without a row count as 0.
 */
function itemWorth(id: string): number {
  const row = items.get(id);
  if (!row) return 0;
  return row.isCreator === itemKind.resource
    ? row.useResnum * (resourceWorth[row.useRestype] ?? 0)
    : worthFromChain(id) || worthFromSimilarItem(row);
}

/**
 * Returns the amounts in a bundle, by item or resource id. Decorations are left out because they
 * have no price.
 */
function goodsOf(id: string | number): Map<string, number> {
  // An unknown id gives an empty row, so the result is an empty map and the bundle's worth is 0.
  const row: Record<string, unknown> = { ...bundles.get(String(id)) };
  // The columns are numbered, so slot 2 reads `itemtype2`, `item2` and `itemnum2`.
  const slots = [1, 2, 3, 4].map((slot) =>
    ['itemtype', 'item', 'itemnum'].map((key) => row[key + slot]),
  );
  return new Map(
    slots
      .filter(([kind]) => kind === PropType.ITEM || kind === PropType.RESOURCE)
      .map(([, what, amount]) => [String(what), Number(amount)]),
  );
}

/**
 * Ids in the item table are priced as items, the others as resources, and unknown ones add 0. For
 * example, 3 items worth 20 each and 10 units of power give 3 * 20 + 10 * 1 = 70.
 */
const worth = (id: string | number): number =>
  [...goodsOf(id)].reduce(
    (sum, [what, amount]) =>
      sum + amount * (items.has(what) ? itemWorth(what) : (resourceWorth[Number(what)] ?? 0)),
    0,
  );

/** The last room is left out because nobody can occupy it. */
const rooms = tables.candyAdventureCosts.slice(0, -1);

/**
 * Seven consecutive bundle ids: `days(230682)` runs from 230682 to 230688.
 */
const days = (first: number) => Array.from({ length: 7 }, (_, day) => first + day);

/**
 * Rewards that must not get smaller within a list. Each list goes from the first step to the last,
 * or from the last place to the first.
 */
const ladders: Record<string, readonly (readonly (string | number)[])[]> = {
  'signing in': [days(230682)],
  'coming back': [days(230921)],
  'the dream': [tables.dreams.map(({ propID }) => propID)],
  // The last reward is left out because it repeats.
  'moon cakes': [tables.midAtumBonuss.slice(0, -1).map(({ bonus }) => bonus)],
  'a shift': [tables.stagerewards.map(({ reward }) => reward)],
  'firefly matches': [tables.fireflyForestLevels.map(({ winReward }) => winReward)],
  'candy rooms': [
    ...(['freeReward', 'bigReward'] as const).map((column) => rooms.map((room) => room[column])),
    ...rooms.map(({ freeReward, bigReward }) => [freeReward, bigReward]),
  ],
  'the space trip': [
    tables.matchStages.slice(0, -1).map(({ stageGift }) => stageGift),
    // The gifts of the best three players must be worth more than the one for everybody who reaches
    // the goal.
    ...tables.matchStages.map(({ stageGift, rankGift }) =>
      [...rankGift, stageGift].filter(Boolean).reverse(),
    ),
  ],
  'the league': [
    ...[...groupBy(tables.rankRewards, ({ grade }) => grade).values()].map((rows) =>
      rows.toReversed(),
    ),
    ...groupBy(tables.rankRewards, ({ numberMin }) => numberMin).values(),
  ].map((rows) => rows.map(({ reward }) => reward)),
  'rankings of events': [
    ...groupBy(tables.activityRankRewards, (row) => `${row.activityType} ${row.rankType}`).values(),
  ].map((rows) => rows.map(({ propsId }) => propsId).reverse()),
};

test.each(Object.keys(ladders))('a later step or a better place never pays less: %s', (name) => {
  for (const ladder of ladders[name] ?? []) {
    const worths = ladder.map(worth);
    // A list of zeros would count as sorted, so ids that lead to no goods would go unnoticed
    // without this check.
    expect(worths[0]).toBeGreaterThan(0);
    // Equal neighbours pass: [10, 10, 30] is accepted, [10, 30, 20] is not.
    expect(worths).toEqual(worths.toSorted((a, b) => a - b));
  }
});

test('no league pays the same prizes as the one below it', () => {
  for (const rows of groupBy(tables.rankRewards, ({ numberMin }) => numberMin).values()) {
    const rewards = rows.map(({ reward }) => reward);
    // Compares the ids of the bundles, not their worth. The set drops repeats, so [7, 8, 7]
    // shrinks to [7, 8] and fails.
    expect(rewards).toEqual([...new Set(rewards)]);
  }
});

test('no later group of cards shows less energy on its tile than an earlier one', () => {
  const groups = [...tables.mainCardGroups, ...tables.seasonCardGroups].map((group) => ({
    album: group.matchId,
    energy: goodsOf(group.rewardProp).get(String(resource.power)) ?? 0,
  }));
  // Groups are compared only within their own album, in the order of the table. A group whose
  // reward holds no power counts as 0 and so may only come first.
  for (const album of groupBy(groups, (group) => group.album).values()) {
    const shown = album.map(({ energy }) => energy);
    expect(shown).toEqual(shown.toSorted((a, b) => a - b));
  }
});

test('on each level of a pass, a more expensive track gives more', () => {
  const levels = passNames.flatMap(
    (name) => tables[passSettings[name].table] as pbMsg.BattlePass[],
  );
  const faults = levels.filter(({ normalGift, xiaokelaoGift, kelaoGift }) => {
    const [free = 0, middle = 0, high = 0] = [normalGift, xiaokelaoGift, kelaoGift].map(worth);
    // Both steps must be real increases: worths of 10, 20 and 20 are a fault.
    return !(free < middle && middle < high);
  });
  expect(faults.map(({ id }) => id)).toEqual([]);
});

test('each ranked pass has some gifts that the next one lacks, and the same worth on every level', () => {
  const giftsOf = (name: PassName) =>
    (tables[passSettings[name].table] as pbMsg.BattlePass[]).flatMap((row) => [
      row.normalGift,
      row.xiaokelaoGift,
      row.kelaoGift,
    ]);
  const inAll = (name: PassName) => new Set(giftsOf(name).flatMap((id) => [...goodsOf(id).keys()]));
  // The jigsaw pass is the yardstick. Goods that it gives as well don't count as a pass's own.
  const common = inAll('jigsaw');
  const inTurn = Object.keys(rankedPasses) as (keyof typeof rankedPasses)[];
  for (const [index, name] of inTurn.entries()) {
    // Compares gift by gift, so a surplus on one level can't make up for a shortfall on another.
    expect(giftsOf(name).map(worth), name).toEqual(giftsOf('jigsaw').map(worth));
    // The last pass is followed by the first again. With three passes, index 2 leads to (2 + 1) %
    // 3 = 0.
    const next = inTurn[(index + 1) % inTurn.length] ?? name;
    const own = [...inAll(name)].filter((id) => !common.has(id));
    expect(own, name).not.toEqual([]);
    expect(own.filter((id) => inAll(next).has(id))).toEqual([]);
  }
});

test('of two packs or tracks, the larger one is the better bargain', () => {
  const { shops, gifts, hotsells } = tables;
  // Levels with a `pointLoop` are left out of the sums for both tracks.
  const levels = (tables[passSettings.rose.table] as pbMsg.BattlePass[]).filter(
    ({ pointLoop }) => !pointLoop,
  );
  const allOf = (column: 'xiaokelaoGift' | 'kelaoGift') =>
    levels.reduce((sum, row) => sum + worth(row[column]), 0);
  const priceOf = (offer: Offer) =>
    hotsells.find(({ id }) => id === payIdOf('rose', offer))?.price ?? Number.NaN;
  const sold: (readonly (readonly [worth: number, price: number])[])[] = [
    shops.filter(({ type }) => type === ShopType.Diamond).map((row) => [+row.itemsnum, row.price]),
    ...[...groupBy(gifts, ({ actType }) => actType)]
      .filter(([event]) => event > 0)
      .map(([, packs]) => packs.map(({ Oriprice, price }) => [Oriprice, price] as const)),
    [
      [allOf('xiaokelaoGift'), priceOf(PassReward.Middle)],
      [allOf('kelaoGift'), priceOf(PassReward.High)],
    ],
  ];
  for (const packs of sold) {
    const bargains = packs.map(([goods, price]) => goods / price);
    // Worth per unit of price must strictly rise. Packs worth 100 for 10 and 330 for 30 give 10
    // and 11, which passes; two equal bargains fail because the set keeps only one of them.
    expect(bargains).toEqual([...new Set(bargains)].sort((a, b) => a - b));
  }
});

test('goods that are in two packs side by side cost no more in the larger one', () => {
  const { gifts, unlimitedGifts } = tables;
  // The result follows the order of the table, not of the arguments, so the table has to list the
  // smaller pack first.
  const named = (...names: string[]) => gifts.filter(({ giftname }) => names.includes(giftname));
  const sold = [
    named('gift_energy', 'gift_energy_great'),
    named('gift_daily', 'gift_weekly'),
    ...groupBy(
      gifts.filter(({ actType }) => actType > 0),
      ({ actType }) => actType,
    ).values(),
    unlimitedGifts
      .filter(({ moneyType }) => moneyType === resource.money)
      .map(({ price, orderGift: props }) => ({ price, props })),
  ];
  for (const packs of sold) {
    // Follows each good through the packs on its own. If 20 pieces cost 2 and 90 cost 6, the
    // amounts are 10 and 15, which passes. A good that is in only one pack has nothing to be
    // compared with.
    const goods = packs.flatMap(({ price, props }) =>
      [...goodsOf(props)].map(([what, amount]) => ({ what, forOneYuan: amount / price })),
    );
    for (const [what, same] of groupBy(goods, (one) => one.what)) {
      const amounts = same.map(({ forOneYuan }) => forOneYuan);
      expect(amounts, what).toEqual(amounts.toSorted((a, b) => a - b));
    }
  }
});

test("the market sells a season's cards for no more than the rewards of the groups that they complete", () => {
  const worths = tables.seasonCardGroups.map(({ rewardProp }) => worth(rewardProp));
  const average = worths.reduce((sum, one) => sum + one, 0) / worths.length;
  for (const cards of range(1, MAX_CARDS + 1)) {
    // A missing offer becomes NaN, which fails the comparison below, so each number of cards tried
    // here needs an offer.
    const price = marketOfferFor(cards)?.price ?? Number.NaN;
    // A unit of power is worth one tap, so the worth can be passed on as an amount of energy. With
    // an average of 200, the limit for 3 cards is the price of 600 energy.
    expect(price).toBeLessThanOrEqual(yuanWorth([energy(cards * average)]));
  }
});

test('a level-up never gives a smaller item of a chain than the level-ups before', () => {
  // The first level-up is left out because it gives a complete plant.
  const given = tables.levels.slice(1).flatMap(({ reward }) => reward.map((id) => items.get(id)));
  // Chains may alternate between level-ups; only items of the same chain are compared with each
  // other.
  for (const rows of groupBy(given, (row) => row?.ownchain).values()) {
    const sizes = rows.map((row) => row?.lv ?? 0);
    expect(sizes).toEqual(sizes.toSorted((a, b) => a - b));
  }
});

test('the last room and the last levels pay more than the first ones, because they take longer', () => {
  const worthOf = (rewards: readonly (readonly string[])[]) =>
    rewards.flat().reduce((sum, id) => sum + itemWorth(id), 0);
  const rooms = tables.lockAreas.map(({ unlockreward }) => unlockreward);
  const levels = tables.levels.map(({ reward }) => reward);
  expect(worthOf(rooms.slice(-1))).toBeGreaterThan(2 * worthOf(rooms.slice(0, 1)));
  // Sums up six level-ups on each side. If the early ones are worth 100 together, the late ones
  // must exceed 130.
  expect(worthOf(levels.slice(40, 46))).toBeGreaterThan(1.3 * worthOf(levels.slice(10, 16)));
  // Joins the ids of each reward into one string, so that whole rewards are compared by their
  // contents and not as array objects.
  const early = levels.slice(0, 19).map(String);
  for (const late of levels.slice(40, 46)) expect(early).not.toContain(String(late));
});

test('longer firefly matches pay at least as much per point as shorter ones', () => {
  // Dividing by the score makes matches of different length comparable: 60 for 20 points and 150
  // for 50 both give 3, which passes.
  const perPoint = tables.fireflyForestLevels.map((row) => worth(row.winReward) / row.totalScore);
  expect(perPoint).toEqual(perPoint.toSorted((a, b) => a - b));
});

test('a box in the store costs no more than its contents would separately', () => {
  const boxes = [...prices].flatMap(([id, price]) => {
    const row = items.get(id);
    return row?.isCreator === itemKind.box ? [{ row, price }] : [];
  });
  // Without any boxes the loop below would check nothing and the test would still pass.
  expect(boxes).not.toEqual([]);
  for (const { row, price } of boxes) {
    const contents = row.createData.map((entry) => entry.split('_'));
    const total = contents.reduce((sum, [, weight]) => sum + Number(weight), 0);
    // Averages the contents by their weights. With weights 3 and 1 for items worth 10 and 50, one
    // product is worth 0.75 * 10 + 0.25 * 50 = 20, so a box with an `outPut` of 5 may cost up to
    // 100.
    const singly = contents.reduce((sum, [id = '', weight]) => {
      // The price for unsealing goes first. Missing or negative ones become 0, which makes the
      // `||` below fall back to `itemWorth`.
      const diamonds = Math.max(0, items.get(id)?.unlockPrice ?? 0);
      return sum + (Number(weight) / total) * (diamonds * tapsPerDiamond || itemWorth(id));
    }, 0);
    expect(price).toBeLessThanOrEqual(row.outPut * singly);
  }
});

test("an item's window shows each possible product only once", () => {
  for (const { id, createData } of tables.mergeItems) {
    // Only the id before the underscore counts, so '5_10' and '5_20' are the same product twice.
    const given = createData.map((entry) => entry.split('_')[0]);
    expect(given, id).toEqual([...new Set(given)]);
  }
});

test('opening a box at once costs no more than the box is worth', () => {
  const boxes = tables.mergeItems.filter(({ isCreator }) => isCreator === itemKind.box);
  expect(boxes).not.toEqual([]);
  for (const { id, cdTime } of boxes) {
    // Part of a diamond is charged as a whole one. If a diamond skips 10 minutes, a `cdTime` of
    // 1500 seconds takes 1500 / 600 = 2.5, so 3 diamonds.
    const diamonds = Math.ceil(cdTime / (tuning.minutesSkippedPerDiamond * 60));
    expect(diamonds * tapsPerDiamond).toBeLessThanOrEqual(itemWorth(id));
  }
});
