import type { Chain, ChainItem } from './chain';
import {
  bubblePriceOf,
  levelOnePiecesIn,
  producerStockColumns,
  sellPriceOf,
  tapsPerPart,
  unlockPriceOf,
} from './economy';
import { filling, itemKind } from './kinds';
import type { ItemRow } from './rows';

/** What comes out of an item, by weight. */
export type Yields = readonly (readonly [
  chain: Chain,
  weight: number,
  level?: number,
  /** What it holds at first, or that it is sealed: see `filling`. */
  state?: number,
])[];

/** A chain whose higher items produce; each stage holds until the next. */
export interface Producer {
  readonly chain: Chain;
  readonly stages: readonly (readonly [fromLevel: number, yields: Yields])[];
}

/** The marks that follow from an item's place in its chain, whatever it does. */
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

/** The key of an item's name and the name of its picture: three parts, the second is its chain. */
export const itemKey = ({ group }: Chain, level: number): string => `item_${group}_${level}`;

/** Items that say the same share one text. */
export function descriptionKey({ group, about }: Chain, level: number): string {
  if (typeof about === 'string') return `about_${group}`;
  if ('pays' in about) return `about_${group}_${level}`;
  let first = level;
  while (first > 1 && about(first - 1) === about(level)) first--;
  return `about_${group}_${first}`;
}

/** From this level on goods cost an hour's energy or more: a slip of the thumb must not sell them. */
const LOWEST_DEAR_LEVEL = 6;

export function goodsRows(chain: Chain): ItemRow[] {
  return chain.items.map((item) => {
    const taps = levelOnePiecesIn(item.level);
    return {
      ...baseRow(chain, item),
      isCreator: itemKind.merge,
      ...prices(taps),
      saleRemind: Number(item.level >= LOWEST_DEAR_LEVEL),
      bubbleProb: bubbleChance(item.level),
      bubbleItems: item.id,
      // Butterflies and balloons sit on what took some merging.
      ...(item.level > 2 && { butterflynum: item.level - 2, ballnum: item.level - 2 }),
    };
  });
}

/**
 * In percent; the game adds up to 15 where the item is wanted. Low ones stay below 0 whatever comes
 * on top.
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
      ...prices(taps),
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

/** Items to be tapped for a resource. Selling or buying them would be a detour. */
export function resourceRows(chain: Chain, kind: number, worth: readonly number[]): ItemRow[] {
  return chain.items.map((item, index) => ({
    ...baseRow(chain, item),
    ...notForSale,
    isCreator: itemKind.resource,
    useRestype: kind,
    useResnum: worth[index] ?? 0,
  }));
}

/** Never offered in a bubble, and neither sold nor freed for diamonds. */
export const notForSale = { sellPrice: -1, unlockPrice: -1, bubbleProb: -100 } as const;

const prices = (taps: number) => ({
  sellPrice: sellPriceOf(taps),
  unlockPrice: unlockPriceOf(taps),
  bubblePrice: bubblePriceOf(taps),
});

/** They give cards, whatever their rows say is in them. */
const cardBoxes: ReadonlySet<unknown> = new Set([itemKind.cardBox, itemKind.seasonCardBox]);

/** The row of a merge chain, with the items that its own come from: those that hold or become them, and `more`. */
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
