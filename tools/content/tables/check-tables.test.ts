/*
 * Tests the table checks by breaking a small set of tables in one way at a time and looking for
 * the message that this should cause. `faultsOf` lays the changed tables over `sound` and collects
 * the report lines. `newFaults` then drops the lines that the unchanged tables cause as well, so
 * that a case only sees the effect of its own change. The last test runs the same checks on the
 * real tables of the game, where no fault is accepted.
 */
import { expect, test } from 'vitest';
import type { ItemRow, Tables } from '../../../content/tables/rows';
import { Faults } from '../faults';
import { checkTables } from './check-tables';

/** A plant that produces flowers, a pan that the player gets later, and a single room. */
const items = {
  pot: { id: '1', lv: 1, ownchain: '90', iconRes: 'item_pot_1', mergeTarget: '0', isCreator: 1 },
  bud: { id: '2', lv: 1, ownchain: '91', iconRes: 'item_flower_1', mergeTarget: '3' },
  rose: { id: '3', lv: 2, ownchain: '91', iconRes: 'item_flower_2', mergeTarget: '0' },
  pan: { id: '4', lv: 1, ownchain: '92', iconRes: 'item_pan_1', mergeTarget: '0', isCreator: 1 },
  cake: { id: '5', lv: 1, ownchain: '93', iconRes: 'item_cake_1', mergeTarget: '0' },
} satisfies Record<string, ItemRow>;
const store = { outPut: 1, storeNum: 1 };
/**
 * The rows depend on each other. The pot on the board gives buds, and two buds merge into the rose
 * for the first order. That order rewards the pan, which gives the cake for the second order.
 * Swapping the orders therefore asks for the cake before its producer is there, which one of the
 * cases uses. When you add a row, keep this path intact, or a new fault ends up in `always` and is
 * hidden from the cases.
 */
const sound = {
  mergeItems: [
    { ...items.pot, ...store, createData: ['2_1_0'] },
    items.bud,
    items.rose,
    { ...items.pan, ...store, createData: ['5_1_0'] },
    items.cake,
  ] as readonly ItemRow[],
  mergelines: [
    { id: '90', Maxlv: 1 },
    { id: '91', Maxlv: 2, source: ['1'] },
    { id: '92', Maxlv: 1 },
    { id: '93', Maxlv: 1, source: ['4'] },
  ],
  mainboards: [{ id: '1', grid: [3, 4], item: 1 }],
  mainTasks: [
    { id: '1', taskItems: ['3'], rewardItems: ['4'] },
    { id: '2', taskItems: ['5'] },
  ],
  levels: [{ id: '1' }, { id: '2' }],
  lockAreas: [{ id: '11', exunlockArea: '0', unlockprogress: ['2'], unlockreward: ['2'] }],
  scenes: [
    { id: '21', belongArea: 11 },
    { id: '22', belongArea: 11, unlockType: '21' },
  ],
  chapters: [{ id: '1', belongArea: ['11'] }],
  propss: [{ id: '7', itemtype1: 1, item1: '0', itemnum1: 5 }],
} satisfies Tables;

/**
 * Names consist of the chain's folder and the item's `iconRes`, such as "pot/item_pot_1". These
 * three chains have one level each.
 */
const pictures = {
  mergeItems: new Set(['pot', 'pan', 'cake'].map((one) => `${one}/item_${one}_1`)),
};
// The flower chain has two levels, so its pictures are added separately.
for (const level of [1, 2]) pictures.mergeItems.add(`flower/item_flower_${level}`);

/**
 * Tables in `changed` replace those of `sound` as a whole, and tables that `sound` lacks are
 * added. The texts are empty, so a row that gets a `name` refers to a missing text. `always` calls
 * this while the module loads, so `sound` and `pictures` must be defined above it.
 */
function faultsOf(changed: Tables): string[] {
  // A new collector for each call keeps the faults of one case out of the next.
  const faults = new Faults();
  // The file name "garden" shows up in the messages as content/tables/garden.ts, which the first
  // case expects.
  checkTables(faults, { files: { garden: { ...sound, ...changed } }, texts: {}, pictures });
  return faults.lines;
}

/**
 * The faults that these small tables always have, because they lack rows that only the whole game
 * contains.
 */
const always = new Set(faultsOf({}));
/**
 * Lines are compared by their whole text. A case can't detect a fault whose line is already in
 * `always`, even if the change causes it again.
 */
const newFaults = (changed: Tables) => faultsOf(changed).filter((line) => !always.has(line));

const { mergeItems, mergelines, mainTasks, lockAreas, scenes } = sound;
/**
 * Changes one row and keeps the others, because a changed table must be given complete. If no row
 * has the id, the table stays as it is and the case finds no new fault.
 */
const withItem = (id: string, change: ItemRow): Tables => ({
  mergeItems: mergeItems.map((row) => (row.id === id ? { ...row, ...change } : row)),
});

/**
 * `line` needs to be only a part of the report. Where the table and id matter, it includes them.
 */
const cases: readonly (readonly [what: string, changed: Tables, line: string])[] = [
  [
    'two rows with one id',
    { levels: [{ id: '1' }, { id: '2' }, { id: '2' }] },
    'content/tables/garden.ts: levels "2": its id is already used in levels. Use another id.',
  ],
  [
    'one id on two boards',
    { summerItems: [{ ...items.cake }] },
    'its id is already used in mergeItems',
  ],
  ['ids with a gap', { levels: [{ id: '1' }, { id: '3' }] }, 'levels "3": its id should be "2"'],
  [
    'a reference to a missing text',
    withItem('2', { name: 'rose' }),
    'name refers to "rose", which doesn\'t exist',
  ],
  [
    'an item whose picture is missing',
    withItem('5', { iconRes: 'item_pie_1' }),
    'there is no picture "pie/item_pie_1"',
  ],
  ['a picture with a wrong name', withItem('5', { iconRes: 'cake' }), 'is not made of three parts'],
  [
    'an invalid entry in the items that a producer gives',
    withItem('1', { createData: ['2_1'] }),
    'createData has an invalid entry "2_1"',
  ],
  [
    'a box that never opens',
    withItem('1', { isCreator: 6, mergeState: 1 }),
    'full when it appears can never be opened',
  ],
  [
    'a chain in which a level is missing',
    withItem('3', { lv: 3 }),
    'its level is 3, but should be 2',
  ],
  [
    'an item that merges into an item of another chain',
    withItem('2', { mergeTarget: '5' }),
    'mergeTarget is "5"',
  ],
  [
    'a merge after which the items sell for less',
    {
      mergeItems: mergeItems.map((row) => ({ ...row, sellPrice: { 2: 3, 3: 5 }[row.id ?? ''] })),
    },
    'mergeItems "3": two "2" merge into it and lose value: their sale is worth 6, and its sale 5',
  ],
  [
    'a merge of two boxes into one that gives less',
    {
      mergeItems: mergeItems.map((row) => {
        // Only the bud and the rose get an `outPut`; other rows stay unchanged. Each gives four
        // cakes worth 1, so two buds are worth 2 * 4 = 8 when used, but the rose only 4.
        const outPut = { 2: 4, 3: 4 }[row.id ?? ''];
        return outPut ? { ...row, isCreator: 6, outPut, createData: ['5_1_0'] } : row;
      }),
    },
    'mergeItems "3": two "2" merge into it and lose value: their use is worth 8, and its use 4',
  ],
  [
    'a chain whose items nothing gives',
    { mergelines: mergelines.map(({ source: _, ...row }) => row) },
    'mergelines "91": nothing gives items of this chain',
  ],
  [
    'an order for an item whose producer comes later',
    { mainTasks: [...mainTasks].reverse() },
    `mainTasks "2": it asks for "5", which players can't make yet`,
  ],
  [
    "a smart order for an item that players can't make yet",
    { smartTasks: [{ id: '1', taskItems: ['5'], unlockCount: 0 }] },
    `smartTasks "1": it asks for "5", which players can't make yet`,
  ],
  [
    'a smart order that never appears',
    { smartTasks: [{ id: '1', taskItems: ['2'], unlockCount: 9 }] },
    'smartTasks "1": unlockCount is 9, which no player can reach',
  ],
  [
    'a list entry with a comma',
    { gifts: [{ id: '1', TriggeNum: ['1,2'] }] },
    '"1,2" in TriggeNum contains a comma',
  ],
  [
    'paired columns of different lengths',
    { lockAreas: lockAreas.map((row) => ({ ...row, unlockreward: [] })) },
    'unlockprogress has 1 entries, but unlockreward has 0',
  ],
  [
    'a reward bundle whose first slot is empty',
    { propss: [{ id: '7', itemtype2: 1, item2: '0', itemnum2: 5 }] },
    'its rewards have a gap',
  ],
  [
    'two items in one cell',
    { mainboards: [...sound.mainboards, { id: '2', grid: [3, 4], item: 2 }] },
    'cell 3, 4 already has an item',
  ],
  [
    'a covered item that players can never free',
    {
      mainTasks: [],
      mainboards: [...sound.mainboards, { id: '2', grid: [3, 5], item: 4, type: 2 }],
    },
    'nothing can free the covered "4"',
  ],
  ['a room in no chapter', { chapters: [] }, 'it belongs to 0 chapters'],
  [
    'a price without a product of the app stores',
    { gifts: [{ id: '1', moneyType: 5, price: 31 }] },
    'gifts "1": the app stores have no product "666031" for ￥31',
  ],
  [
    'a line of objects with a single object',
    { scenes: scenes.slice(0, 1) },
    'no object is built after it',
  ],
];

test.each(cases)('reports %s', (_, changed, line) => {
  // The lines are joined, so the expected text may be in any of them. Further faults that the same
  // change causes don't fail the test.
  expect(newFaults(changed).join('\n')).toContain(line);
});

// Without a second argument, `checkTables` reads the game's own content. Comparing with an empty
// list makes a failure show the messages themselves.
test('the tables of the game have no faults', () => {
  const faults = new Faults();
  checkTables(faults);
  expect(faults.lines).toEqual([]);
});
