import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import { registered } from '../../engine';
import { BaseViewController, RedDotManager, RedDotType } from '../../ui';
import { AtlasType } from './atlas-define';
import type { AtlasView } from './atlas-view';
import { Collection, type CollectionType, collectionTypes } from './collection';

/**
 * Opens the collection, which shows every item that the player has ever had on a board. Each newly
 * found item pays a diamond.
 */
@registered('AtlasViewController')
export class AtlasViewController extends BaseViewController<AtlasView> {
  readonly collections: ReadonlyMap<AtlasType, Collection> = new Map(
    collectionTypes.map((type: CollectionType) => [type, new Collection(type)]),
  );

  protected override onInit(): void {
    EventManager.instance.addListener(EventName.NEW_MERGE_ITEM, this.updateReddotVisible, this);
  }

  get canShow(): boolean {
    return (this.collections.get(AtlasType.ITEM)?.chains.length ?? 0) > 0;
  }

  hasReward(): boolean {
    return collectionTypes.some((type) => this.getReddotVisible(type));
  }

  getReddotVisible(type: AtlasType): boolean {
    return this.collections.get(type)?.hasAnyUnclaimedReward ?? false;
  }

  updateReddotVisible(): void {
    RedDotManager.sendRedDotRefresh([RedDotType.Atlas]);
  }

  /** Returns the first collection with an unclaimed reward, or that of the main board. */
  getViewInitType(): AtlasType {
    return collectionTypes.find((type) => this.getReddotVisible(type)) ?? AtlasType.ITEM;
  }
}
