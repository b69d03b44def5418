import { tunables } from '../../config/tunables';
import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import { GamePreferenceKey } from '../../core/game-const';
import { AnalyticsSpot } from '../../platform/analytics/analytics-spot';
import { SDKManager } from '../../platform/sdk-manager';
import { PlayerPrefs } from '../../player/player-prefs';
import { TaskDetailType } from '../../player/resource-type';
import type { BaseItem } from './base-item';
import { BoardType } from './game-board-define';
import { ItemType } from './item-define';
import { ItemHelper } from './item-helper';
import type { MergeResult } from './merge-items';

export function reportHighLevelItem({ newItem: { itemId, itemConfig } }: MergeResult): void {
  const { lv, isCreator } = itemConfig;
  // Producers are reported from level 5 on, all other items from level 8 on. Boxes count as other
  // items, because they are used up within a minute.
  const isLasting = ItemHelper.isProduceItemType(isCreator) && isCreator !== ItemType.BoxProduce;
  if (lv >= (isLasting ? 5 : 8)) {
    SDKManager.Analytics.trackEvent(AnalyticsSpot.Items).parameter('own_highitems', itemId).flush();
  }
}

export function countMergeForPass({
  board: { boardType },
  newItem: { itemId },
}: MergeResult): void {
  if (boardType !== BoardType.MAIN && boardType !== BoardType.CUP) return;
  const { MERGEOBJ, MERGECOUNT } = TaskDetailType;
  EventManager.dispatch(EventName.MAIN_BP_FINISH_TASK, { type: MERGEOBJ, count: 1, objID: itemId });
  EventManager.dispatch(EventName.MAIN_BP_FINISH_TASK, { type: MERGECOUNT, count: 1 });
}

export function reportNewSmartBubble({ bubble }: MergeResult): void {
  if (bubble?.smart) track('smart_bubble', bubble.item);
}

/** Adds a new bubble to today's count if a video can open the bubble. */
export function countVideoBubble({ bubble }: MergeResult): void {
  if (!bubble || bubble.item.itemConfig.bubblePrice > tunables.maxItemPriceForVideo) return;
  const { UserAdBubbleCount: key } = GamePreferenceKey;
  PlayerPrefs.setInt(key, PlayerPrefs.getInt(key, 0) + 1);
}

export const reportOpenedSmartBubble = (item: BaseItem): void => track('unlock_smart_bubble', item);

const track = (event: string, { itemId }: BaseItem): void =>
  SDKManager.Analytics.trackEvent(event).parameter('item_id', itemId).flush();
