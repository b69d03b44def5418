import { EventName } from '../../../core/event-name';
import { i18nManager } from '../../../core/i18n-manager';
import { fade, Label, Node, type Point, registered, tween } from '../../../engine';
import { BaseView, PLButton } from '../../../ui';
import { turnRaysTween } from '../../../ui/reward/celebration';
import { SingleCardView } from '../../face/single-card-view';
import { CardGiveController } from '../../giving/card-give-controller';
import { CardController } from '../../model/card-controller';
import type { CardData } from '../../model/card-data';

interface ShownCard {
  readonly card: CardData;
  /** The position of the card in the album, in world coordinates. The card flies from there. */
  readonly from: Point;
  /** The card's place in the album. It stays empty as long as the card is shown here. */
  readonly place?: Node;
}

@registered('GiveCardView')
export class GiveCardView extends BaseView<ShownCard> {
  private readonly parts = this.needs({
    light: Node,
    rays: Node,
    card: Node,
    large_face: Node,
    group_name: Label,
    note: Label,
    give_btn: PLButton,
  });
  private readonly face = this.addChildView(new SingleCardView());
  private emptyPlace: Node | null = null;
  private restY = 0;
  private isGiving = false;

  override viewPrefabDirectory(): string {
    return 'remote/-card/exchange';
  }

  protected override onInit(): void {
    this.restY = this.parts.card.y;
    this.face.bindNode(this.parts.large_face);
    this.face.showsBackIfMissing = true;
    this.face.doNotShowTags();
    this.parts.give_btn.onTouchEnd = () => void this.giveAndClose();
    for (const event of [EventName.CARD_VIEW_UPDATE, EventName.ACTIVITY_OPEN_STATUS_CHANGE]) {
      this.addEventListener(event, () => this.isActive() && this.updateView());
    }
    turnRaysTween(this.parts.rays).start();
  }

  protected override onOpen({ from, place }: ShownCard): void {
    this.returnCardToPlace();
    this.updateView();
    const middle = this.node.worldPosition;
    const card = this.parts.card.setPosition(from.x - middle.x, from.y - middle.y).setScale(0.48);
    tween(card).to(0.32, { x: 0, y: this.restY, scale: 1 }, { easing: 'backOut' }).start();
    if (!place) return;
    this.emptyPlace = place;
    place.opacity = 0;
  }

  protected override onDestroy(): void {
    this.returnCardToPlace();
  }

  /** Shows the card in the album again. Called as soon as this window begins to close. */
  returnCardToPlace(): void {
    if (this.emptyPlace) this.emptyPlace.opacity = 255;
    this.emptyPlace = null;
  }

  private updateView(): void {
    const { light, group_name, note, give_btn } = this.parts;
    const { card } = this.param;
    const cards = CardController.instance;
    const isInPlay = cards.isNowMatchByCardId(card.id);
    const canGive = card.canGive && isInPlay;
    this.face.setData(card);
    light.active = !card.isLocked() && !card.isNormalCard();
    light.opacity = card.isGoldCard() ? 255 : 110;
    group_name.string = i18nManager.getLabel(cards.getGroupOfCard(card.id)?.name ?? '');
    const owned = canGive ? 'album_card_spare' : 'album_card_owned';
    const missing = isInPlay ? 'album_card_missing' : 'album_card_missed';
    note.string = i18nManager.getLabel(card.isLocked() ? missing : owned, [card.count]);
    fade(give_btn.node, canGive);
  }

  /**
   * Gives away one copy of the card, however often the player taps. The window stays open only if
   * the gift has certainly failed.
   */
  private async giveAndClose(): Promise<void> {
    if (this.isGiving) return;
    this.isGiving = true;
    const { card } = this.param;
    const isGiven = await CardGiveController.instance.giveAwayByLink(card);
    if (!isGiven && !card.isBeingGiven) this.isGiving = false;
    else if (this.isValid()) this.viewController.hideView(() => (this.isGiving = false));
  }
}
