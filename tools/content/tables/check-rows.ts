import { tablesWithUniqueIds } from './references';
import { type TableName, type TableSet, valuesOf } from './table-set';

const idsFrom = (first: number, count: number): number[] =>
  Array.from({ length: count }, (_, index) => first + index);

/** Ids of rows that the code of the game refers to directly. Without them, the game fails. */
const requiredIds: Partial<Readonly<Record<TableName, readonly number[]>>> = {
  mergeItems: [
    ...[10001, 10004, 10034, 10055, 10241, 10245, 10248, 10249, 10265, 10269, 10280],
    // Items that replace retired ones, and the stars that players get for merging high items.
    ...[10215, 10216, 10217, 10218, 10219, 10220, 10221, 10222, 10223, 10224, 10225, 10229],
  ],
  mergelines: [20042, 20043, 20049, 20050],
  chefMergeItems: [1620076, 1620077],
  midAtumMergeItems: [1740010, 1740011],
  mainTasks: [49999],
  lockAreas: [1060001],
  challengeLockAreas: [1530001],
  cardBoxs: [1350001, 1350002],
  payTags: [1290001],
  shops: [1090113, 1090114],
  propss: [
    ...[230682, 230683, 230684, 230685, 230686, 230687, 230688, 230903],
    // The prizes of rankings. The server stores them under these ids until players claim them.
    ...idsFrom(230001, 12),
    ...idsFrom(230051, 12),
  ],
  hotsells: [170001, 170002, 170003, 170004, 170005, 170012, 170016, 170020],
};

/** Tables from which the game reads the first row, or rows by their position. */
const neverEmpty: readonly TableName[] = ['mainboards', 'growFunds', 'lifelongFunds', 'payTags'];

/** Tables whose ids must count up by one, because the game finds the next row by adding 1. */
const consecutive: readonly TableName[] = ['levels', 'matchStages'];

/**
 * Columns whose lists belong together: each entry of the first has a partner at the same position
 * in the second.
 */
const pairedColumns: readonly (readonly [TableName, string, string])[] = [
  ['lockAreas', 'unlockprogress', 'unlockreward'],
  ['challengeLockAreas', 'unlockprogress', 'unlockreward'],
];

export function checkRows(set: TableSet): void {
  checkIds(set);
  for (const [table, ids] of Object.entries(requiredIds) as [TableName, readonly number[]][]) {
    const present = new Set(set.rows(table).map(({ id }) => id));
    for (const id of ids) {
      if (present.has(String(id))) continue;
      set.report(
        table,
        null,
        `row "${id}" is missing, but the code of the game uses it`,
        'Add the row',
      );
    }
  }
  for (const table of neverEmpty) {
    if (set.rows(table).length === 0) {
      set.report(
        table,
        null,
        'the table is empty, but the game needs at least one row',
        'Add a row',
      );
    }
  }
  for (const table of consecutive) {
    set.rows(table).forEach((row, index, rows) => {
      const expected = Number(rows[0]?.id) + index;
      if (Number(row.id) === expected) return;
      set.report(table, row, `its id should be "${expected}"`, 'Number the rows without gaps');
    });
  }
  for (const [table, first, second] of pairedColumns) {
    for (const row of set.rows(table)) {
      const [one, other] = [valuesOf(row, first).length, valuesOf(row, second).length];
      if (one === other) continue;
      const reason = `${first} has ${one} entries, but ${second} has ${other}`;
      set.report(
        table,
        row,
        reason,
        'Give both the same number, because their entries belong together in pairs',
      );
    }
  }
  checkCommas(set);
  checkRewardBundles(set);
}

function checkIds(set: TableSet): void {
  const grouped = new Set(tablesWithUniqueIds.flat());
  const single = (Object.keys(set.tables) as TableName[]).filter((name) => !grouped.has(name));
  for (const tables of [...tablesWithUniqueIds, ...single.map((name) => [name])]) {
    const places = new Map<unknown, TableName>();
    for (const table of tables) {
      for (const row of set.rows(table)) {
        const other = places.get(row.id);
        if (other) set.report(table, row, `its id is already used in ${other}`, 'Use another id');
        places.set(row.id, table);
      }
    }
  }
}

/** Checks that no entry of a list contains a comma, because the game splits lists at commas. */
function checkCommas(set: TableSet): void {
  for (const table of Object.keys(set.tables) as TableName[]) {
    for (const row of set.rows(table)) {
      for (const [column, value] of Object.entries(row)) {
        if (!Array.isArray(value)) continue;
        const withComma = value.find((entry) => typeof entry === 'string' && /,/.test(entry));
        if (withComma === undefined) continue;
        set.report(
          table,
          row,
          `"${withComma}" in ${column} contains a comma, where the game would split it`,
          'Remove the comma',
        );
      }
    }
  }
}

/**
 * Checks that the slots of reward bundles are filled without a gap, because the game stops reading
 * at the first incomplete slot.
 */
function checkRewardBundles(set: TableSet): void {
  for (const row of set.rows('propss')) {
    const isFull = (slot: number) =>
      Boolean(row[`itemtype${slot}`] && row[`item${slot}`] && row[`itemnum${slot}`]);
    const filled = [1, 2, 3, 4, 5].filter(isFull);
    if (filled.length === 0 || filled.at(-1) !== filled.length) {
      set.report(
        'propss',
        row,
        'its rewards have a gap, or there are none',
        'Fill in itemtype, item and itemnum from number 1 on',
      );
    }
  }
}
