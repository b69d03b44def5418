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

/** The columns that the item tables of all boards share. */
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
/** An id that two of them have belongs to the first. */
const families = [cup, chef, midAutumn, main];

const familyOfBoard: Readonly<Partial<Record<BoardType, Family>>> = {
  [BoardType.CUP]: cup,
  [BoardType.CHEF]: chef,
  [BoardType.AUTUMN]: midAutumn,
};

/** An item that a producer may make, and what that holds at first. */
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

/** The one place where the id of an item, a chain or a dish becomes its row. */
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

  /** The items of a chain, in the order of their table. */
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

  /** Whether the item waits in that board's box when no cell is free for it. */
  static isKeptInBoxOf(board: BoardType, itemId: string): boolean {
    return familyOfItem(itemId) === (familyOfBoard[board] ?? main);
  }

  /**
   * Whether the item may lie on that board. The mini board also holds prizes of the main one, and a
   * cup's board the cat's snacks.
   */
  static canLieOn(board: BoardType, itemId: string): boolean {
    if (ItemHelper.isKeptInBoxOf(board, itemId)) return true;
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

  /** Entries that are written wrongly are left out. */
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

  // ---- questions about the chain of an item; an item that no table has is in none ----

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

  /** The player has not made a higher one yet. */
  static isItemHighestLevel(itemId: string): boolean {
    const row = ItemHelper.itemConfigForId(itemId);
    if (!row) return false;
    const known = chainOf(row).filter(({ id }) => player.hasDiscovered(id));
    const top = Math.max(...known.map(({ lv }) => lv));
    return known.length === 0 || known.findLast(({ lv }) => lv === top)?.id === itemId;
  }

  // ---- dishes of the chef board ----

  static isItemOnMenu(itemId: string): boolean {
    return ItemHelper.getModelOnMenuById(itemId) !== undefined;
  }

  static getModelOnMenuById(itemId: string): readonly pbMsg.MenuRule[] | undefined {
    return groupByColumn(MenuRuleModel.modelsArray, 'menuList').get(itemId);
  }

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

/** Tables are replaced as a whole, so the groups of a table hold as long as its list. */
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
