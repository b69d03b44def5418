import type { Chain, ChainItem } from './chain';
import {
  bubblePriceOf,
  levelOnePiecesIn,
  producerStockColumns,
  sellPriceOf,
  tapsPerPart,
  unsealingPriceOf,
} from './economy';
import { filling, itemKind } from './kinds';
import type { ItemRow } from './rows';

/** Items that another item produces or contains, with the weight of each. */
export type Yields = readonly (readonly [
  chain: Chain,
  weight: number,
  level?: number,
  /** State of a new item, such as sealed: see `filling`. */
  state?: number,
])[];

/**
 * A chain whose higher items produce other items. A stage says what they produce from its level on,
 * until the next stage begins.
 */
export interface Producer {
  readonly chain: Chain;
  readonly stages: readonly (readonly [fromLevel: number, yields: Yields])[];
}

/**
 * Returns the columns that depend only on the item's place in its chain, not on what the item does.
 */
export function baseRow(chain: Chain, { id, level }: ChainItem): ItemRow {
  const name = itemKey(chain, level);
  return {
    id,
    name,
    describe: descriptionKey(chain, level),
    lv: level,
    ownchain: chain.id,
    iconRes: name,
    mergeTarget: chain.items[level]?.id ?? '0',
  };
}

/**
 * Text key of an item's name, which is also the name of its picture. It has three parts, and the
 * middle one is the chain.
 */
export const itemKey = ({ group }: Chain, level: number): string => `item_${group}_${level}`;

/** Text key of an item's description. Items with the same description share a key. */
export function descriptionKey({ group, about }: Chain, level: number): string {
  if (typeof about === 'string') return `about_${group}`;
  if ('pays' in about) return `about_${group}_${level}`;
  let first = level;
  while (first > 1 && about(first - 1) === about(level)) first--;
  return `about_${group}_${first}`;
}

/**
 * Lowest level of goods that are worth an hour's energy or more. Before the player sells one of
 * these, the game asks for confirmation.
 */
const LOWEST_DEAR_LEVEL = 6;

export function goodsRows(chain: Chain): ItemRow[] {
  return chain.items.map((item) => {
    const taps = levelOnePiecesIn(item.level);
    return {
      ...baseRow(chain, item),
      isCreator: itemKind.merge,
      ...priceColumns(taps),
      saleRemind: Number(item.level >= LOWEST_DEAR_LEVEL),
      bubbleProb: bubbleChance(item.level),
      bubbleItems: item.id,
      // Butterflies and balloons appear only on items that took some merging.
      ...(item.level > 2 && { butterflynum: item.level - 2, ballnum: item.level - 2 }),
    };
  });
}

/**
 * Chance in percent that a merge into an item of this level also offers a second such item in a
 * bubble. If orders want the item, the game adds up to 15. For low levels, the number is so far
 * below 0 that they never get a bubble.
 */
function bubbleChance(level: number): number {
  if (level < 4) return -60;
  return level === 4 ? -10 : 5;
}

export function producerRows({ chain, stages }: Producer): ItemRow[] {
  return chain.items.map((item): ItemRow => {
    const taps = levelOnePiecesIn(item.level) * tapsPerPart;
    const yields = stages.findLast(([from]) => item.level >= from)?.[1];
    const row = {
      ...baseRow(chain, item),
      ...priceColumns(taps),
      sellPrice: 0,
      saleRemind: 1,
      bubbleProb: bubbleChance(item.level + 1),
      bubbleItems: item.id,
    };
    if (!yields) return { ...row, isCreator: itemKind.merge };
    return {
      ...row,
      isCreator: itemKind.producer,
      createData: encodeYields(yields),
      energyUse: 1,
      ...producerStockColumns(item.level - (stages[0]?.[0] ?? 1)),
      mergeState: filling.full,
    };
  });
}

export const encodeYields = (yields: Yields): string[] =>
  yields.map(
    ([{ items }, weight, level = 1, state = 0]) => `${items[level - 1]?.id}_${weight}_${state}`,
  );

/**
 * Rows for items that give a resource when tapped. They can't be sold, because players can simply
 * tap them instead.
 */
export function resourceRows(chain: Chain, kind: number, worth: readonly number[]): ItemRow[] {
  return chain.items.map((item, index) => ({
    ...baseRow(chain, item),
    ...notForSale,
    isCreator: itemKind.resource,
    useRestype: kind,
    useResnum: worth[index] ?? 0,
  }));
}

/**
 * Columns for items that never appear in bubbles, and can neither be sold nor freed for diamonds.
 */
export const notForSale = { sellPrice: -1, unlockPrice: -1, bubbleProb: -100 } as const;

const priceColumns = (taps: number) => ({
  sellPrice: sellPriceOf(taps),
  unlockPrice: unsealingPriceOf(taps),
  bubblePrice: bubblePriceOf(taps),
});

/** These boxes always give cards. The contents in their rows are only placeholders. */
const cardBoxes: ReadonlySet<unknown> = new Set([itemKind.cardBox, itemKind.seasonCardBox]);

/**
 * Returns the row of a merge chain. Its `source` lists all items that contain, produce or turn into
 * items of the chain, followed by `more`.
 */
export function chainRow(chain: Chain, items: readonly ItemRow[], more: readonly ItemRow[] = []) {
  const own = new Set(chain.items.map(({ id }) => id));
  const givesOwn = ({ isCreator, createData = [], vanishMatrix }: ItemRow) =>
    own.has(vanishMatrix ?? '') ||
    (!cardBoxes.has(isCreator) && createData?.some((entry) => own.has(entry.split('_')[0] ?? '')));
  return {
    id: chain.id,
    Maxlv: chain.items.length,
    title: `chain_${chain.group}`,
    source: [...items.filter(givesOwn), ...more].map(({ id }) => id ?? ''),
    collectionShow: 1,
  };
}
