import { groupBy } from '../../../../core/collections';
import type { BoardData } from '../../../model/board-data';
import { ItemHelper, type ItemRow, type LineRow } from '../../../model/item-helper';

const byLevel = (a: ItemRow, b: ItemRow): number => a.lv - b.lv;

export interface ChainData {
  readonly title: string;
  readonly items: readonly ItemRow[];
  /** The item for which the chain is shown. */
  readonly target: ItemRow;
  readonly sources: readonly ItemRow[];
}

export function chainDataFor(itemId: string, board?: BoardData): ChainData | null {
  const target = ItemHelper.itemConfigForId(itemId);
  const line = target && ItemHelper.itemLineConfigForId(target.ownchain);
  if (!line) return null;
  const items = getMergeLineItems(line);
  return { title: line.title, items, target, sources: getDisplaySourceItems(line, board) };
}

export const getMergeLineItems = ({ id }: LineRow): ItemRow[] =>
  [...ItemHelper.itemConfigsWithLineId(id)].sort(byLevel);

const MAX_SOURCES = 4;
const MAX_SOURCES_PER_CHAIN = 2;

/**
 * Returns a few items that produce this chain, but not too many from the same chain. Items on the
 * board are preferred, then those of the highest level.
 */
export function getDisplaySourceItems({ source }: LineRow, board?: BoardData): ItemRow[] {
  const rows = source.flatMap((id) => ItemHelper.itemConfigForId(String(id)) ?? []);
  const score = ({ id, lv }: ItemRow): number =>
    lv + (board?.gameBoard.hasItemIdInBoard(id) ? 1000 : 0);
  const ranked = rows.sort((a, b) => score(b) - score(a));
  return [...groupBy(ranked, ({ ownchain }) => ownchain).values()]
    .flatMap((group) => group.slice(0, MAX_SOURCES_PER_CHAIN).sort(byLevel))
    .slice(0, MAX_SOURCES);
}

export const possibleProducts = (row: ItemRow): ItemRow[] =>
  ItemHelper.produceEntries(row)
    .sort((a, b) => b.weight - a.weight)
    .flatMap(({ id }) => ItemHelper.itemConfigForId(id) ?? []);
