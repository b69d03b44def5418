import { WarehouseModel } from '../../../../config/models';
import { EventManager } from '../../../../core/event-manager';
import { TickManager } from '../../../../core/tick-manager';
import type { Point } from '../../../../engine';
import { pay } from '../../../../player/pay';
import { PlayerManager } from '../../../../player/player-manager';
import { UseType } from '../../../../player/resource-type';
import type { WareHouseGrid } from '../../../../player/user-unclaimed-item-model';
import type { BoardData } from '../../../model/board-data';
import type { GameBoardGrid } from '../../../model/game-board-grid';
import { BoxItemState } from '../../../model/item-define';
import { storeItem, takeBackItem } from '../../../model/warehouse-items';
import { boardPorts } from '../../ports';

/** Sent when something came into the warehouse, left it, or when it grew. */
export const WareHouseEvent = 'com.game.event.warehouse.change';

/** What the warehouse costs next, or nothing when it can't grow. */
export interface SlotPrice {
  readonly slot: WareHouseGrid;
  readonly resource: number;
  readonly price: number;
}

/** The rules of the warehouse: one thing in each slot, and slots to be bought one after the other. */
export const wareHouse = {
  /** The upper row of those who hold the card for it; its things stay when the card ends. */
  get vipSlots(): readonly WareHouseGrid[] {
    return PlayerManager.instance.userData.unclaimedData.vipWareHouseDatas;
  },
  get slots(): readonly WareHouseGrid[] {
    return PlayerManager.instance.userData.unclaimedData.wareHouseDatas;
  },

  /** Those that take new things, in the order in which they are filled. */
  get openSlots(): WareHouseGrid[] {
    const open = wareHouse.slots.filter(({ unlocked }) => unlocked);
    return [...(boardPorts.hasRights() ? wareHouse.vipSlots : []), ...open];
  },
  get isFull(): boolean {
    return wareHouse.openSlots.every(({ itemData }) => itemData);
  },
  get hasAnyItem(): boolean {
    return [...wareHouse.vipSlots, ...wareHouse.slots].some(({ itemData }) => itemData);
  },
  /** Boxes that opened while they stood here. */
  get openedBoxes(): number {
    const isOpened = ({ itemData: item }: WareHouseGrid) =>
      item?.unlockState === BoxItemState.Unlocking && item.endCoolDownTs <= TickManager.timestamp;
    return [...wareHouse.vipSlots, ...wareHouse.slots].filter(isOpened).length;
  },

  /** Puts what lies in a cell away; answers whether there was room for it. */
  store(grid: GameBoardGrid): boolean {
    const slot = wareHouse.openSlots.find(({ itemData }) => !itemData);
    return changed(slot !== undefined && storeItem(grid, slot));
  },

  /** Brings things back to the board, as many as fit; all others stay. */
  takeBack(
    board: BoardData,
    slots: Iterable<WareHouseGrid>,
    from: Readonly<Point>,
  ): GameBoardGrid[] {
    const grids = [...slots].flatMap((slot) => takeBackItem(board, slot, from) ?? []);
    changed(grids.length > 0);
    return grids;
  },

  /**
   * Equal things stand together, and no slot is left free between them. Those that are about to leave
   * come last; answers where they are then.
   */
  sort(leaving: ReadonlySet<WareHouseGrid>): Set<WareHouseGrid> {
    const { openSlots } = wareHouse;
    const itemsOf = (slots: readonly WareHouseGrid[]) =>
      slots.flatMap(({ itemData }) => itemData ?? []);
    const staying = itemsOf(openSlots.filter((slot) => !leaving.has(slot)));
    staying.sort((a, b) => Number(a.id) - Number(b.id));
    const items = [...staying, ...itemsOf(openSlots.filter((slot) => leaving.has(slot)))];
    for (const [index, slot] of openSlots.entries()) slot.itemData = items[index] ?? null;
    changed(true);
    const others = [...leaving].filter((slot) => !openSlots.includes(slot));
    return new Set([...others, ...openSlots.slice(staying.length, items.length)]);
  },

  get nextSlot(): SlotPrice | null {
    const slot = wareHouse.slots.find(({ unlocked }) => !unlocked);
    const row = slot && WarehouseModel.getModelById(slot.wareId);
    if (!slot || !row || row.unlockType < 0) return null;
    return { slot, resource: row.unlockType, price: row.unlockprice };
  },

  /** Answers what was bought; the player is told what is missing. */
  buySlot(): SlotPrice | null {
    const next = wareHouse.nextSlot;
    if (!next || !pay(next.resource, next.price, UseType.UnlockWareHouse)) return null;
    next.slot.unlocked = true;
    changed(true);
    return next;
  },
};

function changed(hasChanged: boolean): boolean {
  if (hasChanged) {
    PlayerManager.sync();
    EventManager.dispatch(WareHouseEvent);
  }
  return hasChanged;
}

declare module '../../../../core/event-name' {
  interface EventPayloads {
    [WareHouseEvent]: [];
  }
}
