/*
 * Draws one good of the store and handles the tap that buys it. `showGood` can be called again and
 * again: it redraws the fixed parts only for another good, but updates the stock and the countdown
 * on each call. A tap runs `buy`, which checks the availability, waits for the purchase and then
 * plays the effects if the card still shows the same good.
 */
import { AudioPath } from '../../core/audio-path';
import { i18nManager } from '../../core/i18n-manager';
import { TickManager } from '../../core/tick-manager';
import {
  type Atlas,
  type Color,
  fade,
  fadeInNewContent,
  Label,
  Node,
  Sprite,
  setGrey,
  strayTaps,
  tween,
  uiSound,
} from '../../engine';
import { formatPrice } from '../../platform/pay/price';
import { ResourceType } from '../../player/resource-type';
import { ShopType } from '../../player/user-shop-data-model';
import { pbMsg } from '../../protocol/messages';
import { ChildView, PLButton, pulseOnce, RedDotManager, RedDotType } from '../../ui';
import { rewardAmountText, rewardName } from '../../ui/reward/reward-icons';
import { setRewardPicture } from '../../ui/reward/reward-manager';
import {
  buyGood,
  isFree,
  isPaidByVideo,
  isPaidWithMoney,
  purchasesLeft,
  rewardOf,
  videoCdCount,
} from './goods';
import type { Good } from './shop-defines';
import { discountLabel } from './signs';

/** How many pictures and names there are for heaps of diamonds. */
const HEAP_PICTURES = 6;

/**
 * Types without an entry get the default colour in `drawGood`.
 */
const discColors: Readonly<Partial<Record<ShopType, Color>>> = {
  [ShopType.TimeDis]: '#DDF6EA',
  [ShopType.Treasure]: '#EBE1FF',
  [ShopType.Diamond]: '#D9F0FF',
};

/** A card of the store that shows one good, how many are left, and the button that buys it. */
export class GoodCard extends ChildView {
  private readonly parts = this.needs({
    disc: Sprite,
    picture: Sprite,
    name: Label,
    amount: Label,
    stock: Node,
    stock_count: Label,
    tag: Node,
    tag_text: Label,
    buy_btn: PLButton,
    currency: Sprite,
    price: Label,
    free_btn: PLButton,
    video_btn: PLButton,
    video_text: Label,
    sold_out: Node,
    stamp: Node,
    stamp_text: Label,
  });
  private good: Good | null = null;

  constructor(private readonly atlas: Atlas) {
    super();
  }

  protected override onInit(): void {
    const { buy_btn, free_btn, video_btn } = this.parts;
    // The three buttons share one handler, because the payment depends on the good and not on the
    // button.
    for (const button of [buy_btn, free_btn, video_btn]) button.onTouchEnd = () => void this.buy();
  }

  showGood(good: Good, section: readonly Good[]): void {
    this.show();
    // Compares objects and not ids, so a new object with the same id is drawn again too.
    if (good !== this.good) {
      // A refresh can change the price just before a finger touches the button, so that tap doesn't
      // count.
      if (this.good) {
        strayTaps.noteSurprise(this.node);
        fadeInNewContent(this.node);
      }
      this.drawGood(good, section);
    }
    // Another good gets a fade time of 0, so its state appears at once, while changes to the same
    // good use the default time. `this.good` must still hold the previous good here, so it is
    // assigned last.
    this.showAvailability(good, good === this.good ? undefined : 0);
    this.good = good;
  }

  private drawGood(good: Good, section: readonly Good[]): void {
    const { parts } = this;
    const reward = rewardOf(good);
    this.node.name = `good_${good.id}`;
    parts.disc.color = discColors[good.type as ShopType] ?? '#FFF0CF';
    parts.amount.string = rewardAmountText(reward);
    let tag = discountLabel(good);
    if (isPaidWithMoney(good) && reward.type === pbMsg.EnRewardType.REWARD_TYPE_DIAMOND) {
      // The number is the good's place in its section, from 1 up to 6: the third good gets 3, the
      // eighth gets 6. `section` must contain the good, or the number would be 0.
      const heap = Math.min(section.indexOf(good) + 1, HEAP_PICTURES);
      void setRewardPicture(parts.picture, null);
      parts.picture.frame = this.atlas.frame(`diamonds/${heap}`);
      parts.name.string = i18nManager.getLabel(`store_diamonds_${heap}`);
      // Replaces the discount label, even with null. The first good of the section counts as the
      // smallest pack, so the section has to begin with it.
      tag = bonusLabel(good, section[0] ?? good);
    } else {
      void setRewardPicture(parts.picture, reward);
      parts.name.string = rewardName(reward);
    }
    parts.tag.active = tag !== null;
    parts.tag_text.string = tag ?? '';

    const isGift = isFree(good) || isPaidByVideo(good);
    parts.free_btn.node.active = isFree(good);
    parts.video_btn.node.active = isPaidByVideo(good);
    parts.buy_btn.node.active = !isGift;
    parts.stamp_text.string = i18nManager.getLabel(isGift ? 'store_taken' : 'UI_shouqing');
    parts.currency.node.active = !isPaidWithMoney(good);
    parts.currency.frame = this.atlas.frame(
      good.moneyType === ResourceType.Coin ? 'currency/coin' : 'currency/diamond',
    );
    parts.price.string = isPaidWithMoney(good) ? formatPrice(good.price) : String(good.price);
  }

  private showAvailability(good: Good, fadeSeconds?: number): void {
    const { stock, stock_count, sold_out, buy_btn, free_btn, video_btn, video_text } = this.parts;
    const left = purchasesLeft(good);
    const wait = videoCdCount(good);
    // A good that can be bought only once shows no count, because the sold-out sign is enough for
    // it.
    fade(stock, left > 0 && good.limitNum > 1, fadeSeconds);
    // At 0 the old text stays, so the count doesn't change while it fades out.
    if (left > 0) stock_count.string = i18nManager.getLabel('store_left', [left]);
    fade(sold_out, left <= 0, fadeSeconds);
    // `buy` checks the same two values itself and answers such a tap with a pulse.
    const isGrey = left <= 0 || wait > 0;
    for (const { node } of [buy_btn, free_btn, video_btn]) setGrey(node, isGrey);
    video_text.string =
      wait > 0 ? TickManager.formatTimeWithoutUnit(wait) : i18nManager.getLabel('store_free');
  }

  private async buy(): Promise<void> {
    const { good, parts } = this;
    if (!good) return;
    // If the good can't be bought now, the part that shows the reason pulses.
    if (purchasesLeft(good) <= 0) return pulseOnce(parts.stamp);
    if (videoCdCount(good) > 0) return pulseOnce(parts.video_text.node);
    const isBought = await buyGood(good, parts.picture.node.worldPosition);
    // During the wait the window may have gone, or a refresh may have put another good on this
    // card. Only the effects are skipped then, since the purchase is already done.
    if (!isBought || !this.isValid() || good !== this.good) return;
    this.showAvailability(good);
    RedDotManager.sendRedDotRefresh([RedDotType.StoreFree]);
    uiSound.play(AudioPath.SFX_GET);
    tween(parts.picture.node)
      .to(0.08, { scale: 1.2 })
      .to(0.2, { scale: 1 }, { easing: 'backOut' })
      .start();
    // The stamp lands only with the last purchase: with 2 left before, the first purchase ends
    // here, and the second leaves 0 and goes on.
    if (purchasesLeft(good) > 0) return;
    tween(parts.stamp.setScale(1.8)).to(0.22, { scale: 1 }, { easing: 'backOut' }).start();
  }
}

/**
 * Returns the label with the bonus of a diamond pack: how many percent more diamonds the player
 * gets for the same money than with the smallest pack. Returns null if there is no bonus.
 */
function bonusLabel(good: Good, smallest: Good): string | null {
  // `plain` is the amount that this price would buy at the smallest pack's rate. If that pack
  // gives 100 for 10, a price of 60 makes 600, so a pack with 660 gets a bonus of 10 percent. The
  // smallest pack itself comes to 0 and gets no label.
  const plain = (rewardOf(smallest).amount * good.price) / smallest.price;
  const percent = Math.floor((100 * rewardOf(good).amount) / plain) - 100;
  return percent > 0 ? i18nManager.getLabel('store_bonus', [percent]) : null;
}
