import {
  bubblePriceOf,
  piecesIn,
  sellPriceOf,
  storeOf,
  tapsPerPart,
  unlockPriceOf,
} from './balance';
import type { Chain, Thing } from './chain';
import { filling, itemKind } from './kinds';
import type { ItemRow } from './rows';

/** What comes out of a thing, by weight. */
export type Yields = readonly (readonly [chain: Chain, weight: number, level?: number])[];

/** A chain whose higher things produce; each stage holds until the next. */
export interface Producer {
  readonly chain: Chain;
  readonly stages: readonly (readonly [fromLevel: number, yields: Yields])[];
}

/** The marks that follow from a thing's place in its chain, whatever it does. */
export function baseRow(chain: Chain, { id, level }: Thing): ItemRow {
  const name = itemKey(chain, level);
  return {
    id,
    name,
    describe: aboutKey(chain, level),
    lv: level,
    ownchain: chain.id,
    iconRes: name,
    mergeTarget: chain.things[level]?.id ?? '0',
  };
}

/** The key of a thing's name and the name of its picture: three parts, the second is its chain. */
export const itemKey = ({ group }: Chain, level: number): string => `item_${group}_${level}`;

/** Things that say the same share one text. */
export function aboutKey({ group, about }: Chain, level: number): string {
  if (typeof about === 'string') return `about_${group}`;
  if ('pays' in about) return `about_${group}_${level}`;
  let first = level;
  while (first > 1 && about(first - 1) === about(level)) first--;
  return `about_${group}_${first}`;
}

export function goodsRows(chain: Chain): ItemRow[] {
  return chain.things.map((thing) => {
    const taps = piecesIn(thing.level);
    return {
      ...baseRow(chain, thing),
      isCreator: itemKind.merge,
      ...prices(taps),
      bubbleProb: bubbleChance(thing.level),
      bubbleItems: thing.id,
      // Butterflies and balloons sit on what took some merging.
      ...(thing.level > 2 && { butterflynum: thing.level - 2, ballnum: thing.level - 2 }),
    };
  });
}

/**
 * In percent; the game adds up to 15 where the thing is wanted. Low ones stay below 0 whatever comes
 * on top.
 */
function bubbleChance(level: number): number {
  if (level < 4) return -60;
  return level === 4 ? -10 : 5;
}

export function producerRows({ chain, stages }: Producer): ItemRow[] {
  return chain.things.map((thing): ItemRow => {
    const taps = piecesIn(thing.level) * tapsPerPart;
    const yields = stages.findLast(([from]) => thing.level >= from)?.[1];
    const row = {
      ...baseRow(chain, thing),
      ...prices(taps),
      sellPrice: 0,
      saleRemind: 1,
      bubbleProb: bubbleChance(thing.level + 1),
      bubbleItems: thing.id,
    };
    if (!yields) return { ...row, isCreator: itemKind.merge };
    return {
      ...row,
      isCreator: itemKind.producer,
      createData: createData(yields),
      energyUse: 1,
      ...storeOf(thing.level - (stages[0]?.[0] ?? 1)),
      mergeState: filling.full,
    };
  });
}

export const createData = (yields: Yields): string[] =>
  yields.map(([{ things }, weight, level = 1]) => `${things[level - 1]?.id}_${weight}_0`);

/** Things to be tapped for a resource. Selling or buying them would be a detour. */
export function resourceRows(chain: Chain, kind: number, worth: readonly number[]): ItemRow[] {
  return chain.things.map((thing, index) => ({
    ...baseRow(chain, thing),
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

/** The row of a merge chain, with the things that produce its own. */
export function chainRow(chain: Chain, items: readonly ItemRow[]) {
  const own = new Set(chain.things.map(({ id }) => id));
  const makesOwn = ({ createData = [] }: ItemRow) =>
    createData?.some((entry) => own.has(entry.split('_')[0] ?? ''));
  return {
    id: chain.id,
    Maxlv: chain.things.length,
    title: `chain_${chain.group}`,
    source: items.filter(makesOwn).map(({ id }) => id ?? ''),
    collectionShow: 1,
  };
}
