/*
 * Replaces the design tables with a few short chains, and builds boards from them by item id. A
 * test fills the tables first and then describes a board as a record of places and ids, because
 * items are created from whatever the tables hold at that moment. The same record form comes back
 * when a board is read, so a test can compare the board before and after a move. The tables are
 * shared by the whole process and stay until something replaces them.
 */
import { BoardData } from '../../src/board/model/board-data';
import { BoardType } from '../../src/board/model/game-board-define';
import type { GameBoardGrid } from '../../src/board/model/game-board-grid';
import {
  ItemType,
  MachineType,
  PropItemType,
  ToolItemType,
} from '../../src/board/model/item-define';
import { ItemFactory } from '../../src/board/model/item-factory';
import {
  MainboardModel,
  MergeItemModel,
  MidAtumMergeItemModel,
  ToolItemRuleModel,
} from '../../src/config/models';
import type { pbMsg } from '../../src/protocol/messages';
import { useTunables } from './tunables';

/**
 * Partial, as a row names only the columns that matter to the tests.
 */
type Row = Partial<pbMsg.MergeItem>;

/**
 * Creates a chain "wood1", "wood2" … in which each item merges into the next. `all` contains
 * columns for every item. `single` contains columns for single items: first those of level 1, then
 * those of level 2, and so on.
 */
function chain(name: string, length: number, all: Row, ...single: Row[]): Row[] {
  // Later spreads win: a column in `single` beats one in `all`, which beats the defaults above
  // them. In a chain of 9, "wood8" merges into "wood9", and "wood9" gets the target '0', which
  // ends the chain. A chain of length 1 gets '0' at once.
  return Array.from({ length }, (_, index) => ({
    id: `${name}${index + 1}`,
    lv: index + 1,
    ownchain: name,
    iconRes: `item_${name}_${index + 1}`,
    mergeTarget: index + 1 < length ? `${name}${index + 2}` : '0',
    bubbleProb: -1000,
    ...all,
    ...single[index],
  }));
}

/**
 * Shared by "tree2" and "tree3", which differ only in `outPut`. "tree1" gets an empty row before
 * them, so it produces nothing.
 */
const fromTree = { createData: ['wood1_70_0', 'wood2_30_0'], energyUse: 1, cdTime: 100 };

/**
 * The last two rows are written out because their ids don't consist of the chain's name and a
 * level. They therefore lack the defaults that `chain` sets, such as `lv` and `bubbleProb`.
 */
const mergeItems = [
  ...chain('wood', 9, { sellPrice: 2, bubbleItems: 'wood1' }),
  ...chain(
    'tree',
    3,
    { sellPrice: 0, unlockPrice: 5 },
    {},
    { ...fromTree, isCreator: ItemType.TapProduce, outPut: 2, storeNum: 2, mergeState: 1 },
    { ...fromTree, isCreator: ItemType.TapProduce, outPut: 4, storeNum: 2, mergeState: 1 },
  ),
  ...chain('star', 3, { isCreator: ItemType.Resource, useRestype: 0, useResnum: 3, sellPrice: -1 }),
  ...chain('box', 2, {
    ...{ isCreator: ItemType.BoxProduce, outPut: 3, storeNum: 1, cdTime: 60 },
    createData: ['wood3_1_0'],
  }),
  ...chain('bag', 1, {
    ...{ isCreator: ItemType.DisappearProduce, outPut: 2, storeNum: 1, mergeState: 1 },
    createData: ['star1_1_0'],
  }),
  ...chain('stump', 1, {
    ...{ isCreator: ItemType.LegacyDisappearProduce, outPut: 1, storeNum: 1, mergeState: 1 },
    ...{ createData: ['wood1_1_0'], vanishMatrix: 'wood4' },
  }),
  ...chain('hen', 1, {
    ...{ isCreator: ItemType.AutoProduce, outPut: 1, storeNum: 1, cdTime: 30, mergeState: 1 },
    createData: ['wood1_1_0'],
  }),
  ...chain('wand', 1, { isCreator: ItemType.Prop, useRestype: PropItemType.Universal }),
  ...chain('saw', 1, { isCreator: ItemType.Prop, useRestype: PropItemType.Scissor, useResnum: 2 }),
  ...chain('glass', 1, {
    ...{ isCreator: ItemType.Prop, useRestype: PropItemType.Booster, useResnum: 150 },
  }),
  ...chain('juicer', 1, { isCreator: ItemType.Tool, useRestype: ToolItemType.JUICER }),
  ...chain('oven', 1, { isCreator: ItemType.Machine, useRestype: MachineType.OVEN }),
  ...chain('choice', 1, { isCreator: ItemType.CustomBox }),
  ...chain('cards', 1, {
    ...{ isCreator: ItemType.MainCardBox, outPut: 1, storeNum: 1, mergeState: 1 },
  }),
  ...chain('bottle', 1, { isCreator: ItemType.Collect, useResnum: 2, vanishMatrix: 'bag1' }),
  ...chain('ghost', 1, { isCreator: ItemType.Activity }),
  { id: '10215', ownchain: 'dust', isCreator: ItemType.Resource, mergeTarget: '0' },
  { id: '10225', ownchain: 'gift', isCreator: ItemType.Resource, mergeTarget: '0' },
];

/**
 * Fills the design tables with a small chain of each kind of item. `changes` overrides columns by
 * item id.
 */
export function useSmallTables(changes: Readonly<Record<string, Row>> = {}): void {
  // Each row is copied, so the changes of one test don't leak into the next. A changed column
  // replaces the old value as a whole, lists included. Ids that no row has are ignored.
  MergeItemModel.replaceModels(mergeItems.map((row) => ({ ...row, ...changes[row.id ?? ''] })));
  // These rows belong to a separate table, which `changes` doesn't reach.
  MidAtumMergeItemModel.replaceModels([
    { id: 'moon1', lv: 1, ownchain: 'moon', mergeTarget: 'moon2' },
    { id: 'moon2', lv: 2, ownchain: 'moon', mergeTarget: '0', createData: ['star1_50_0'] },
  ]);
  ToolItemRuleModel.replaceModels([
    { id: '1', toolType: ToolItemType.JUICER, dealItem: 'wood5', targetItems: ['star1', 'star2'] },
  ]);
  // This also puts every other tunable back to its shipped value. A test that needs more changes
  // must call `useTunables` after this function, and pass the bubble chance again if it wants to
  // keep it.
  useTunables({ wantedBubbleChance: 50 });
  MainboardModel.replaceModels([
    { id: '1', grid: [3, 4], item: 'tree2', type: 0 },
    { id: '2', grid: [4, 4], item: 'wood1', type: 2 },
    { id: '3', grid: [5, 4], item: 'wood2', type: 1 },
  ]);
}

/** Creates a main board with these items. The keys are column and row: { '3,4': 'wood1' }. */
export function boardWith(
  items: Readonly<Record<string, string>>,
  type: BoardData['boardType'] = BoardType.MAIN,
): BoardData {
  const board = new BoardData(type);
  // Clears whatever a new board starts with, so that it holds just the given items.
  for (const grid of board.gameBoard.boardGrids) grid.item = null;
  for (const [place, itemId] of Object.entries(items)) {
    const grid = cell(board, place);
    // An id that yields no item stops the test here, rather than leaving a cell silently empty.
    grid.item = ItemFactory.createItem(itemId);
    if (!grid.item) throw new Error(`The tables have no item "${itemId}".`);
  }
  return board;
}

/**
 * Throws for a place outside the board, so callers needn't check the result.
 */
export function cell({ gameBoard }: BoardData, place: string): GameBoardGrid {
  // '3,4' becomes x 3 and y 4. A missing row counts as 0.
  const [x = 0, y = 0] = place.split(',').map(Number);
  const grid = gameBoard.gridAt({ x, y });
  if (!grid) throw new Error(`The board has no cell at ${place}.`);
  return grid;
}

/** Returns the items on a board in the form that `boardWith` takes. */
export const itemsOn = ({ gameBoard }: BoardData): Record<string, string> =>
  Object.fromEntries(
    gameBoard.boardGrids.flatMap(({ item, vector: { x, y } }) =>
      item ? [[`${x},${y}`, item.itemId]] : [],
    ),
  );
