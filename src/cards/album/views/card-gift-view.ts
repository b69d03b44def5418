/*
 * Fills the fixed places of the window with the card packs on sale, and shows a note below a title
 * chosen by the player's collection. The packs are assigned once, when the view is set up, but the
 * note is chosen again at each opening, because the player may have completed the main box's cards
 * in between.
 */
import { ActivityType } from '../../../activities/activity-type';
import { i18nManager } from '../../../core/i18n-manager';
import { Label, Node, registered } from '../../../engine';
import { GiftBoxItem } from '../../../store/gift-packs/gift-box-item';
import { eventPacks } from '../../../store/gift-packs/pack-rules';
import { BaseView } from '../../../ui';
import { CardController } from '../../model/card-controller';
import { MAIN_BOX_ITEM } from '../../model/card-define';

/**
 * Sells packs of card boxes, with the cheapest at the top. They are always on offer, so the window
 * has no countdown.
 */
@registered('CardGiftView')
export class CardGiftView extends BaseView {
  private readonly parts = this.needs({ cards: Node, note: Label });

  override viewPrefabDirectory(): string {
    return 'remote/-card/cardgift';
  }

  protected override onInit(): void {
    const packs = eventPacks(ActivityType.Card);
    for (const [index, node] of this.parts.cards.children.entries()) {
      // Packs and places are matched by index, in the order that `eventPacks` returns. With 3
      // packs and 4 places, the fourth place is hidden; packs beyond the last place aren't shown.
      const pack = packs[index];
      node.active = pack !== undefined;
      if (!pack) continue;
      const item = this.addChildView(new GiftBoxItem()).bindNode(node);
      item.setModel(pack);
    }
  }

  protected override onOpen(): void {
    const hasAll = CardController.instance.hasAllCardsOf(MAIN_BOX_ITEM);
    const key = hasAll ? 'album_packs_spare' : 'album_packs_note';
    this.parts.note.string = i18nManager.getLabel(key);
  }
}
