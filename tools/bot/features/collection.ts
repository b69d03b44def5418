import { tunables } from '../../../src/config/tunables';
import { stage } from '../../../src/engine';
import { PlayerManager } from '../../../src/player/player-manager';
import { ResourceType } from '../../../src/player/resource-type';
import { AtlasState, AtlasType } from '../../../src/rooms/collection/atlas-define';
import { Collection, collectionTypes } from '../../../src/rooms/collection/collection';
import { NOWHERE } from '../board-snapshot';
import { defineBotFeature, type Move } from '../feature';
import { resourceName } from '../ledger';
import { declareMoves } from '../move-names';
import { visibleNode, visibleNodes } from '../visible-nodes';

const named = declareMoves('collection', { all: ['take a collection reward'] });

const TAKEN = 'collection rewards taken';
/** Height of the upper part of the screen, where the page's title covers the list. */
const PAGE_TOP_HEIGHT = 380;

export const feature = defineBotFeature(() => {
  const items = new Collection(AtlasType.ITEM);
  const all = collectionTypes.map((type) => new Collection(type));
  return {
    holdings: () => all.map((collection) => [TAKEN, rewardsTaken(collection)]),
    tactics: { leisure: () => takeReward(items) },
    // By touch, the window opens at the first collection that has a reward. So the bot only takes a
    // reward of that collection.
    whims: [() => all.map(takeReward).find(Boolean)],
  };
});

function rewardsTaken({ type }: Collection): number {
  const pages = PlayerManager.instance.userData.statisticData.atlasDataMap.get(type) ?? [];
  return pages.reduce((sum, { ids }) => sum + ids.length, 0);
}

function takeReward(collection: Collection): Move | undefined {
  const area = collection.chains.find((one) => collection.hadReward(one));
  const itemId = area?.allItemIds.find((id) => collection.stateOf(area, id) === AtlasState.UNLOCK);
  if (!area || !itemId) return undefined;
  return {
    name: named('take a collection reward'),
    page: 'home',
    change: [
      [TAKEN, 1],
      [resourceName(ResourceType.Diamond), tunables.foundItemDiamonds],
    ],
    byRules: () => collection.takeReward(area, itemId, NOWHERE),
    async byTouch(touch) {
      await touch.openDrawer();
      await touch.tap('atlas');
      // All items pay the same, so the finger can tap any gem that is visible.
      await touch.tap(() =>
        visibleNodes('atlas_item/gem').find(({ worldPosition }) => isInSight(worldPosition.y)),
      );
      await touch.handleWindowsUntil(() => !visibleNode('atlas_view'));
    },
  };
}

const isInSight = (y: number): boolean => y > 0 && y < stage.size.height - PAGE_TOP_HEIGHT;
