/*
 * Checks the item tables of the boards against each other and against the pictures. Faults are
 * passed to `set.report` with advice instead of being thrown, so one run can list many of them.
 * The ids of all boards are collected first, because producers may name items of another board.
 * Each board then has its rows, its chains and its starting layout checked, and tables that are
 * absent from the set count as empty.
 */
import { itemFrameName } from '../../../content/tables/item-art';
import { itemKind } from '../../../content/tables/kinds';
import type { ItemRow } from '../../../content/tables/rows';
import { type TableName, type TableSet, valuesOf } from './table-set';

/**
 * Each entry names the table of items, the table of their chains and the table of the starting
 * layout, in this order. null means that there is no layout to check.
 */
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
  // A missing icon becomes an empty text, which fails here too.
  if (!/^[^_]+_[^_]+_[^_]+$/.test(icon)) {
    const advice = 'Name it like "item_flower_3"';
    // Compares with false on purpose: if no pictures are known for this table, the result is
    // undefined and nothing is reported.
    set.report(table, row, `iconRes "${icon}" is not made of three parts`, advice);
  } else if (set.content.pictures[table]?.has(itemFrameName(icon)) === false) {
    set.report(
      table,
      row,
      `there is no picture "${itemFrameName(icon)}"`,
      "Add it to the atlas of this board's items",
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
    // "10051_70_0" gives the item "10051" and the weight "70". An entry of another form leaves
    // `item` undefined and is reported below.
    const [, item, weight] = /^(\d+)_(\d+)_[0-4]$/.exec(entry) ?? [];
    if (!item || Number(weight) === 0) {
      const advice =
        'Write an item id, a weight above 0 and a state from 0 to 4, like "10051_70_0"';
      set.report(table, row, `createData has an invalid entry "${entry}"`, advice);
    } else if (!ids.has(item)) {
      set.report(
        table,
        row,
        `createData names "${item}", but there is no such item`,
        'Use the id of an item',
      );
    }
  }
  const kind = row.isCreator ?? 0;
  // These kinds need all three columns. For other kinds, empty ones are accepted, but entries in
  // createData are still checked above.
  if (kind === itemKind.producer || kind === itemKind.vanishing || kind === itemKind.box) {
    if (yields.length === 0 || !row.outPut || !row.storeNum) {
      set.report(table, row, 'it produces nothing', 'Fill in createData, outPut and storeNum');
    }
  }
  if (kind === itemKind.box && (row.mergeState === 1 || row.mergeState === 2)) {
    set.report(
      table,
      row,
      'a box that is full when it appears can never be opened',
      'Set mergeState to 0',
    );
  }
}

/**
 * Checks each chain: its levels have no gaps, each item merges into the next one, and players can
 * get its items.
 */
function checkChains(set: TableSet, [items, lines]: Board): void {
  const dishes = new Set((set.tables.menuRules ?? []).map(({ menuList }) => menuList));
  const rewards = new Set(
    [...(set.tables.mainTasks ?? []), ...(set.tables.summerTasks ?? [])].flatMap(
      (row) => row.rewardItems ?? [],
    ),
  );
  for (const line of set.tables[lines] ?? []) {
    // Keeps the order of the table, on which the checks of level and merge target below depend.
    const members = (set.tables[items] ?? []).filter(({ ownchain }) => ownchain === line.id);
    if (members.length !== line.Maxlv) {
      const reason = `Maxlv is ${line.Maxlv}, but the chain has ${members.length} items`;
      const advice = members.length > 0 ? 'Make both numbers equal' : 'Add rows for its items';
      set.report(lines, line, reason, advice);
    }
    members.forEach((row, index) => {
      // In a chain of three, the second row must have level 2 and may merge only into the third.
      // After the last row `next` is undefined, so only "0" is accepted there.
      const next = members[index + 1]?.id;
      if (row.lv !== index + 1) {
        set.report(
          items,
          row,
          `its level is ${row.lv}, but should be ${index + 1}`,
          'List the levels of a chain in order and without gaps',
        );
      }
      if (row.mergeTarget !== '0' && row.mergeTarget !== next) {
        const advice = next
          ? `Use "${next}", the next item of its chain, or "0" if it can't be merged`
          : 'Use "0", because it is the last item of its chain';
        set.report(items, row, `mergeTarget is "${row.mergeTarget}"`, advice);
      }
    });
    // A chain without items passes `every` and fails `some`. It is therefore reported here as
    // well, unless its `source` is filled or it belongs to midAtumMergeItems.
    const isGoods = members.every(({ isCreator }) => (isCreator ?? 0) === itemKind.merge);
    // One dish or reward among the items is enough for the whole chain.
    const isEarned =
      items === 'midAtumMergeItems' ||
      members.some(({ id }) => dishes.has(id) || rewards.has(id ?? ''));
    if (isGoods && !isEarned && !line.source?.length) {
      set.report(
        lines,
        line,
        'nothing gives items of this chain',
        'Add one to the createData of a producer',
      );
    }
  }
}

/**
 * Checks the items with which a board starts. Players free a covered item by merging it with an
 * equal item, so they must be able to get or make such an item.
 */
function checkLayout(set: TableSet, [items, , layout]: Board): void {
  if (!layout) return;
  const own = new Map((set.tables[items] ?? []).map((row) => [row.id, row]));
  // Items of other boards become undefined here, and the test below skips them.
  const given = listObtainableItems(set, layout).map((id) => own.get(id));
  // Lower items can be merged upwards, but higher ones can't be taken apart. A covered item of
  // level 4 passes if level 2 of its chain can be had, but not if only level 5 can.
  const canBeFreed = ({ ownchain, lv }: ItemRow) =>
    given.some((row) => row?.ownchain === ownchain && (row?.lv ?? 0) <= (lv ?? 0));
  const taken = new Set<string>();
  for (const row of set.rows(layout)) {
    // A missing grid becomes -1, -1 and so fails the check of the range.
    const [x = -1, y = -1] = (row.grid ?? []) as readonly number[];
    const cell = `${x}, ${y}`;
    // All cups share one table. The id without its last two digits says to which cup a row belongs.
    const place = layout === 'summerBoards' ? `${String(row.id).slice(0, -2)} ${cell}` : cell;
    // The board has 7 columns and 9 rows. A row that fails still goes through the checks below, so
    // it can be reported more than once.
    if (x < 0 || x > 6 || y < 0 || y > 8) {
      set.report(layout, row, `the board has no cell ${cell}`, 'Use 0 to 6 for x and 0 to 8 for y');
    }
    if (taken.has(place)) {
      set.report(layout, row, `cell ${cell} already has an item`, 'Use another cell');
    }
    taken.add(place);
    // Only this board's own items count, unlike in createData. A row with a `type` holds a covered
    // item, which must also be possible to free.
    const placed = own.get(String(row.item));
    if (!placed) {
      set.report(
        layout,
        row,
        `"${row.item}" is no item of this board`,
        "Use an item of the board's chains",
      );
    } else if (row.type && !canBeFreed(placed)) {
      const advice = 'Let a producer or an order give this item, or lower ones of its chain';
      set.report(layout, row, `nothing can free the covered "${row.item}"`, advice);
    }
  }
}

/**
 * Collects ids from what producers create, what orders and levels give, and what lies uncovered on
 * this board at the start. Covered items are left out, because otherwise each would count as the
 * means to free itself. Ids may occur repeatedly.
 */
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
