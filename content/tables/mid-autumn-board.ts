import { defineChain, itemIdOf } from './chain';
import { baseRow, chainRow, encodeYields, notForSale } from './item-rows';
import { itemKind } from './kinds';
import { diamond, gift, hourglass, power, star, wand } from './main-chains';
import { diamonds, energy, items, type Reward, type RewardBundles } from './reward';
import type { ItemRow, Tables } from './rows';

/** Chain of the moon event's own small board. Players earn its first items on the main board. */
export const moon = defineChain(
  [1750001, 1740010],
  ['moon', '月亮', '两弯一样的月亮，合成更圆的。'],
  '新月 new-moon · 月牙 waxing-crescent-moon · 上弦月 first-quarter-moon · 凸月 waxing-gibbous-moon · 圆月 full-moon · 月饼 moon-cake',
);
export const miniChains = [moon];

/**
 * Prizes that can appear when two items merge into one of level 3 or higher; the weights are
 * chances in percent. All of them are items that a tap collects. Anything else would clog the
 * board, because players can't sell or store its items.
 */
const extras = encodeYields([
  [star, 15, 2],
  [power, 10, 2],
  [diamond, 5, 1],
]);

/** Rewards for the first moon cake of a run, the second and so on. The last reward repeats. */
const bonuses: readonly (readonly Reward[])[] = [
  [energy(15), items(itemIdOf(gift, 3))],
  [diamonds(5), items(itemIdOf(hourglass, 1))],
  [energy(80), items(itemIdOf(gift, 5))],
  [diamonds(10), items(itemIdOf(wand, 1))],
  [energy(50), diamonds(5)],
];

const FIRST_BUNDLE = 238731;

export const miniBoardBundles: RewardBundles = Object.fromEntries(
  bonuses.map((rewards, index) => [FIRST_BUNDLE + index, rewards]),
);

const midAtumMergeItems: readonly ItemRow[] = moon.items.map((one) => ({
  ...baseRow(moon, one),
  ...notForSale,
  isCreator: itemKind.merge,
  createData: one.level > 2 ? extras : [],
}));

export const midAutumnBoard = {
  midAtumMergeItems,
  midAtumMergeLines: miniChains.map((one) => chainRow(one, midAtumMergeItems)),
  midAtumBonuss: bonuses.map((_, index) => ({
    id: String(1770001 + index),
    bonus: FIRST_BUNDLE + index,
  })),
} satisfies Tables;
