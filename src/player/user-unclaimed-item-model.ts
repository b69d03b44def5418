import {
  ChefMergeItemModel,
  MergeItemModel,
  MidAtumMergeItemModel,
  SummerItemModel,
  WarehouseModel,
} from '../config/models';
import { Logger } from '../core/logger';
import { pbMsg } from '../protocol/messages';
import { rewardReceivers } from './ports';
import type { AreaModel } from './record-model';
import type { GetType } from './resource-type';
import { UnclaimedData } from './unclaimed-data';
import type { UserOperationDataModel } from './user-operation-data-model';

export interface WareHouseGrid {
  /** Id of the slot's row in the warehouse table. */
  readonly wareId: string;
  readonly isVip: boolean;
  unlocked: boolean;
  itemData: pbMsg.BoardItem | null;
}

/** How the table marks slots that belong to the VIP card. */
const VIP = 3;

/** Items that are on no board: those that wait for a free cell, and those in the warehouse. */
export class UserUnclaimedItemModel implements AreaModel<pbMsg.UserPropertyData> {
  /** Items that wait for a cell of the main board. */
  readonly unclaimedItemData = new UnclaimedData();
  wareHouseDatas: WareHouseGrid[] = [];
  vipWareHouseDatas: WareHouseGrid[] = [];
  /**
   * Slots that the current table doesn't contain. They stay unlocked in case a later table contains
   * them again.
   */
  private slotsMissingInTable: pbMsg.UserWareHouseGrid[] = [];

  constructor(private readonly owner: { readonly operationData: UserOperationDataModel }) {}

  /** Adds the item to the box of the board that it belongs to. Items wait there for a free cell. */
  addItem(itemId: string, source: GetType): void {
    if (MergeItemModel.getModelById(itemId)) {
      this.addToMainBox(itemId, source);
    } else if (SummerItemModel.getModelById(itemId)) {
      rewardReceivers.addCupItem(itemId);
    } else if (ChefMergeItemModel.getModelById(itemId)) {
      rewardReceivers.addChefItem(itemId);
    } else if (MidAtumMergeItemModel.getModelById(itemId)) {
      rewardReceivers.addMiniBoardItem(itemId, source);
    } else {
      // The server may have newer tables than a page that has been open for long.
      Logger.warn(`No table contains the item ${itemId}. It stays hidden until one does.`);
      this.addToMainBox(itemId, source);
    }
  }

  private addToMainBox(itemId: string, source: GetType): void {
    this.unclaimedItemData.addItem(itemId);
    this.owner.operationData.appendUnclaimChange(itemId, source, 1);
  }

  /**
   * Creates the slots of the warehouse table with their saved items. Items whose slot the table
   * lacks join the waiting items.
   */
  initWareHouseDatas(saved: readonly pbMsg.UserWareHouseGrid[]): void {
    const slots = WarehouseModel.modelsArray.map(
      ({ id, beginLock, unlockType }): WareHouseGrid => ({
        wareId: id,
        isVip: unlockType === VIP,
        unlocked: beginLock === 1,
        itemData: null,
      }),
    );
    this.wareHouseDatas = slots.filter(({ isVip }) => !isVip);
    this.vipWareHouseDatas = slots.filter(({ isVip }) => isVip);
    this.slotsMissingInTable = [];
    for (const { id, item } of saved) {
      const slot = slots.find(({ wareId }) => wareId === id);
      if (slot) {
        slot.unlocked = true;
        slot.itemData = item?.id ? item : null;
      } else {
        // The player has paid for this slot, so it is kept. Its item moves to the waiting items,
        // where the player can see it.
        this.slotsMissingInTable.push(pbMsg.UserWareHouseGrid.create({ id }));
        if (item?.id) this.unclaimedItemData.addItem(item.id);
      }
    }
  }

  serialization(): pbMsg.UserPropertyData {
    const kept = [
      ...this.vipWareHouseDatas.filter(({ itemData }) => itemData),
      ...this.wareHouseDatas.filter(({ unlocked }) => unlocked),
    ].map(({ wareId: id, itemData: item }) => pbMsg.UserWareHouseGrid.create({ id, item }));
    return pbMsg.UserPropertyData.create({
      unclaimedDatas: this.unclaimedItemData.datas,
      warehouseGrids: [...kept, ...this.slotsMissingInTable],
    });
  }

  deserialization(saved: pbMsg.UserPropertyData | null | undefined): this {
    this.unclaimedItemData.initUnclaimedData(saved?.unclaimedItems, saved?.unclaimedDatas);
    this.initWareHouseDatas(saved?.warehouseGrids ?? []);
    return this;
  }
}
