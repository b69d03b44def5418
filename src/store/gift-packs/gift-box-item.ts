/*
 * Keeps the display of one gift pack in step with its offer. setModel fills in what is fixed for
 * the pack, and refresh then updates what changes with time and purchases: the buttons, the
 * remaining count and the countdown. Refreshing happens on GIFT_PACK_UP and twice a second, so the
 * item notices an offer that ends while it is on screen.
 */
import { formatWaitInSentence } from '../../core/durations';
import { EventName } from '../../core/event-name';
import { i18nManager } from '../../core/i18n-manager';
import { TickManager } from '../../core/tick-manager';
import { fade, Label, Node } from '../../engine';
import { formatPrice } from '../../platform/pay/price';
import { rewardsOfProps } from '../../player/reward-tables';
import { ChildView, PLButton, pulseOnce } from '../../ui';
import { GiftBoxGoods } from './gift-box-goods';
import { GiftPackController } from './gift-pack-controller';
import type { Pack } from './pack-define';
import { nextQuotaRenewal, purchasesLeft } from './pack-rules';

/** Shows one gift pack with its goods, price, remaining purchases and time, and sells it. */
export class GiftBoxItem extends ChildView {
  /**
   * Called after a purchase that the player has paid for, not after one that failed; the owner may
   * replace it.
   */
  onPaid: () => void = () => {};

  readonly goods = this.addChildView(new GiftBoxGoods());
  private pack: Pack | null = null;
  private readonly parts = this.needs({
    goods_layer: Node,
    buy_btn: PLButton,
    buied_btn: PLButton,
    buied_label: Label,
    price: Label,
    org_price: Label,
    dis_node: Node,
    dis_label: Label,
    buy_count: Label,
    count_down_bg: Node,
    count_down: Label,
  });

  protected override onInit(): void {
    this.goods.bindNode(this.parts.goods_layer);
    const { buy_btn, buied_btn, buied_label } = this.parts;
    buy_btn.onTouchEnd = () => void this.pay();
    buied_btn.onTouchEnd = () => pulseOnce(buied_label.node);
    this.addEventListener(EventName.GIFT_PACK_UP, () => this.refresh());
    this.loopCall(0.5, 0.5, () => this.refresh());
  }

  setModel(pack: Pack): void {
    const { price, org_price, dis_node, dis_label } = this.parts;
    this.pack = pack;
    price.string = formatPrice(pack.price);
    // The comparison price appears only if it is higher than the real one.
    org_price.node.active = pack.Oriprice > pack.price;
    org_price.string = i18nManager.getLabel('offer_worth', [formatPrice(pack.Oriprice)]);
    dis_node.active = pack.discount > 0;
    dis_label.string = i18nManager.getLabel('offer_discount', [pack.discount]);
    this.goods.showGoods(rewardsOfProps(pack.props));
    this.refresh();
  }

  private refresh(): void {
    const { pack } = this;
    // The timer may fire before setModel has been called or while the item is hidden.
    if (!pack || !this.node.active) return;
    const { buy_btn, buied_btn, buied_label, buy_count } = this.parts;
    const left = purchasesLeft(pack);
    // This is also false while payment is unavailable. The label below therefore says "sold out"
    // only if the quota is used up, and "over" in all other cases.
    const isValid = GiftPackController.instance.isPackOffered(pack.id);
    fade(buy_btn.node, isValid);
    fade(buied_btn.node, !isValid);
    buied_label.string = i18nManager.getLabel(left < 1 ? 'offer_sold_out' : 'offer_over');
    // A pack without a purchase limit has Infinity left, which isn't worth showing.
    fade(buy_count.node, isValid && left < Infinity);
    buy_count.string = i18nManager.getLabel('offer_left', [left]);
    this.upTime(pack);
  }

  /**
   * Shows the time until the offer ends. If it doesn't end, shows the time until the purchases are
   * renewed.
   */
  private upTime({ id, type, countdown }: Pack): void {
    const { count_down, count_down_bg } = this.parts;
    const now = TickManager.timestamp;
    const ends = countdown > 0;
    // With a countdown of 7200 that started 1800 seconds ago, 5400 remain. A pack without a
    // countdown would get 0 from countGiftTime, hence the other source.
    const seconds = ends
      ? GiftPackController.instance.countGiftTime(id)
      : nextQuotaRenewal(type, now) - now;
    // Hides the countdown when the offer is over (0) or no renewal is ahead (Infinity).
    const isShown = seconds > 0 && seconds < Infinity;
    fade(count_down_bg, isShown);
    if (!isShown) return;
    count_down.string = ends
      ? TickManager.formatSpaceTravelTime(seconds)
      : i18nManager.getLabel('offer_renewed_in', [formatWaitInSentence(seconds)]);
  }

  private async pay(): Promise<void> {
    if (this.pack && (await GiftPackController.instance.buy(this.pack))) this.onPaid();
  }
}
