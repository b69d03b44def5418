import { levelOnePiecesIn, tapsPerDiamond, tapsPerPart } from '../../../content/tables/economy';
import { itemKind, resource } from '../../../content/tables/kinds';
import type { ItemRow } from '../../../content/tables/rows';
import { itemTables, type TableSet } from './table-set';

/**
 * How many taps on a producer one unit of a resource is worth. Resources that aren't listed count
 * as 1, and are only compared with amounts of the same resource.
 */
const resourceWorth: Readonly<Record<number, number>> = {
  [resource.star]: 1,
  [resource.power]: 1,
  [resource.diamond]: tapsPerDiamond,
  [resource.coin]: 0.5,
};

const DAY = 86_400;
/** Producers rest longer after each refill of a day. The rest grows up to this number of times. */
const LONGER_RESTS = 3;

/**
 * Checks that players never lose by merging: an item must be worth at least as much as the two
 * items from which it is made.
 */
export function checkMerges(set: TableSet): void {
  const items = new Map(
    itemTables.flatMap((table) => set.tables[table] ?? []).map((row) => [row.id, row]),
  );
  const worth = new Worth(items);
  for (const table of itemTables) {
    for (const row of set.tables[table] ?? []) {
      const made = items.get(row.mergeTarget);
      if (!made) continue;
      for (const [what, measure] of Object.entries(measures)) {
        const [before, after] = [2 * measure(worth, row), measure(worth, made)];
        if (after >= before * 0.999) continue;
        const reason = `two "${row.id}" merge into it and lose value: their ${what} is worth ${round(before)}, and its ${what} ${round(after)}`;
        set.report(table, made, reason, `Make it worth at least twice as much as one "${row.id}"`);
      }
    }
  }
}

type Measure = (worth: Worth, row: ItemRow) => number;

const measures: Readonly<Record<string, Measure>> = {
  sale: (_, { sellPrice }) => Math.max(sellPrice ?? 0, 0),
  use: (worth, row) => worth.worthWhenUsed(row),
  'yield in a day': (_, row) => dailyYield(row),
};

const round = (value: number): string => String(Number(value.toFixed(1)));

/**
 * Returns how many items a producer gives in a day if the player taps it as soon as it has items.
 * Returns 0 for all items that don't produce again and again.
 */
function dailyYield({ isCreator, outPut, storeNum, cdTime, cdupTime }: ItemRow): number {
  const isLasting = isCreator === itemKind.producer || isCreator === itemKind.selfProducer;
  if (!isLasting || !outPut || !cdTime) return 0;
  return outPut * ((storeNum ?? 0) + DAY / (cdTime + LONGER_RESTS * (cdupTime ?? 0)));
}

/** Calculates how many taps on a producer an item is worth. */
class Worth {
  constructor(private readonly items: ReadonlyMap<ItemRow['id'], ItemRow>) {}

  /** Returns the worth of what an item gives when it is used up, or 0 if it can't be used up. */
  worthWhenUsed(row: ItemRow): number {
    switch (row.isCreator) {
      case itemKind.resource:
        return (row.useResnum ?? 0) * (resourceWorth[row.useRestype ?? 0] ?? 1);
      case itemKind.box:
      case itemKind.vanishing:
      case itemKind.leavesAnother:
      case itemKind.choiceBox:
        return (row.outPut || 1) * this.averageWorthOfContents(row);
      default:
        return 0;
    }
  }

  private averageWorthOfContents({ createData }: ItemRow): number {
    const entries = (createData ?? []).map((entry) => entry.split('_'));
    const total = entries.reduce((sum, [, weight]) => sum + Number(weight), 0);
    const sum = entries.reduce(
      (all, [id, weight]) => all + Number(weight) * this.worthOf(id ?? ''),
      0,
    );
    return total > 0 ? sum / total : 0;
  }

  private worthOf(id: string): number {
    const row = this.items.get(id);
    if (!row) return 0;
    return (
      this.worthWhenUsed(row) ||
      levelOnePiecesIn(row.lv ?? 1) * (this.isProducer(row) ? tapsPerPart : 1)
    );
  }

  /**
   * Whether the item belongs to a producer's chain. The chain's lower items count, too, because
   * producers are merged from them.
   */
  private isProducer({ ownchain }: ItemRow): boolean {
    const chain = [...this.items.values()].filter((row) => row.ownchain === ownchain);
    return chain.some(({ isCreator }) => isCreator === itemKind.producer);
  }
}
