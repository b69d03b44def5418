/*
 * Draws one card of the shop and passes taps on it to the controller. The view hands over the
 * goods with `showGoods`, which also sets the lock, and `onTap` later reads that lock to choose
 * between buying and shaking it.
 */
import { fade, Label, Node, type Prefab, type Tween, tween } from '../../engine';
import { formatPrice } from '../../platform/pay/price';
import { ChildView, PLButton } from '../../ui';
import { pulseTween } from '../../ui/reward/celebration';
import { lineUpRewards } from '../../ui/reward/reward-line';
import { type Goods, paymentKind, rewardsOf } from './goods';
import { LittleShopController } from './little-shop-controller';

/** One card of the little shop. Only the first card can be used, and the others show a lock. */
export class ShopItem extends ChildView {
  private readonly parts = this.needs({
    current: Node,
    rewards: Node,
    chaozhi: Node,
    buttons: Node,
    free_btn: PLButton,
    video_btn: PLButton,
    buy_btn: PLButton,
    price_label: Label,
    lock: Node,
  });
  private goods: Goods | null = null;
  private pulse: Tween | null = null;

  constructor(private readonly icon: Prefab) {
    super();
  }

  protected override onInit(): void {
    const { free_btn, video_btn, buy_btn } = this.parts;
    for (const button of [free_btn, video_btn, buy_btn]) {
      button.onTouchEnd = () => this.onTap();
    }
  }

  showGoods(goods: Goods, isUnlocked: boolean): void {
    const { current, rewards, chaozhi, buttons, lock } = this.parts;
    // The view also calls this for goods that the card already shows, for example to unlock it,
    // and then the row of rewards stays. The comparison needs the old `this.goods`, so the field
    // is set afterwards.
    if (goods.id !== this.goods?.id) lineUpRewards(rewards, this.icon, rewardsOf(goods));
    this.goods = goods;
    chaozhi.active = goods.priceTag === 1;
    fade(current, isUnlocked);
    lock.active = !isUnlocked;
    this.upPrice(goods);
    // Without this, a card that gets locked would go on pulsing, and a repeated call would leave
    // two pulses running.
    this.pulse?.stop();
    buttons.setScale(1);
    tween(buttons)
      .to(0.15, { opacity: isUnlocked ? 255 : 150 })
      .start();
    this.pulse = isUnlocked ? pulseTween(buttons).start() : null;
  }

  /** Shows the price, and the button for its kind of payment. */
  private upPrice(shownGoods: Goods): void {
    const { free_btn, video_btn, buy_btn, price_label } = this.parts;
    const cost = paymentKind(shownGoods);
    free_btn.node.active = cost === 'free';
    video_btn.node.active = cost === 'video';
    // Goods of kind 'none' keep this button with a plain number, but `takeOrBuy` has no branch
    // that sells them.
    buy_btn.node.active = cost === 'money' || cost === 'none';
    price_label.string =
      cost === 'money' ? formatPrice(shownGoods.price) : String(shownGoods.price);
  }

  private onTap(): void {
    const { lock } = this.parts;
    if (lock.active) {
      tween(lock).to(0.06, { angle: 16 }).to(0.1, { angle: -16 }).to(0.06, { angle: 0 }).start();
    } else if (this.goods) void LittleShopController.instance.takeOrBuy(this.goods);
  }
}
