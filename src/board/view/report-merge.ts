import { Entry } from '../../core/entry';
import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import { AnalyticsSDKManager } from '../../platform/analytics/analytics-sdk-manager';
import { AnalyticsSpot } from '../../platform/analytics/analytics-spot';
import type { BaseItem } from '../model/base-item';
import type { BoardData } from '../model/board-data';
import { BoardType } from '../model/game-board-define';
import { ItemHelper } from '../model/item-helper';

/** What daily tasks count: things of one kind that were made, and merges. */
const MADE = 5;
const MERGED = 6;

/** Tells those who count merges. */
export function reportMerge({ boardType }: BoardData, { itemId, itemConfig }: BaseItem): void {
  const { lv, isCreator } = itemConfig;
  if (lv >= (ItemHelper.isProduceItemType(isCreator) ? 5 : 8)) {
    AnalyticsSDKManager.instance
      .trackEvent(AnalyticsSpot.Items)
      .parameter('own_highitems', itemId)
      .flush();
  }
  if (boardType !== BoardType.MAIN && boardType !== BoardType.CUP) return;
  const events = Entry.getManager(EventManager);
  events?.dispatchEvent(EventName.MAIN_BP_FINISH_TASK, { type: MADE, count: 1, objID: itemId });
  events?.dispatchEvent(EventName.MAIN_BP_FINISH_TASK, { type: MERGED, count: 1 });
}
