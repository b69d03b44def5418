import { Node } from '../../engine';
import { BaseView } from '../../ui';
import type { EventRanking } from './event-ranking';
import type { RankName } from './rank-settings';

/**
 * A window that the rankings of all events share. Its prefab contains the skins of all events, and
 * the window keeps only its own.
 */
export abstract class SkinnedView<Param = void> extends BaseView<Param> {
  declare viewController: BaseView['viewController'] & {
    readonly rankName: RankName;
    readonly ranking: EventRanking;
  };
  private readonly skinParts = this.needs({ skins: Node });

  override viewPrefabDirectory(): string {
    return 'remote/-rank/event';
  }

  protected get ranking(): EventRanking {
    return this.viewController.ranking;
  }

  protected get skin(): Node {
    return this.skinParts.skins.child(this.viewController.rankName);
  }

  protected override onInit(): void {
    const { skin } = this;
    for (const other of [...this.skinParts.skins.children]) if (other !== skin) other.destroy();
    skin.active = true;
  }
}
