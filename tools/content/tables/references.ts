/*
 * Records which columns refer to texts, items or rows of other tables, and reports values that
 * name something missing. `checkReferences` goes through the tables in `references`, takes the
 * values of the listed columns and looks them up among the names that `listNames` collects for the
 * target. A column that isn't listed isn't checked here, so a new column with references needs an
 * entry. `tablesWithUniqueIds` supports the lookup of items: the target 'item' covers all boards
 * at once, so an id must not stand for two items.
 */
import { suggestSimilar } from '../faults';
import { itemTables, type Row, type TableName, type TableSet, valuesOf } from './table-set';

/** What a column can refer to: a text, an item of any board, or a row of another table. */
type Target = 'text' | 'item' | TableName;
type Columns = Readonly<Record<string, Target>>;

/**
 * Shared by the item tables of all boards. `ownchain` isn't included, because each board has its
 * own table of chains.
 */
const itemColumns: Columns = {
  name: 'text',
  describe: 'text',
  mergeTarget: 'item',
  bubbleItems: 'item',
  vanishMatrix: 'item',
};
/**
 * `source` names the items that give a chain's items, not another chain.
 */
const chain: Columns = { title: 'text', source: 'item' };
const placed: Columns = { item: 'item' };
/**
 * `unlockId` is left to the single tables, because it refers to rows of the same table, and not
 * every table of orders lists it.
 */
const order: Columns = { taskItems: 'item', rewardItems: 'item', unlockItems: 'item' };
/**
 * The rewards of passes are bundles in `propss`, not single items.
 */
const pass: Columns = { normalGift: 'propss', xiaokelaoGift: 'propss', kelaoGift: 'propss' };
/**
 * `exunlockArea` and `unlockreward` are added for each table, because their targets differ between
 * the two kinds of rooms.
 */
const room: Columns = { areaName: 'text', shareMsg: 'text' };

/** For each table, the columns that refer to something, and to what they refer. */
export const references: Partial<Readonly<Record<TableName, Columns>>> = {
  mergeItems: { ...itemColumns, ownchain: 'mergelines' },
  summerItems: { ...itemColumns, ownchain: 'summerLines' },
  chefMergeItems: { ...itemColumns, ownchain: 'chefMergeLines' },
  midAtumMergeItems: { ...itemColumns, ownchain: 'midAtumMergeLines' },
  mergelines: chain,
  summerLines: chain,
  chefMergeLines: chain,
  midAtumMergeLines: chain,
  mainboards: placed,
  summerBoards: placed,
  foodBoards: placed,
  menuRules: { menuList: 'item', materialOne: 'item', materialTwo: 'item' },
  levels: { reward: 'item' },
  mainTasks: { ...order, unlockId: 'mainTasks', recyleLines: 'mergelines' },
  smartTasks: order,
  snowtasks: { taskItems: 'item' },
  summerTasks: { ...order, unlockId: 'summerTasks' },
  summerSmartTasks: order,
  chefTasks: { ...order, unlockId: 'chefTasks' },
  chefSmartTasks: order,
  mainCardBoxTasks: order,
  limitCardBoxTasks: order,
  chiefCardBoxTasks: order,
  limitChiefCardBoxTasks: order,
  catTasks: order,
  challengeCattasks: order,
  toolItemRules: { dealItem: 'item', targetItems: 'item' },
  shoptasks: { taskItems: 'item', infortask: 'shoptasks', Sources: 'mergelines' },
  mainBpTasks: { taskNeedItem: 'item' },
  // The rewards of a room are kept for the board that belongs to it, so they must be items of that
  // board.
  lockAreas: { ...room, exunlockArea: 'lockAreas', unlockreward: 'mergeItems' },
  challengeLockAreas: {
    ...room,
    exunlockArea: 'challengeLockAreas',
    unlockreward: 'summerItems',
  },
  scenes: { buildName: 'text', belongArea: 'lockAreas', unlockType: 'scenes' },
  challengeScenes: {
    buildName: 'text',
    belongArea: 'challengeLockAreas',
    unlockType: 'challengeScenes',
  },
  chapters: { chapterName: 'text', belongArea: 'lockAreas' },
  challengeChapters: { chapterName: 'text', belongArea: 'challengeLockAreas' },
  guides: { next: 'guides', npcLang: 'text' },
  shops: { unlockitems: 'item' },
  gifts: { giftname: 'text', props: 'propss' },
  hotsells: { dailyprops: 'propss' },
  unlimitedGifts: { orderGift: 'propss' },
  growFunds: { growGift: 'propss' },
  lifelongFunds: { lifelongGift: 'propss' },
  giftBoxss: { chestItem: 'propss' },
  battlePasss: pass,
  jigsawbattlePasss: pass,
  cardBattlePasss: pass,
  butterflyPasss: pass,
  challengeBattlePasss: pass,
  chefBattlepasss: pass,
  catBattlepasss: pass,
  midAtumBattlepasss: pass,
  scratchPasss: pass,
  ballPasss: pass,
  mainLineBattlepasss: pass,
  wspasss: pass,
  candyPasss: pass,
  maincards: { name: 'text', groupId: 'mainCardGroups', boxId: 'cardBoxs' },
  seasoncards: { name: 'text', groupId: 'seasonCardGroups', boxId: 'cardBoxs' },
  mainCardGroups: { name: 'text', rewardProp: 'propss', unlockId: 'lockAreas' },
  seasonCardGroups: { name: 'text', rewardProp: 'propss' },
  cardBoxs: { itemId: 'item' },
  activityRankRewards: { propsId: 'propss' },
  rankRewards: { reward: 'propss' },
  matchStages: { rankGift: 'propss', stageGift: 'propss' },
  candyAdventureCosts: { freeReward: 'propss', bigReward: 'propss' },
  halloweenCnts: { lastHitPropsId: 'propss', JoinPropsId: 'propss' },
  fireflyForestLevels: { winReward: 'propss', winKingReward: 'propss', loseReward: 'propss' },
  stagerewards: { reward: 'propss' },
  scratchs: { propId: 'propss' },
  midAtumBonuss: { bonus: 'propss' },
  dreams: { propID: 'propss' },
  friendInvites: { inviteReward: 'propss' },
  boardThemes: { themeName: 'text' },
};

/**
 * Reports each missing value on its own, so a list with two wrong entries brings two faults.
 */
export function checkReferences(set: TableSet): void {
  // Many columns share a target, so the names of each target are collected once, when a value
  // first needs them, and then kept. This relies on the tables not changing during the check.
  const known = new Map<Target, ReadonlySet<string>>();
  const idsOf = (target: Target): ReadonlySet<string> => {
    const present = known.get(target) ?? new Set(listNames(set, target));
    known.set(target, present);
    return present;
  };
  // `Object.entries` gives the keys as plain strings, so the cast restores the table names.
  for (const [table, columns] of Object.entries(references) as [TableName, Columns][]) {
    for (const row of set.rows(table)) {
      for (const [column, target] of Object.entries(columns)) {
        // Single values and lists are handled alike here: `name` holds one text, while `taskItems`
        // can hold several items.
        for (const value of valuesOf(row, column)) {
          if (idsOf(target).has(value)) continue;
          // The present names are passed along so that the advice can point to a similar one, for
          // example after a typing error.
          const advice = suggestSimilar(
            value,
            idsOf(target),
            `Add it to ${describeTarget(target)}`,
          );
          set.report(table, row, `${column} refers to "${value}", which doesn't exist`, advice);
        }
      }
    }
  }
}

/**
 * Completes the advice "Add it to …": 'item' gives "a chain", because an item may be on any board,
 * and 'propss' gives "the table propss".
 */
const describeTarget = (target: Target): string =>
  target === 'text' ? 'content/texts' : target === 'item' ? 'a chain' : `the table ${target}`;

/**
 * For 'item', the ids of all item tables are joined, so an order may name an item of another board
 * without a fault here. A column that must stay within one board needs that board's table as its
 * target, as `unlockreward` has. Ids are turned into strings, because the values are looked up as
 * strings.
 */
function listNames(set: TableSet, target: Target): string[] {
  if (target === 'text') return Object.keys(set.content.texts);
  const tables = target === 'item' ? itemTables : [target];
  return tables.flatMap((name) => set.rows(name).map((row: Row) => String(row.id)));
}

/** Groups of tables in which no id may occur twice, even in different tables. */
export const tablesWithUniqueIds: readonly (readonly TableName[])[] = [
  itemTables,
  ['mergelines', 'summerLines', 'chefMergeLines', 'midAtumMergeLines'],
];
