import { itemFrameName } from '../../../content/tables/item-art';
import { itemKind } from '../../../content/tables/kinds';
import type { ItemRow } from '../../../content/tables/rows';
import { type TableName, type TableSet, valuesOf } from './table-set';

const boards = [
  ['mergeItems', 'mergelines', 'mainboards'],
  ['summerItems', 'summerLines', 'summerBoards'],
  ['chefMergeItems', 'chefMergeLines', 'foodBoards'],
  ['midAtumMergeItems', 'midAtumMergeLines', null],
] as const;

type Board = (typeof boards)[number];

export function checkItems(set: TableSet): void {
  const ids = new Set(boards.flatMap(([items]) => set.tables[items] ?? []).map(({ id }) => id));
  for (const board of boards) {
    const [items] = board;
    for (const row of set.tables[items] ?? []) {
      checkPicture(set, items, row);
      checkYields(set, items, row, ids);
    }
    checkChains(set, board);
    checkLayout(set, board);
  }
}

function checkPicture(set: TableSet, table: Board[0], row: ItemRow): void {
  const icon = row.iconRes ?? '';
  if (!/^[^_]+_[^_]+_[^_]+$/.test(icon)) {
    const advice = 'Name it like "item_flower_3"';
    set.report(table, row, `iconRes "${icon}" is not made of three parts`, advice);
  } else if (set.content.pictures[table]?.has(itemFrameName(icon)) === false) {
    set.report(
      table,
      row,
      `nobody draws "${itemFrameName(icon)}"`,
      'Add it to the atlas of this board',
    );
  }
}

function checkYields(
  set: TableSet,
  table: Board[0],
  row: ItemRow,
  ids: ReadonlySet<string | null | undefined>,
): void {
  const yields = row.createData ?? [];
  for (const entry of yields) {
    const [, item, weight] = /^(\d+)_(\d+)_[0-4]$/.exec(entry) ?? [];
    if (!item || Number(weight) === 0) {
      const advice = 'Write the id, a weight above 0 and a state, like "10051_70_0"';
      set.report(table, row, `it can't give "${entry}"`, advice);
    } else if (!ids.has(item)) {
      set.report(table, row, `it gives "${item}", which is no item`, 'Name one of a chain');
    }
  }
  const kind = row.isCreator ?? 0;
  if (kind === itemKind.producer || kind === itemKind.vanishing || kind === itemKind.box) {
    if (yields.length === 0 || !row.outPut || !row.storeNum) {
      set.report(table, row, 'it produces nothing', 'Give it createData, outPut and storeNum');
    }
  }
  if (kind === itemKind.box && (row.mergeState === 1 || row.mergeState === 2)) {
    set.report(table, row, 'a box that is born filled never opens', 'Set mergeState to 0');
  }
}

/** Levels without gaps, each merging into the next, and a way to get the first. */
function checkChains(set: TableSet, [items, lines]: Board): void {
  const dishes = new Set((set.tables.menuRules ?? []).map(({ menuList }) => menuList));
  const rewards = new Set(
    [...(set.tables.mainTasks ?? []), ...(set.tables.summerTasks ?? [])].flatMap(
      (row) => row.rewardItems ?? [],
    ),
  );
  for (const line of set.tables[lines] ?? []) {
    const members = (set.tables[items] ?? []).filter(({ ownchain }) => ownchain === line.id);
    if (members.length !== line.Maxlv) {
      const reason = `Maxlv is ${line.Maxlv}, but it has ${members.length} items`;
      const advice = members.length > 0 ? 'Make them the same' : 'Add the chain to `goods`';
      set.report(lines, line, reason, advice);
    }
    members.forEach((row, index) => {
      const next = members[index + 1]?.id;
      if (row.lv !== index + 1) {
        set.report(items, row, `level ${index + 1} should stand here`, 'List levels without gaps');
      }
      if (row.mergeTarget !== '0' && row.mergeTarget !== next) {
        const advice = next ? `Let it merge into "${next}", or "0"` : 'Write "0" at the top';
        set.report(items, row, `it merges into "${row.mergeTarget}"`, advice);
      }
    });
    const isGoods = members.every(({ isCreator }) => (isCreator ?? 0) === itemKind.merge);
    const isEarned =
      items === 'midAtumMergeItems' ||
      members.some(({ id }) => dishes.has(id) || rewards.has(id ?? ''));
    if (isGoods && !isEarned && !line.source?.length) {
      set.report(lines, line, 'nothing produces it', 'Add it to what a producer gives');
    }
  }
}

/** Covered items are freed only by an equal one, which must come from somewhere or be merged. */
function checkLayout(set: TableSet, [items, , layout]: Board): void {
  if (!layout) return;
  const own = new Map((set.tables[items] ?? []).map((row) => [row.id, row]));
  const given = listObtainableItems(set, layout).map((id) => own.get(id));
  const canBeFreed = ({ ownchain, lv }: ItemRow) =>
    given.some((row) => row?.ownchain === ownchain && (row?.lv ?? 0) <= (lv ?? 0));
  const taken = new Set<string>();
  for (const row of set.rows(layout)) {
    const [x = -1, y = -1] = (row.grid ?? []) as readonly number[];
    const cell = `${x}, ${y}`;
    // The cups share one table, and the hundreds of an id tell whose row it is.
    const place = layout === 'summerBoards' ? `${String(row.id).slice(0, -2)} ${cell}` : cell;
    if (x < 0 || x > 6 || y < 0 || y > 8) {
      set.report(layout, row, `the board has no cell ${cell}`, 'Use 0 to 6 and 0 to 8');
    }
    if (taken.has(place)) {
      set.report(layout, row, `cell ${cell} is taken`, 'Put one item in a cell');
    }
    taken.add(place);
    const placed = own.get(String(row.item));
    if (!placed) {
      set.report(layout, row, `"${row.item}" is no item of this board`, 'Take one of its chains');
    } else if (row.type && !canBeFreed(placed)) {
      const advice = 'Let a producer or an order give pieces of its chain';
      set.report(layout, row, `nothing can free the covered "${row.item}"`, advice);
    }
  }
}

function listObtainableItems(set: TableSet, layout: TableName): string[] {
  const given = (table: TableName, column: string) =>
    set.rows(table).flatMap((row) => valuesOf(row, column));
  return [
    ...boards.flatMap(([items]) => given(items, 'createData')).map((entry) => entry.split('_')[0]!),
    ...(['mainTasks', 'summerTasks', 'chefTasks'] as const).flatMap((orders) =>
      given(orders, 'rewardItems'),
    ),
    ...given('levels', 'reward'),
    ...set.rows(layout).flatMap((row) => (row.type ? [] : valuesOf(row, 'item'))),
  ];
}
