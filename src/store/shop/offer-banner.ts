/*
 * Shows one offer at a time on a banner that can be reused for another. `showOffer` takes a fresh
 * snapshot of the offer and compares its id with the one kept from the last call. Only a new id
 * redraws the look, title and perks, while note, times and price are set on each call. Nothing
 * here counts down, so the times move on only when `showOffer` is called again.
 */
import { DAY } from '../../core/calendar-time';
import { formatWaitInSentence } from '../../core/durations';
import { i18nManager } from '../../core/i18n-manager';
import { TickManager } from '../../core/tick-manager';
import { fade, fadeInNewContent, Label, Node, strayTaps } from '../../engine';
import { formatPrice } from '../../platform/pay/price';
import { ChildView, PLButton } from '../../ui';
import type { Offer } from './offer';
import { OfferScene } from './offer-scene';

/** Scale of the tiles if the row has room for more tiles. */
const TILE_SCALE_WITH_ROOM = 1.14;

/** A banner that sells a gift pack or a card, on a page of the store or in the energy window. */
export class OfferBanner extends ChildView {
  private readonly parts = this.needs({
    scene: PLButton,
    offer_title: Label,
    tiles: Node,
    note: Label,
    clock: Node,
    time: Label,
    renewal: Node,
    renewal_text: Label,
    seal: Node,
    seal_text: Label,
    former: Node,
    old_price: Label,
    buy_btn: PLButton,
    price: Label,
    owned: Node,
  });
  private readonly scene = this.addChildView(new OfferScene());
  private offer: Offer | null = null;

  protected override onInit(): void {
    const { scene, buy_btn } = this.parts;
    this.scene.bindNode(scene.node);
    // The handlers are set once and read `this.offer` at the moment of the tap, so they act on
    // whichever offer was shown last. An offer without `openDetails` ignores the tap.
    scene.onTouchEnd = () => this.offer?.openDetails?.();
    buy_btn.onTouchEnd = () => void this.offer?.buy();
  }

  showOffer(offer: Offer): void {
    const { parts } = this;
    const { price, oldPrice = 0, discount = 0 } = offer;
    const { secondsLeft = 0, secondsToRenewal = Infinity } = offer;
    fade(this.node, true);
    if (offer.id !== this.offer?.id) {
      // Another offer can appear just before a finger touches the button, so that tap doesn't
      // count.
      if (this.offer) {
        strayTaps.noteSurprise(this.node);
        fadeInNewContent(this.node);
      }
      this.drawOffer(offer);
    }
    // Must be worked out before `this.offer` is replaced, or the ids would always match. A new
    // offer gets fades of 0 seconds, so that nothing of the previous one lingers; the same offer
    // gets the default duration.
    const seconds = offer.id === this.offer?.id ? undefined : 0;
    this.offer = offer;
    parts.scene.interactable = offer.openDetails !== undefined;
    parts.note.string = offer.note;
    fade(parts.clock, secondsLeft > 0, seconds);
    parts.time.string =
      secondsLeft > DAY
        ? TickManager.formatActivityButtonTime(secondsLeft)
        : TickManager.formatTimeWithoutUnit(secondsLeft);
    // An end time takes precedence over the renewal: with `secondsLeft` 0 and `secondsToRenewal`
    // 7200 the renewal text shows, but with `secondsLeft` 60 only the clock does.
    const isRenewed = secondsLeft === 0 && secondsToRenewal < Infinity;
    fade(parts.renewal, isRenewed, seconds);
    if (isRenewed) {
      const wait = formatWaitInSentence(secondsToRenewal);
      parts.renewal_text.string = i18nManager.getLabel('offer_renewed_in', [wait]);
    }
    // Null means owned, so a price of 0 still shows the buy button.
    fade(parts.owned, price === null, seconds);
    fade(parts.buy_btn.node, price !== null, seconds);
    parts.price.string = formatPrice(price ?? 0);

    // A missing old price counts as 0 and stays hidden, as does one equal to the price.
    fade(parts.former, price !== null && oldPrice > price, seconds);
    parts.old_price.string = formatPrice(oldPrice);
    fade(parts.seal, discount > 0, seconds);
    parts.seal_text.string = i18nManager.getLabel('offer_discount', [discount]);
  }

  private drawOffer({ id, look, title, perks }: Offer): void {
    this.node.name = `offer_${id}`;
    this.scene.showLook(look);
    this.parts.offer_title.string = title;
    const { tiles } = this.parts;
    this.scene.showPerks(tiles, perks);
    // With four tiles, three perks are drawn at 1.14 and four at 1.
    tiles.scale = perks.length < tiles.children.length ? TILE_SCALE_WITH_ROOM : 1;
  }
}
