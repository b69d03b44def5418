import { WarehouseModel } from '../../config/models';
import { countAsPlay } from '../../core/acts';
import { EventManager } from '../../core/event-manager';
import { TickManager } from '../../core/tick-manager';
import type { Point } from '../../engine';
import { payOrExplain } from '../../player/pay';
import { PlayerManager } from '../../player/player-manager';
import { UseType } from '../../player/resource-type';
import type { WareHouseGrid } from '../../player/user-unclaimed-item-model';
import type { BaseItem } from './base-item';
import { announceChangeAndDiscoveries } from './board-change';
import type { BoardData } from './board-data';
import type { GameBoardGrid } from './game-board-grid';
import { GridChangeSource } from './item-define';
import { ItemFactory } from './item-factory';
import { boardHooks, membership } from './ports';
import { boxOpeningState, moveToBoard, storeItem } from './warehouse-items';

/** Sent when the items in the warehouse or the number of its slots have changed. */
export const WareHouseEvent = 'com.game.event.warehouse.change';

/** The next slot that the player can buy, and its price. */
export interface SlotPrice {
  readonly slot: WareHouseGrid;
  readonly resource: number;
  readonly price: number;
}

/**
 * Rules of the warehouse. Each slot holds one item, and more slots can be bought one after the
 * other.
 */
export const wareHouse = {
  /**
   * The upper row, which belongs to players who hold a certain card. Its items stay there when the
   * card expires.
   */
  get vipSlots(): readonly WareHouseGrid[] {
    return PlayerManager.instance.userData.unclaimedData.vipWareHouseDatas;
  },
  get slots(): readonly WareHouseGrid[] {
    return PlayerManager.instance.userData.unclaimedData.wareHouseDatas;
  },
  get allSlots(): WareHouseGrid[] {
    return [...wareHouse.slots, ...wareHouse.vipSlots];
  },

  /** The slots that accept new items, in the order in which they are filled. */
  get openSlots(): WareHouseGrid[] {
    const open = wareHouse.slots.filter(({ unlocked }) => unlocked);
    return [...(membership.hasRights() ? wareHouse.vipSlots : []), ...open];
  },
  get isFull(): boolean {
    return wareHouse.openSlots.every(({ itemData }) => itemData);
  },
  get hasAnyItemInWareHouse(): boolean {
    return wareHouse.allSlots.some(({ itemData }) => itemData);
  },
  get hasBoxBeingUnlock(): boolean {
    return wareHouse.allSlots.some((slot) => boxOpeningState(slot) === 'running');
  },
  get openedBoxItemCount(): number {
    return wareHouse.allSlots.filter((slot) => boxOpeningState(slot) === 'finished').length;
  },

  /**
   * Returns the text key of the tip that says why the item can't be stored now, or null if it can.
   */
  storageRefusalTextKey(item: BaseItem): string | null {
    return (
      item.payload.storageRefusalTextKey ??
      boardHooks.refusesStorage.first(item) ??
      (wareHouse.isFull ? 'tishi_ckfull' : null)
    );
  },

  /** Moves the item in a cell to the warehouse. Returns false if it can't be stored. */
  storeFromCell(board: BoardData, grid: GameBoardGrid): boolean {
    const slot = wareHouse.openSlots.find(({ itemData }) => !itemData);
    const { freeItem: item } = grid;
    if (!slot || !item || wareHouse.storageRefusalTextKey(item)) return false;
    storeItem(grid, slot);
    saveAndNotify();
    announceChangeAndDiscoveries(board);
    return true;
  },

  /**
   * Removes a stored item for good, for example for an order. Live events pay the player for what
   * they had put on it (its payload).
   */
  deleteItem(slot: WareHouseGrid, source = GridChangeSource.TAKE): BaseItem | null {
    const item = slot.itemData && ItemFactory.restoreItem(slot.itemData);
    slot.itemData = null;
    // The time of a special butterfly or balloon may have ended while the item was stored.
    item?.advanceTo(TickManager.timestamp);
    if (item) boardHooks.itemLeft.emit(item, null, source);
    saveAndNotify();
    return item;
  },

  /**
   * Moves stored items to the board, as many as fit; the others stay in the warehouse. Returns the
   * cells that were filled.
   */
  returnToBoard(
    board: BoardData,
    slots: Iterable<WareHouseGrid>,
    from: Readonly<Point>,
  ): GameBoardGrid[] {
    const grids = [...slots].flatMap((slot) => moveToBoard(board, slot, from) ?? []);
    if (grids.length > 0) {
      saveAndNotify();
      announceChangeAndDiscoveries(board);
    }
    return grids;
  },

  /**
   * Sorts the items so that equal items are next to each other, without gaps. The items from the
   * `marked` slots go to the end. Returns the slots that contain these items afterwards.
   */
  sortItemsMarkedLast(marked: ReadonlySet<WareHouseGrid>): Set<WareHouseGrid> {
    const { openSlots } = wareHouse;
    const itemsOf = (slots: readonly WareHouseGrid[]) =>
      slots.flatMap(({ itemData }) => itemData ?? []);
    const staying = itemsOf(openSlots.filter((slot) => !marked.has(slot)));
    staying.sort((a, b) => Number(a.id) - Number(b.id));
    const items = [...staying, ...itemsOf(openSlots.filter((slot) => marked.has(slot)))];
    for (const [index, slot] of openSlots.entries()) slot.itemData = items[index] ?? null;
    saveAndNotify();
    const others = [...marked].filter((slot) => !openSlots.includes(slot));
    return new Set([...others, ...openSlots.slice(staying.length, items.length)]);
  },

  /** Applies a change to all stored items, such as the effects of a new day. The caller saves. */
  applyToItems(change: (item: BaseItem) => void): void {
    for (const slot of wareHouse.allSlots) {
      const item = slot.itemData && ItemFactory.restoreItem(slot.itemData);
      if (!item) continue;
      change(item);
      slot.itemData = item.serialization();
    }
  },

  get nextSlotForSale(): SlotPrice | null {
    const slot = wareHouse.slots.find(({ unlocked }) => !unlocked);
    const row = slot && WarehouseModel.getModelById(slot.wareId);
    if (!slot || !row || row.unlockType < 0) return null;
    return { slot, resource: row.unlockType, price: row.unlockprice };
  },

  /**
   * Buys the next slot and returns it. If the player can't pay, shows what is missing and returns
   * null.
   */
  buyNextSlotOrExplain(): SlotPrice | null {
    const next = wareHouse.nextSlotForSale;
    if (!next || !payOrExplain(next.resource, next.price, UseType.UnlockWareHouse)) return null;
    next.slot.unlocked = true;
    saveAndNotify();
    return next;
  },
};

function saveAndNotify(): void {
  countAsPlay();
  PlayerManager.sync();
  EventManager.dispatch(WareHouseEvent);
}

declare module '../../core/event-name' {
  interface EventPayloads {
    [WareHouseEvent]: [];
  }
}
