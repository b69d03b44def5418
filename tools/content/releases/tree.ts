import { createHash } from 'node:crypto';
import protobuf from 'protobufjs';
import type { Meanings, Release } from '../../../content/releases';
import type { Tables } from '../../../content/tables/rows';
import type { Texts } from '../../../content/texts/join';
import { zh } from '../../../content/texts/zh';
import { listProtoFiles, protoFolder } from '../../proto/build';
import { readProto } from '../../proto/generate';
import { readComponents } from '../components';
import { itemTables, type Row, type TableName, valuesOf } from '../tables/table-set';

/**
 * Columns in which only the chains of the items are compared, because their levels change with the
 * game's balance.
 */
const comparedByChain = new Set(['taskItems', 'items']);

const order = ['taskType', 'taskItems'];

/**
 * Columns that contain the key of a text. The key depends only on the row's id or position. If the
 * row gets another meaning, the key stays the same and only the text changes, so rows are compared
 * by their texts.
 */
const textColumns = new Set(['name', 'buildName', 'chapterName', 'themeName']);

/**
 * For each table, the columns that say what a row's id means. If there are none, the id says it by
 * itself, such as the number of a level. Only tables with ids that can occur in a player's record,
 * a purchase or another client are listed.
 */
const meanings: Partial<Readonly<Record<TableName, readonly string[]>>> = {
  mergeItems: ['name'],
  summerItems: ['name'],
  chefMergeItems: ['name'],
  midAtumMergeItems: ['name'],
  mergelines: ['title'],
  summerLines: ['title'],
  chefMergeLines: ['title'],
  midAtumMergeLines: ['title'],
  levels: [],
  warehouses: [],
  mainTasks: order,
  smartTasks: order,
  snowtasks: order,
  summerTasks: order,
  summerSmartTasks: order,
  challengeFinalTasks: order,
  chefTasks: order,
  chefSmartTasks: order,
  mainCardBoxTasks: order,
  limitCardBoxTasks: order,
  chiefCardBoxTasks: order,
  limitChiefCardBoxTasks: order,
  catTasks: order,
  challengeCattasks: order,
  shoptasks: order,
  mainBpTasks: ['taskType', 'taskDetail'],
  achieveTasks: ['taskName'],
  gamecircleTaskss: ['TaskTitle'],
  lockAreas: ['areaName'],
  scenes: ['buildName'],
  chapters: ['chapterName'],
  puzzles: ['room', 'puzzleID'],
  challengeLockAreas: ['areaName'],
  challengeScenes: ['buildName'],
  challengeChapters: ['chapterName'],
  levelChallengePasss: ['name'],
  shops: ['type', 'items'],
  gifts: ['giftname'],
  hotsells: [],
  banks: ['level'],
  growFunds: ['growLevel'],
  lifelongFunds: ['lifelongLevel'],
  unlimitedGifts: [],
  giftBoxss: [],
  boardThemes: ['themeName'],
  maincards: ['name', 'groupId'],
  seasoncards: ['name', 'groupId'],
  mainCardGroups: ['name'],
  seasonCardGroups: ['name', 'matchId'],
  cardBoxs: ['itemId'],
  jigsaws: [],
  scratchs: [],
  dreams: [],
  matchStages: ['image'],
  candyAdventureCosts: [],
  friendInvites: ['count'],
  rankRegions: ['provinceName'],
  battlePasss: [],
  jigsawbattlePasss: [],
  cardBattlePasss: [],
  butterflyPasss: [],
  challengeBattlePasss: [],
  chefBattlepasss: [],
  mainLineBattlepasss: [],
  catBattlepasss: [],
  midAtumBattlepasss: [],
  scratchPasss: [],
  ballPasss: [],
  wspasss: [],
  candyPasss: [],
};

/** Returns the entry that this release would have in `releases.json` if it were the first one. */
export const describeWholeRelease = (tables: Tables): Release => ({
  rows: describeRows(tables),
  ...describeMessages(),
  components: hashComponents(),
});

export function describeRows(tables: Tables, texts: Texts = zh): Meanings {
  const rowsOf = (table: TableName) => (tables[table] ?? []) as readonly Row[];
  const chainOf = new Map(
    itemTables.flatMap((table) => rowsOf(table).map(({ id, ownchain }) => [String(id), ownchain])),
  );
  const meaningOf = (row: Row, column: string): string => {
    const values = valuesOf(row, column);
    if (textColumns.has(column)) return values.map((key) => texts[key] ?? key).join(',');
    if (!comparedByChain.has(column)) return values.join(',');
    // The value can also be a resource, which belongs to no chain.
    return [...new Set(values.map((item) => chainOf.get(item) ?? item))].sort().join(',');
  };
  return Object.fromEntries(
    (Object.entries(meanings) as [TableName, readonly string[]][]).map(([table, columns]) => [
      table,
      Object.fromEntries(
        rowsOf(table).map((row) => [
          row.id,
          columns.map((column) => meaningOf(row, column)).join(' '),
        ]),
      ),
    ]),
  );
}

function describeMessages(): Pick<Release, 'fields' | 'values'> {
  const { nestedArray } = readProto(protoFolder, listProtoFiles());
  const types = nestedArray.filter((part) => part instanceof protobuf.Type);
  const enums = nestedArray.filter((part) => part instanceof protobuf.Enum);
  return {
    fields: Object.fromEntries(
      types.map(({ name, fieldsArray }) => [
        name,
        Object.fromEntries(
          fieldsArray.map((field) => [
            field.id,
            `${field.name} ${field.repeated ? '*' : ''}${field.type}`,
          ]),
        ),
      ]),
    ),
    values: Object.fromEntries(
      enums.map(({ name, valuesById }) => [name, valuesById as Record<string, string>]),
    ),
  };
}

function hashComponents(): string {
  const { components } = readComponents();
  const lines = [...components].map(([name, properties]) => `${name} ${[...properties].sort()}`);
  return createHash('md5').update(lines.sort().join('\n')).digest('hex');
}
