/*
 * Opens the collection window for a player with partly filled statistics. The found items and the
 * claimed rewards are written into the player's data first, and the window is opened last, so that
 * it shows them.
 */
import { loadItemSprite } from '../../../src/board/model/item-sprites';
import { MergeItemModel } from '../../../src/config/models';
import { Entry } from '../../../src/core/entry';
import { PlayerManager } from '../../../src/player/player-manager';
import { AtlasType } from '../../../src/rooms/collection/atlas-define';
import { AtlasViewController } from '../../../src/rooms/collection/atlas-view-controller';
import { openGameWithStatusBar, openWindow, waitForWindow } from '../open-game';
import type { Scene } from '../scene';

/**
 * The collection of a player who has found half of the items, and has claimed some of the diamonds
 * for them.
 */
export const scene: Scene = async (context) => {
  await openGameWithStatusBar(context);
  const { statisticData } = PlayerManager.instance.userData;
  // An item counts as found when its level is below 6, so a longer chain keeps its upper items
  // hidden.
  for (const { id, lv } of MergeItemModel.modelsArray) {
    if (lv < 6) statisticData.addNewMergeItemId(id);
  }
  const controller = Entry.require(AtlasViewController);
  // Marks the first four items of each chain as claimed, or all of them in a shorter chain.
  for (const { areaId, allItemIds } of controller.collections.get(AtlasType.ITEM)?.chains ?? []) {
    statisticData.getAtlasAreaData(AtlasType.ITEM, areaId).ids = allItemIds.slice(0, 4);
  }
  await loadItemSprite(MergeItemModel.modelsArray[0]?.id ?? '');
  await openWindow(context, controller);
  await waitForWindow(context);
};
