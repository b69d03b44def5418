/*
 * Lays out the goods of one shop type as a grid of cards under a heading. Each `refresh` asks for
 * the current goods, reuses or adds cards by index, hides the rest, and then sets the node's
 * height by hand to fit the rows. The heading's time is also computed only then, so it needs
 * repeated calls to count down.
 */
import { i18nManager } from '../../core/i18n-manager';
import { TickManager } from '../../core/tick-manager';
import { Label, Node, Sprite } from '../../engine';
import type { ShopType } from '../../player/user-shop-data-model';
import { ChildView } from '../../ui';
import { GoodCard } from './good-card';
import { isSoldHere } from './goods';
import { getIsWholeRefresh, getShowModelByType, secondsToRefresh } from './sections';
import type { StoreAssets } from './store-page';

const COLUMNS = 3;
const GAP = 14;

/**
 * A section of the store: a heading with the time until the next refresh, and the goods in rows of
 * three.
 */
export class StoreSection extends ChildView {
  private readonly parts = this.needs({
    emblem: Sprite,
    heading: Label,
    clock: Node,
    time: Label,
    cards: Node,
  });
  private readonly cards: GoodCard[] = [];

  constructor(
    private readonly type: ShopType,
    private readonly assets: StoreAssets,
  ) {
    super();
  }

  protected override onInit(): void {
    this.parts.emblem.frame = this.assets.store.frame(`section/${this.type}`);
    this.parts.heading.string = i18nManager.getLabel(`store_section_${this.type}`);
  }

  refresh(): void {
    const goods = getShowModelByType(this.type).filter(isSoldHere);
    const [first] = goods;
    // A section without anything to sell here is switched off whole; the next refresh with goods
    // switches it on again.
    this.node.active = first !== undefined;
    if (!first) return;
    for (const [index, good] of goods.entries()) {
      (this.cards[index] ?? this.addCard()).showGood(good, goods);
    }
    for (const card of this.cards.slice(goods.length)) card.hide();

    const { cards, clock, time } = this.parts;
    // Read after the loop above, since the first refresh creates the first card there.
    const step = (cards.children[0]?.height ?? 0) + GAP;
    // Seven goods make three rows: with cards 200 high, a step is 214 and the rows take 3 * 214 -
    // 14 = 628, as no gap follows the last row. `-cards.y` adds the space above the cards.
    this.node.height = -cards.y + Math.ceil(goods.length / COLUMNS) * step - GAP;
    // Goods with differing refresh hours have no common time to show, so 0 hides the clock.
    const seconds = getIsWholeRefresh(goods) ? secondsToRefresh(first) : 0;
    clock.active = seconds > 0;
    time.string = i18nManager.getLabel('store_refresh', [
      TickManager.formatTimeWithoutUnit(seconds),
    ]);
  }

  private addCard(): GoodCard {
    const node = this.assets.good_card.instantiate();
    const { length: index } = this.cards;
    // Columns 0, 1 and 2 become -1, 0 and 1, which centres the middle card on x = 0. Index 4 lands
    // in the middle of the second row.
    node.x = ((index % COLUMNS) - 1) * (node.width + GAP);
    node.y = -node.height / 2 - Math.floor(index / COLUMNS) * (node.height + GAP);
    this.parts.cards.addChild(node);
    const card = this.addChildView(new GoodCard(this.assets.store)).bindNode(node);
    this.cards.push(card);
    return card;
  }
}
