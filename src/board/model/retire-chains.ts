import { EventManager } from '../../core/event-manager';
import { PlayerManager } from '../../player/player-manager';
import { GetType } from '../../player/resource-type';
import type { WareHouseGrid } from '../../player/user-unclaimed-item-model';
import { announceChangeAndDiscoveries } from './board-change';
import { BoardController } from './board-controller';
import { BoardType } from './game-board-define';
import type { GameBoardGrid } from './game-board-grid';
import { BoardEvent, GridChangeSource, ItemInitialState } from './item-define';
import { ItemFactory } from './item-factory';
import { ItemHelper } from './item-helper';
import { removeItemAndNotify } from './move-items';
import { boardHooks } from './ports';
import { wareHouse } from './ware-house';

/**
 * First ids of the items that replace retired ones: stars, or energy for retired producers. The
 * next ids are worth more.
 */
const LOWEST_STAR_ITEM = 10215;
const LOWEST_ENERGY_ITEM = 10220;
const HIGHEST_OFFSET = 4;

interface Replacement {
  readonly replaceItemId: string;
  readonly newItemId: string;
}

/**
 * Removes these chains from the game for good. Only items in the upper row of the warehouse are
 * kept.
 */
export function retireChainsForGood(lines: readonly string[]): void {
  if (lines.length === 0) return;
  const { taskData } = PlayerManager.instance.userData;
  const before = taskData.recycleMergeLines.filter((line) => !lines.includes(line));
  taskData.recycleMergeLines = [...before, ...lines];
  replaceChainsByResources(lines, wareHouse.slots);
}

/**
 * Replaces all items of these chains by stars or energy: on the main board, in the warehouse's
 * `slots` and among the unclaimed items. Items on the boards of cups are removed, and their
 * replacements wait among the main board's unclaimed items.
 */
export function replaceChainsByResources(
  lines: readonly string[],
  slots: readonly WareHouseGrid[] = wareHouse.allSlots,
): void {
  const rows = lines.flatMap((line) => ItemHelper.itemConfigsWithLineId(line));
  if (rows.length === 0) return;
  const successors = new Map(rows.map(({ id }) => [id, starOrEnergyItemReplacing(id)]));
  const items = new Map<string, Replacement>();
  /** Returns the id of an item's replacement, and records it for `RecycleItemEvent`. */
  const replace = (itemId = ''): string | undefined => {
    const newItemId = successors.get(itemId);
    if (newItemId) items.set(itemId, { replaceItemId: itemId, newItemId });
    return newItemId;
  };

  const board = BoardController.boardDatas.get(BoardType.MAIN);
  const swept: GameBoardGrid[] = [];
  for (const grid of board?.gameBoard.boardGrids ?? []) {
    const { item } = grid;
    const next = createReplacement(replace(item?.itemId));
    if (!item || !next) continue;
    next.state = item.state;
    next.isInit = item.isInit;
    removeItemAndNotify(grid, GridChangeSource.DISAPPEAR, next);
    swept.push(grid);
  }
  const { unclaimedData } = PlayerManager.instance.userData;
  for (const slot of slots) {
    const next = createReplacement(replace(slot.itemData?.id));
    if (!next) continue;
    wareHouse.deleteItem(slot, GridChangeSource.DISAPPEAR);
    slot.itemData = next.serialization();
  }
  const { unclaimedItemData: box } = unclaimedData;
  for (const { itemId } of [...box.datas]) {
    const next = replace(itemId);
    if (next) box.replaceItem(itemId, next);
  }

  const cups = BoardController.allBoards.filter(({ boardType }) => boardType === BoardType.CUP);
  for (const grid of cups.flatMap(({ gameBoard }) => gameBoard.boardGrids)) {
    const next = replace(grid.item?.itemId);
    if (!next) continue;
    removeItemAndNotify(grid, GridChangeSource.DISAPPEAR);
    swept.push(grid);
    unclaimedData.addItem(next, GetType.Board);
  }

  boardHooks.itemsRetired.emit(swept);
  EventManager.dispatch(BoardEvent.RecycleItemEvent, { items: [...items.values()] });
  for (const shown of [board, BoardController.boardDatas.get(BoardType.CUP)]) {
    if (shown) announceChangeAndDiscoveries(shown);
  }
}

/**
 * Returns the id of the stars or energy that replace an item. The higher its level was, the more
 * they are worth.
 */
export function starOrEnergyItemReplacing(itemId: string): string {
  const level = ItemHelper.itemConfigForId(itemId)?.lv ?? 1;
  const first = ItemHelper.isItemProduceLine(itemId) ? LOWEST_ENERGY_ITEM : LOWEST_STAR_ITEM;
  return String(first + Math.min(level, HIGHEST_OFFSET + 1) - 1);
}

const createReplacement = (itemId: string | undefined) =>
  itemId === undefined ? null : ItemFactory.createItem(itemId, ItemInitialState.Normal);

declare module '../../core/event-name' {
  interface EventPayloads {
    [BoardEvent.RecycleItemEvent]: [recycled: { readonly items: readonly Replacement[] }];
  }
}
