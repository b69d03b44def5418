import type { Chain, ChainItem } from './chain';
import { levelOnePiecesIn, starsPerTap, tip } from './economy';
import type { Producer } from './item-rows';
import { producers } from './main-items';

export type Wanted = readonly [goods: Chain, level: number];

interface Source {
  readonly producer: Producer;
  /** First item of the producer's chain that gives these goods. */
  readonly from: ChainItem;
  /** Fraction of the producer's taps that give these goods. */
  readonly share: number;
  /** Value of a level-1 item of these goods, in taps. */
  readonly tapsPerPiece: number;
}

const sources = new Map<Chain, Source>(producers.flatMap(sourcesOf));

export function sourceOf(goods: Chain): Source {
  const source = sources.get(goods);
  if (!source) throw new Error(`An order wants "${goods.group}", but no producer gives that.`);
  return source;
}

/**
 * Calculates what the items of a producer are worth, in taps. Orders use everything that a producer
 * gives, so all its items together are worth the taps that they take. Rare goods are worth more
 * than common ones, but less than their rarity suggests: while players wait for a rare item, common
 * ones pile up.
 */
function sourcesOf(producer: Producer): [Chain, Source][] {
  const found = new Map<Chain, Source>();
  for (const [level, yields] of producer.stages) {
    const total = yields.reduce((sum, [, weight]) => sum + weight, 0);
    const roots = yields.reduce((sum, [, weight]) => sum + Math.sqrt(weight / total), 0);
    for (const [goods, weight] of yields) {
      const from = producer.chain.items[level - 1];
      if (found.has(goods) || !from) continue;
      const share = weight / total;
      found.set(goods, { producer, from, share, tapsPerPiece: 1 / (Math.sqrt(share) * roots) });
    }
  }
  return [...found];
}

export const worthInTaps = ([goods, level]: Wanted): number =>
  levelOnePiecesIn(level) * sourceOf(goods).tapsPerPiece;

export function starRewardFor(wanted: readonly Wanted[]): number {
  const taps = wanted.reduce((sum, one) => sum + worthInTaps(one), 0);
  return Math.round(taps * starsPerTap) + tip;
}

/**
 * Returns the level at which an item of this chain is worth closest to `taps` taps, but at least
 * level 2.
 */
export function levelWorthTaps(goods: Chain, taps: number): number {
  const level = Math.round(Math.log2(taps / sourceOf(goods).tapsPerPiece)) + 1;
  return Math.min(Math.max(level, 2), goods.items.length);
}
