import { chain } from './chain';
import { baseRow, chainRow, createData, notForSale } from './item-rows';
import { itemKind } from './kinds';
import { diamond, gift, power, star } from './main-chains';
import type { ItemRow, Tables } from './rows';

/** The little board of the moon event. Its items are earned on the main board. */
const moon = chain(
  [1750001, 1740010],
  ['moon', '月亮', '两弯一样的月亮，合成更圆的。'],
  '新月 new-moon · 月牙 waxing-crescent-moon · 上弦月 first-quarter-moon · 凸月 waxing-gibbous-moon · 圆月 full-moon · 月饼 moon-cake',
);
export const miniChains = [moon];

/** From the third on, merging one brings along an item for the main board: chances in percent. */
const extras = createData([
  [star, 15, 2],
  [power, 10, 2],
  [diamond, 5, 1],
  [gift, 5, 3],
]);

const midAtumMergeItems: readonly ItemRow[] = moon.items.map((one) => ({
  ...baseRow(moon, one),
  ...notForSale,
  isCreator: itemKind.merge,
  createData: one.level > 2 ? extras : [],
}));

export const miniBoard = {
  midAtumMergeItems,
  midAtumMergeLines: miniChains.map((one) => chainRow(one, midAtumMergeItems)),
} satisfies Tables;
