import { showItem } from '../../board/model/item-sprites';
import { boardPorts } from '../../board/view/ports';
import { MergeLineViewController } from '../../board/view/screens/chain/merge-line-view-controller';
import { Entry } from '../../core/entry';
import { i18nLabel } from '../../core/i18n-label';
import { tip } from '../../core/tips-manager';
import { fade, Label, Node, type Point, Prefab, Sprite, strayTaps, tween } from '../../engine';
import { ChildView, PLButton } from '../../ui';
import { AtlasState } from './atlas-define';
import type { Collection, ItemAtlasAreaData } from './collection';

const COLUMNS = 5;
const ROW = 111;
const GAP = 10;
/** Height of the title above the items and the margin below them. */
const FRAME = 142;

export function areaHeight({ allItemIds }: ItemAtlasAreaData): number {
  const rows = Math.ceil(allItemIds.length / COLUMNS);
  return rows * ROW + (rows - 1) * GAP + FRAME;
}

/** Shows a chain in the collection: the found items, and a cloth over each of the others. */
export class ItemAtlasAreaView extends ChildView {
  private readonly parts = this.needs({
    title: i18nLabel,
    count: Label,
    complete: Node,
    items: Node,
    atlas_item: Prefab,
  });
  private readonly items: AtlasItem[] = [];

  constructor(private readonly onReward: () => void) {
    super();
  }

  setData(collection: Collection, chain: ItemAtlasAreaData): void {
    const { title, count, complete } = this.parts;
    const { length } = chain.allItemIds;
    const found = chain.allItemIds.filter(
      (id) => collection.stateOf(chain, id) !== AtlasState.INIT,
    );
    this.node.height = areaHeight(chain);
    title.string = chain.title;
    count.string = `${found.length}/${length}`;
    complete.active = found.length === length;
    while (this.items.length < length) this.addItem();
    for (const [index, item] of this.items.entries()) {
      const itemId = chain.allItemIds[index];
      item.node.active = itemId !== undefined;
      if (itemId === undefined) continue;
      item.setData(itemId, collection.stateOf(chain, itemId), (from) => {
        const isPaid = collection.takeReward(chain, itemId, from);
        if (isPaid) this.onReward();
        return isPaid;
      });
    }
  }

  private addItem(): void {
    const item = this.addChildView(new AtlasItem());
    const node = this.parts.atlas_item.instantiate();
    this.parts.items.addChild(node);
    item.bindNode(node);
    this.items.push(item);
  }
}

type Take = (from: Point) => boolean;

/**
 * An item in the collection. A tap claims its reward or opens its chain; for a dish it shows the
 * recipe.
 */
class AtlasItem extends ChildView {
  private readonly parts = this.needs({
    lock: Node,
    found: Node,
    icon: Sprite,
    fresh: Node,
    gem: Node,
    button: PLButton,
  });

  setData(itemId: string, state: AtlasState, take: Take): void {
    const { lock, found, icon, button } = this.parts;
    lock.active = state === AtlasState.INIT;
    found.active = state !== AtlasState.INIT;
    this.fadeReward(state === AtlasState.UNLOCK, 0);
    button.onTouchEnd = () => {
      const isPaid = take(this.parts.gem.worldPosition);
      if (isPaid) this.changeToRewardView();
      if (state === AtlasState.INIT) tip('atlas_unknown');
      // A dish shows its recipe even if the same tap has claimed its reward.
      else if (!boardPorts.openDishDetails(itemId) && !isPaid) {
        Entry.require(MergeLineViewController).showView(itemId);
      }
    };
    if (state !== AtlasState.INIT) showItem(icon, itemId);
  }

  private fadeReward(isVisible: boolean, seconds?: number): void {
    const { fresh, gem } = this.parts;
    for (const part of [fresh, gem]) fade(part, isVisible, seconds);
  }

  /** Shows that the reward was claimed: the gem fades out, and the item bounces. */
  private changeToRewardView(): void {
    strayTaps.noteButtonReplaced();
    this.fadeReward(false);
    tween(this.parts.found)
      .to(0.08, { scaleX: 1.15, scaleY: 0.85 })
      .to(0.1, { scaleX: 0.95, scaleY: 1.08 })
      .to(0.1, { scaleX: 1, scaleY: 1 })
      .start();
  }
}
