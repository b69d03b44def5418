import { MainboardModel } from '../config/models';
import { EventManager } from '../core/event-manager';
import { EventName } from '../core/event-name';
import { pbMsg } from '../protocol/messages';
import type { AreaModel, CountToday } from './record-model';

/** State of a collection page whose reward was taken. */
const COMPLETE = 2;

/** What the player has found and done. */
export class UserStatisticDataModel implements AreaModel<pbMsg.UserStatisticData> {
  /** Ids of all items that the player has ever got. */
  mergeItemIdSet = new Set<string>();
  /** The pages of each collection, by the collection's type. */
  readonly atlasDataMap = new Map<number, pbMsg.AtlasAreaData[]>();
  dayCompleteMainTaskCount = 0;

  /** Whether the player has never had this item, be it from a merge or from elsewhere. */
  isNewMergeItemId(itemId: string): boolean {
    return !this.mergeItemIdSet.has(itemId);
  }

  /** Records that the player has got this item, and announces it if it is a new one. */
  addNewMergeItemId(itemId: string): void {
    if (!itemId || !this.isNewMergeItemId(itemId)) return;
    this.mergeItemIdSet.add(itemId);
    EventManager.dispatch(EventName.NEW_MERGE_ITEM, itemId);
  }

  /**
   * Returns a page of a collection, and creates it if it doesn't exist yet. Empty pages aren't
   * saved.
   */
  getAtlasAreaData(type: number, areaId: string): pbMsg.AtlasAreaData {
    const pages = this.atlasDataMap.get(type) ?? [];
    this.atlasDataMap.set(type, pages);
    let page = pages.find((one) => one.areaId === areaId);
    if (!page) {
      page = pbMsg.AtlasAreaData.create({ areaId });
      pages.push(page);
    }
    return page;
  }

  increaseMainTaskCompleteCount(): CountToday {
    return ++this.dayCompleteMainTaskCount;
  }

  serialization(): pbMsg.UserStatisticData {
    const atlasDatas = [...this.atlasDataMap].flatMap(([type, pages]) => {
      const areaDatas = pages.filter(({ state, ids }) => state === COMPLETE || ids.length > 0);
      return areaDatas.length > 0 ? [pbMsg.AtlasData.create({ type, areaDatas })] : [];
    });
    return pbMsg.UserStatisticData.create({
      mergeItemIds: [...this.mergeItemIdSet],
      atlasDatas,
      dayCompleteMainTaskCount: this.dayCompleteMainTaskCount,
    });
  }

  deserialization(saved: pbMsg.UserStatisticData | null | undefined): this {
    const found = saved?.mergeItemIds.length ? saved.mergeItemIds : itemsOnNewBoard();
    this.mergeItemIdSet = new Set(found);
    for (const { type, areaDatas } of saved?.atlasDatas ?? []) {
      this.atlasDataMap.set(type, areaDatas);
    }
    this.dayCompleteMainTaskCount = saved?.dayCompleteMainTaskCount ?? 0;
    return this;
  }
}

/** Returns the items that are on a new player's board. They don't count as discoveries. */
export const itemsOnNewBoard = (): string[] =>
  MainboardModel.modelsArray
    .filter(({ type }) => type === 0 || type === 2)
    .map(({ item }) => String(item));
