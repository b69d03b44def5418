/*
 * Draws the collection book. The player's statistics are filled before the window opens, so that
 * it shows found items and taken rewards from the start.
 */
import { MergeItemModel } from '../../../src/config/models';
import { Entry } from '../../../src/core/entry';
import { PlayerManager } from '../../../src/player/player-manager';
import { AtlasType } from '../../../src/rooms/book/atlas-define';
import { AtlasViewController } from '../../../src/rooms/book/atlas-view-controller';
import { opened, openGame, settle } from '../open-game';
import type { Scene } from '../scene';

/** The collection book of a player who has found half of the things, and took some diamonds. */
export const scene: Scene = async (stand) => {
  await openGame(stand);
  const { statisticData } = PlayerManager.instance.userData;
  for (const { id, lv } of MergeItemModel.modelsArray) {
    // Items of level 6 and above stay undiscovered.
    if (lv < 6) statisticData.addNewMergeItemId(id);
  }
  const book = Entry.require(AtlasViewController);
  for (const { areaId, allItemIds } of book.books.get(AtlasType.ITEM)?.areas ?? []) {
    // Records the first four items of each area as taken; an area with fewer gets all of its
    // items.
    statisticData.getAtlasAreaData(AtlasType.ITEM, areaId).ids = allItemIds.slice(0, 4);
  }
  await opened(stand, book, undefined);
  await settle(stand);
};
