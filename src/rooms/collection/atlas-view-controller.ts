import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import { registered } from '../../engine';
import { BaseViewController, RedDotManager, RedDotType } from '../../ui';
import { AtlasType } from './atlas-define';
import type { AtlasView } from './atlas-view';
import { Collection, type CollectionType, collectionTypes } from './collection';

/** The collection: everything that was ever made on a board, with a diamond for each new item. */
@registered('AtlasViewController')
export class AtlasViewController extends BaseViewController<AtlasView> {
  readonly collections: ReadonlyMap<AtlasType, Collection> = new Map(
    collectionTypes.map((type: CollectionType) => [type, new Collection(type)]),
  );

  protected override onInit(): void {
    EventManager.instance.addListener(EventName.NEW_MERGE_ITEM, this.updateReddotVisible, this);
  }

  get canShow(): boolean {
    return (this.collections.get(AtlasType.ITEM)?.areas.length ?? 0) > 0;
  }

  hasReward(): boolean {
    return collectionTypes.some((type) => this.getReddotVisible(type));
  }

  getReddotVisible(type: AtlasType): boolean {
    return this.collections.get(type)?.hasReward ?? false;
  }

  updateReddotVisible(): void {
    RedDotManager.sendRedDotRefresh([RedDotType.Atlas]);
  }

  /** The first collection in which something waits. */
  getViewInitType(): AtlasType {
    return collectionTypes.find((type) => this.getReddotVisible(type)) ?? AtlasType.ITEM;
  }
}
