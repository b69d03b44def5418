/*
 * Shows one chain of items as a grid of cells and lets the player collect the reward of each found
 * item. `setData` reads the states from the book and gives each cell a callback. A tap passes
 * through that callback to `takeReward`, and only if this returns true does the cell drop its
 * reward marks and `onReward` run.
 */
import { loadItemSprite } from '../../board/model/item-sprites';
import { i18nLabel } from '../../core/i18n-label';
import { Label, Node, Prefab, Sprite, tween } from '../../engine';
import { ChildView, PLButton } from '../../ui';
import type { AtlasBook, ItemAtlasAreaData } from './atlas-book';
import { AtlasState } from './atlas-define';

const COLUMNS = 5;
const ROW = 111;
const GAP = 10;
/** Of the head with the name, and below the things. */
const FRAME = 142;

export function areaHeight({ allItemIds }: ItemAtlasAreaData): number {
  const rows = Math.ceil(allItemIds.length / COLUMNS);
  // Gaps lie only between rows: 7 items need 2 rows, so the height is 2 * 111 + 10 + 142 = 374.
  return rows * ROW + (rows - 1) * GAP + FRAME;
}

/** A chain: what was found of it, and cloth over the rest. */
export class ItemAtlasAreaView extends ChildView {
  private readonly parts = this.needs({
    title: i18nLabel,
    count: Label,
    complete: Node,
    things: Node,
    atlas_item: Prefab,
  });
  private readonly things: AtlasItem[] = [];

  constructor(private readonly onReward: () => void) {
    super();
  }

  setData(book: AtlasBook, area: ItemAtlasAreaData): void {
    const { title, count, complete } = this.parts;
    const { length } = area.allItemIds;
    // Items whose reward was already taken count as found, too.
    const found = area.allItemIds.filter((id) => book.stateOf(area, id) !== AtlasState.INIT);
    this.node.height = areaHeight(area);
    title.string = area.title;
    count.string = `${found.length}/${length}`;
    complete.active = found.length === length;
    // Cells are reused and never removed: if a chain of 5 follows one of 8, the last 3 cells are
    // only hidden.
    while (this.things.length < length) this.addThing();
    for (const [index, thing] of this.things.entries()) {
      const itemId = area.allItemIds[index];
      thing.node.active = itemId !== undefined;
      if (itemId === undefined) continue;
      thing.setData(itemId, book.stateOf(area, itemId), (from) => {
        const isPaid = book.takeReward(area, itemId, from);
        if (isPaid) this.onReward();
        return isPaid;
      });
    }
  }

  private addThing(): void {
    const thing = this.addChildView(new AtlasItem());
    const node = this.parts.atlas_item.instantiate();
    this.parts.things.addChild(node);
    thing.bindNode(node);
    this.things.push(thing);
  }
}

type Take = (from: { x: number; y: number }) => boolean;

/** One thing of a chain. */
class AtlasItem extends ChildView {
  private readonly parts = this.needs({
    lock: Node,
    found: Node,
    icon: Sprite,
    fresh: Node,
    gem: Node,
    button: PLButton,
  });
  private itemId = '';

  setData(itemId: string, state: AtlasState, take: Take): void {
    const { lock, found, button } = this.parts;
    this.itemId = itemId;
    lock.active = state === AtlasState.INIT;
    found.active = state !== AtlasState.INIT;
    this.showReward(state === AtlasState.UNLOCK);
    // Replaced on each call, so that a reused cell takes the reward of its present item. If `take`
    // returns false, the reward stays on show.
    button.onTouchEnd = () => {
      if (take(this.parts.gem.worldPosition)) this.changeToRewardView();
    };
    if (state !== AtlasState.INIT) void this.showIcon(itemId);
  }

  private showReward(isWaiting: boolean): void {
    const { fresh, gem, button } = this.parts;
    fresh.active = isWaiting;
    gem.active = isWaiting;
    button.node.active = isWaiting;
  }

  private changeToRewardView(): void {
    this.showReward(false);
    tween(this.parts.found)
      .to(0.08, { scaleX: 1.15, scaleY: 0.85 })
      .to(0.1, { scaleX: 0.95, scaleY: 1.08 })
      .to(0.1, { scaleX: 1, scaleY: 1 })
      .start();
  }

  private async showIcon(itemId: string): Promise<void> {
    const { icon } = this.parts;
    const frame = await loadItemSprite(itemId).catch(() => null);
    // The cell may have received another item or lost its icon while the picture was loading, and
    // a late picture must not cover the newer one. After a failed load, `frame` is null, which
    // clears the picture of the previous item.
    if (itemId === this.itemId && icon.isValid) icon.frame = frame;
  }
}
