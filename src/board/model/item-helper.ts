import {
  ChefMergeItemModel,
  ChefMergeLineModel,
  MenuRuleModel,
  MergeItemModel,
  MergelineModel,
  MidAtumMergeItemModel,
  MidAtumMergeLineModel,
  SummerItemModel,
  SummerLineModel,
} from '../../config/models';
import { groupBy } from '../../core/collections';
import { Logger } from '../../core/logger';
import { ResourceType } from '../../player/resource-type';
import type { pbMsg } from '../../protocol/messages';
import { BoardType } from './game-board-define';
import { type ItemInitialState, ItemType, type MachineType } from './item-define';
import { player } from './ports';
import type { WeightRandomItem } from './weight-random';

/** The columns that the item tables of all boards have in common. */
export type ItemRow = pbMsg.MidAtumMergeItem & { readonly ballnum?: number };
export type LineRow = pbMsg.ChefMergeLine;

interface Table<Row> {
  getModelById(id: string): Row | undefined;
  readonly modelsArray: readonly Row[];
}

interface Family {
  readonly items: Table<ItemRow>;
  readonly lines: Table<LineRow>;
  readonly iconFolder: string;
}

const cup: Family = {
  items: SummerItemModel,
  lines: SummerLineModel,
  iconFolder: 'remote/-merge/summer/',
};
const chef: Family = {
  items: ChefMergeItemModel,
  lines: ChefMergeLineModel,
  iconFolder: 'remote/-merge/chef/',
};
const midAutumn: Family = {
  items: MidAtumMergeItemModel,
  lines: MidAtumMergeLineModel,
  iconFolder: 'remote/-merge/autumn/',
};
const main: Family = {
  items: MergeItemModel,
  lines: MergelineModel,
  iconFolder: 'remote/-merge/init/',
};
/** An id that occurs in several tables belongs to the first of these families. */
const families = [cup, chef, midAutumn, main];

const familyOfBoard: Readonly<Partial<Record<BoardType, Family>>> = {
  [BoardType.CUP]: cup,
  [BoardType.CHEF]: chef,
  [BoardType.AUTUMN]: midAutumn,
};

/**
 * An item that a producer can make, with its weight in the draw and the state in which it begins.
 */
export interface ProduceEntry extends WeightRandomItem {
  readonly state: ItemInitialState;
}

const PRODUCE_TYPES: ReadonlySet<ItemType> = new Set([
  ItemType.TapProduce,
  ItemType.AutoProduce,
  ItemType.DisappearProduce,
  ItemType.BoxProduce,
  ItemType.LegacyDisappearProduce,
]);

/**
 * Finds the table rows of items, chains and dishes by their ids. No other code has to know the
 * tables.
 */
export class ItemHelper {
  // ---- rows ----

  static itemConfigForId(itemId: string): ItemRow | undefined {
    for (const { items } of families) {
      const row = items.getModelById(itemId);
      if (row) return row;
    }
    return undefined;
  }

  static itemLineConfigForId(lineId: string): LineRow | undefined {
    for (const { lines } of families) {
      const row = lines.getModelById(lineId);
      if (row) return row;
    }
    return undefined;
  }

  /** Returns the items of a chain, in the order of their table. */
  static itemConfigsWithLineId(lineId: string): readonly ItemRow[] {
    const family = families.find(({ lines }) => lines.getModelById(lineId)) ?? main;
    return groupByColumn(family.items.modelsArray, 'ownchain').get(lineId) ?? [];
  }

  static isMainBoardItem(itemId: string): boolean {
    return main.items.getModelById(itemId) !== undefined;
  }
  static isCupBoardItem(itemId: string): boolean {
    return cup.items.getModelById(itemId) !== undefined;
  }
  static isMidAutumnItem(itemId: string): boolean {
    return midAutumn.items.getModelById(itemId) !== undefined;
  }

  /**
   * Whether the item belongs to this board. If it finds no free cell, it waits in the box of this
   * board's unclaimed items.
   */
  static isItemOfBoard(board: BoardType, itemId: string): boolean {
    return familyOfItem(itemId) === (familyOfBoard[board] ?? main);
  }

  /**
   * Whether the item may be put on this board. The mini board also takes items of the main board,
   * as prizes, and the board of a cup takes the cat's snacks.
   */
  static canLieOn(board: BoardType, itemId: string): boolean {
    if (ItemHelper.isItemOfBoard(board, itemId)) return true;
    if (board === BoardType.AUTUMN) return familyOfItem(itemId) === main;
    const row = main.items.getModelById(itemId);
    const isSnack =
      row?.isCreator === ItemType.Resource && row.useRestype === ResourceType.PetPassValue;
    return board === BoardType.CUP && isSnack;
  }

  static isItemFromLine(itemId: string, lineId: string): boolean {
    return !!lineId && ItemHelper.itemConfigForId(itemId)?.ownchain === lineId;
  }

  static isProduceItemType(type: ItemType): boolean {
    return PRODUCE_TYPES.has(type);
  }

  /** Returns what a producer can make. Skips invalid entries of the table. */
  static produceEntries(row: ItemRow): ProduceEntry[] {
    return row.createData.flatMap((entry) => ItemHelper.parseProduceConfigString(entry) ?? []);
  }

  static parseProduceConfigString(entry: string): ProduceEntry | null {
    const fields = entry.split('_');
    if (fields.length === 3) {
      return { id: fields[0] ?? '', weight: Number(fields[1]), state: Number(fields[2]) };
    }
    Logger.error(`born config error: ${entry}`);
    return null;
  }

  // ---- questions about the chain of an item; false if no table has the item ----

  /** Whether all items of the chain are of one kind, for example producers. */
  static isItemLineAllSameType(itemId: string): boolean {
    const row = ItemHelper.itemConfigForId(itemId);
    return !!row && chainOf(row).every(({ isCreator }) => isCreator === row.isCreator);
  }

  static isItemProduceLine(itemId: string): boolean {
    const row = ItemHelper.itemConfigForId(itemId);
    return !!row && chainOf(row).some(({ isCreator }) => ItemHelper.isProduceItemType(isCreator));
  }

  static isItemOrSameLineHigherItemUnlocked(itemId: string): boolean {
    const row = ItemHelper.itemConfigForId(itemId);
    return !!row && chainOf(row).some(({ id, lv }) => lv >= row.lv && player.hasDiscovered(id));
  }

  /**
   * Whether this is the highest item of its chain that the player has discovered. Also true for
   * each item of a chain that is completely unknown.
   */
  static isItemHighestLevel(itemId: string): boolean {
    const row = ItemHelper.itemConfigForId(itemId);
    if (!row) return false;
    const known = chainOf(row).filter(({ id }) => player.hasDiscovered(id));
    const top = Math.max(...known.map(({ lv }) => lv));
    return known.length === 0 || known.findLast(({ lv }) => lv === top)?.id === itemId;
  }

  // ---- dishes of the chef board ----

  /** Whether the item is a dish that the chef can cook. */
  static isItemOnMenu(itemId: string): boolean {
    return ItemHelper.getModelOnMenuById(itemId) !== undefined;
  }

  /** Returns all recipes of a dish. */
  static getModelOnMenuById(dishId: string): readonly pbMsg.MenuRule[] | undefined {
    return groupByColumn(MenuRuleModel.modelsArray, 'menuList').get(dishId);
  }

  /** Returns the recipe for two ingredients, which may be given in either order. */
  static menuConfig(one: string, two: string, machine: MachineType): pbMsg.MenuRule | undefined {
    return MenuRuleModel.modelsArray.find(
      ({ materialOne, materialTwo, cookTool }) =>
        cookTool === machine &&
        ((materialOne === one && materialTwo === two) ||
          (materialOne === two && materialTwo === one)),
    );
  }

  // ---- icons ----

  static itemIconNameFor(itemId: string): string {
    const icon = ItemHelper.itemConfigForId(itemId)?.iconRes;
    if (icon === undefined) return '';
    return `${ItemIconHelper.itemInsideSpriteAtlasNameFrom(icon)}/${icon}`;
  }

  static itemIconAtlasFor(itemId: string): string {
    return `${familyOfItem(itemId).iconFolder}icon_merge_items`;
  }
}

export class ItemIconHelper {
  /** Returns the folder of an item's icon within the atlas: 'ice' for 'item_ice_7'. */
  static itemInsideSpriteAtlasNameFrom(iconName: string): string {
    const parts = iconName.split('_');
    if (parts.length === 3) return parts[1] ?? '';
    Logger.error(`invalid sprite name: ${iconName}`);
    return '';
  }
}

const familyOfItem = (itemId: string): Family =>
  families.find(({ items }) => items.getModelById(itemId)) ?? main;

const chainOf = (row: ItemRow): readonly ItemRow[] =>
  ItemHelper.itemConfigsWithLineId(row.ownchain);

/**
 * The rows of each table in groups. The keys are the tables' arrays of rows: a changed table has a
 * new array, so its outdated groups are never found.
 */
const groups = new WeakMap<readonly object[], ReadonlyMap<unknown, readonly object[]>>();

function groupByColumn<Row extends object>(
  rows: readonly Row[],
  column: keyof Row,
): ReadonlyMap<unknown, readonly Row[]> {
  let found = groups.get(rows) as ReadonlyMap<unknown, readonly Row[]> | undefined;
  if (!found) {
    found = groupBy(rows, (row) => row[column]);
    groups.set(rows, found);
  }
  return found;
}
