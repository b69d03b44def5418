/*
 * Draws the window for one card and starts its purchase. refresh() builds a new offer from
 * cardOffer() on opening, each second and whenever the cards change, and updates the texts that
 * depend on time or ownership. drawOffer() sets the title, look and perks once per opening. The
 * buttons go through buy(), which closes the window after a payment.
 */
import { HotsellModel } from '../../config/models';
import { EventName } from '../../core/event-name';
import { i18nManager } from '../../core/i18n-manager';
import { TickManager } from '../../core/tick-manager';
import { fade, Label, Node, registered, tween } from '../../engine';
import { formatPrice } from '../../platform/pay/price';
import { PlayerPrefs } from '../../player/player-prefs';
import { BaseView, PLButton, RedDotManager, RedDotType } from '../../ui';
import { OfferScene } from '../shop/offer-scene';
import {
  CardPrefKey,
  type QuickViewOptions,
  StoreCardView,
  vipRowIds,
  WEEKLY_PASS_TRIGGER_SCENE,
} from './card-defines';
import { type CardOffer, cardOffer } from './card-offers';
import { StoreHotSaleController } from './store-hot-sale-controller';

/** Shows one card: what it gives, how long the player still has it, and its price. */
@registered('StoreHotSaleQuickView')
export class StoreHotSaleQuickView extends BaseView<QuickViewOptions> {
  private readonly parts = this.needs({
    title: Label,
    scene: Node,
    slogan: Label,
    term: Label,
    perks: Node,
    buy_btn: PLButton,
    price: Label,
    lengths: Node,
    owned: Node,
  });
  private readonly scene = this.addChildView(new OfferScene());
  private offer: CardOffer | null = null;

  override viewPrefabDirectory(): string {
    return 'remote/-views/store';
  }

  protected override onInit(): void {
    const { scene, buy_btn, lengths } = this.parts;
    this.scene.bindNode(scene);
    // Reads the offer at the time of the tap, because refresh() replaces it each second. Without
    // an offer the result is undefined, and the window stays open.
    buy_btn.onTouchEnd = () => void this.buy(() => this.offer?.buy());
    // The index does double duty: it selects the child of `lengths` and is the duration passed to
    // buyVip(). The order of the buttons in the prefab must therefore match vipRowIds.
    for (const [length, id] of vipRowIds.entries()) {
      const node = lengths.children[length] as Node;
      const row = HotsellModel.getModelById(id);
      const button = node.getComponentInChildren(PLButton);
      const price = button?.node.getComponentInChildren(Label);
      node.active = row !== undefined;
      if (!row || !button || !price) continue;
      price.string = formatPrice(row.price);
      button.onTouchEnd = () => void this.buy(() => StoreHotSaleController.instance.buyVip(length));
    }
    this.addEventListener(EventName.HOT_SALE_UPDATE, this.refresh);
    this.eachSecond(() => this.refresh());
  }

  protected override onOpen({ StoreCardView: card }: QuickViewOptions): void {
    // Must run first, because it sets the offer that the next line tests. The offer is null if the
    // card has no row in the table.
    this.refresh();
    if (this.offer) this.drawOffer(this.offer);
    else this.close();
    if (card !== StoreCardView.WeelyPass) return;
    // Saved before the red dot is refreshed, because hasWeeklyPassNews() reads this value.
    PlayerPrefs.setBool(CardPrefKey.PassSeen, true);
    RedDotManager.sendRedDotRefresh([RedDotType.WeeklyPass]);
  }

  private drawOffer({ look, title, perks }: CardOffer): void {
    this.scene.showLook(look);
    this.parts.title.string = title;
    const sentences = perks.map(({ picture, sentence }) => ({ picture, text: sentence }));
    this.scene.showPerks(this.parts.perks, sentences);
    // The rows fade in one after another: the third, with index 2, starts after 0.22 seconds and
    // is opaque at 0.37. In refresh() this would start over each second.
    for (const [index, row] of this.parts.perks.children.entries()) {
      row.opacity = 0;
      tween(row)
        .delay(0.1 + 0.06 * index)
        .to(0.15, { opacity: 255 })
        .start();
    }
  }

  private refresh(): void {
    if (!this.isActive()) return;
    const { parts } = this;
    const cards = StoreHotSaleController.instance;
    const { notBuy, hasBuy } = WEEKLY_PASS_TRIGGER_SCENE;
    // An opener that gives no scene gets one that tells whether the player holds a valid pass at
    // this moment.
    const { StoreCardView: card, triggerScene = cards.isWeeklyPassValid() ? hasBuy : notBuy } =
      this.param;
    this.offer = cardOffer(card, triggerScene);
    if (!this.offer) return;
    const { slogan, note, price, secondsLeft = 0 } = this.offer;
    const isRenewal = card === StoreCardView.Renewal;
    const isVip = isRenewal || card === StoreCardView.Vip;
    parts.slogan.string = isRenewal ? i18nManager.getLabel(reminderTextKey()) : slogan;
    const term = isVip ? i18nManager.getLabel('card_no_renewal') : note;
    parts.term.string =
      secondsLeft > 0
        ? i18nManager.getLabel('card_left', [TickManager.formatActivityButtonTime(secondsLeft)])
        : term;
    parts.lengths.active = isVip;
    fade(parts.owned, price === null);
    // The VIP views sell through the buttons in `lengths` instead, one for each duration.
    fade(parts.buy_btn.node, price !== null && !isVip);
    const verb = secondsLeft > 0 ? 'card_renew' : 'card_buy';
    parts.price.string = i18nManager.getLabel(verb, [formatPrice(price ?? 0)]);
  }

  private async buy(purchase: () => Promise<boolean> | undefined): Promise<void> {
    // A purchase that returns false leaves the window open, so the player can try again.
    if (await purchase()) this.close();
  }
}

/**
 * Returns the text key of the reminder. After a trial, the text doesn't speak of a renewal, because
 * the VIP card is a different card with other perks.
 */
function reminderTextKey(): string {
  const cards = StoreHotSaleController.instance;
  // Tested first, because isVipValid() is also false for a player who never had a VIP card, and
  // that player would otherwise read that the card has ended.
  if (!cards.vipCardInfo()?.endTime) return 'card_trial_ended';
  return cards.isVipValid() ? 'card_ends_soon' : 'card_ended';
}
