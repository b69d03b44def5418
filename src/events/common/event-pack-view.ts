/*
 * Binds one item to each card in the prefab, then refills them from the event's packs whenever the
 * window opens. The prefab fixes the number of cards, so packs beyond the last card don't appear.
 */
import { Node, registered } from '../../engine';
import { GiftBoxItem } from '../../store/gift-packs/gift-box-item';
import type { EventPackViewController, PackOptions } from './event-pack-view-controller';
import { EventView } from './event-view';

/** Shows a card for each gift pack, with the cheapest at the top. */
@registered('EventPackView')
export class EventPackView extends EventView<PackOptions> {
  /**
   * `declare` only narrows the type; a real field could overwrite the inherited value.
   */
  declare viewController: EventPackViewController;
  private readonly parts = this.needs({ cards: Node });
  private items: GiftBoxItem[] = [];

  protected override onInit(): void {
    super.onInit();
    this.items = this.parts.cards.children.map((card) => {
      const item = this.addChildView(new GiftBoxItem());
      item.bindNode(card);
      return item;
    });
  }

  protected override onOpen(options: PackOptions): void {
    super.onOpen(options);
    const packs = this.viewController.giftPacks.sort((one, other) => one.price - other.price);
    for (const [index, item] of this.items.entries()) {
      const pack = packs[index];
      // With three cards and two packs, `packs[2]` is undefined, which hides the third card.
      item.node.active = pack !== undefined;
      if (pack) item.setModel(pack);
    }
  }
}
