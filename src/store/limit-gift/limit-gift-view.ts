/*
 * Shows one gift with its art and sells it. The gift and the art passed in on opening stay fixed
 * in `param`, while the countdown, the buttons and the remaining purchases are read from
 * `limitGift` again every second, so that they follow the clock and the player's purchases. The
 * window owns the art while it is open and gives it back in `onClose`.
 */
import { i18nManager } from '../../core/i18n-manager';
import { TickManager } from '../../core/tick-manager';
import { type Frame, fade, Label, Node, registered, Skeleton, Sprite } from '../../engine';
import { formatPrice } from '../../platform/pay/price';
import { pbMsg } from '../../protocol/messages';
import { BaseView, PLButton, pulseOnce } from '../../ui';
import { GiftBoxGoods } from '../gift-packs/gift-box-goods';
import { floatPropsForever } from '../gift-packs/offer-motion';
import { limitGift } from './limit-gift';
import { type GiftWithArt, LIMIT_GIFT_FOLDER } from './limit-gift-view-controller';

const { REWARD_TYPE_POWER, REWARD_TYPE_DIAMOND, REWARD_TYPE_MERGE_ITEM } = pbMsg.EnRewardType;
/**
 * Rewards of other types aren't displayed, but `limitGift.pay` still passes the whole list to the
 * purchase.
 */
const shownTypes = new Set([REWARD_TYPE_POWER, REWARD_TYPE_DIAMOND, REWARD_TYPE_MERGE_ITEM]);

@registered('LimitGiftView')
export class LimitGiftView extends BaseView<GiftWithArt> {
  private readonly goods = this.addChildView(new GiftBoxGoods());
  private readonly parts = this.needs({
    scene: Node,
    bg_spine: Skeleton,
    bg_img: Sprite,
    goods_layer: Node,
    org_price: Label,
    price: Label,
    buy_count: Label,
    count_down_bg: Node,
    count_down: Label,
    buy_btn: PLButton,
    buied_btn: PLButton,
    buied_label: Node,
  });

  override viewPrefabDirectory(): string {
    return LIMIT_GIFT_FOLDER;
  }

  protected override onInit(): void {
    floatPropsForever(this.parts.scene);
    this.goods.bindNode(this.parts.goods_layer);
    const { buy_btn, buied_btn, buied_label } = this.parts;
    buy_btn.onTouchEnd = async () => {
      if (await limitGift.pay()) this.close();
    };
    buied_btn.onTouchEnd = () => pulseOnce(buied_label);
    this.eachSecond(() => this.isActive() && this.refreshOrClose());
  }

  protected override onOpen({ gift, rig, frame }: GiftWithArt): void {
    const { bg_spine, bg_img, org_price, price } = this.parts;
    bg_img.frame = frame ?? null;
    bg_img.node.active = bg_img.frame !== null;
    if (frame) this.fitPicture(frame);
    bg_spine.data = rig ?? null;
    if (rig) bg_spine.play(0, gift.animationConf, true);
    org_price.node.active = gift.showAmount > gift.realAmount;
    org_price.string = i18nManager.getLabel('offer_worth', [formatPrice(gift.showAmount / 100)]);
    // Amounts are in hundredths of the displayed unit: 600 is formatted as a price of 6.
    price.string = formatPrice(gift.realAmount / 100);
    this.goods.showGoods(
      gift.rewards.filter(({ type, amount }) => amount > 0 && shownTypes.has(type)),
    );
    this.goods.popIn();
    this.refreshOrClose();
  }

  protected override onClose(): void {
    // Both nodes let go of the art before it is released, so that neither still refers to a
    // picture or skeleton that may be freed.
    this.parts.bg_img.frame = null;
    this.parts.bg_spine.data = null;
    this.param.release();
  }

  /**
   * Fits the picture into the scene without distorting it, because the server's pictures have any
   * size.
   */
  private fitPicture(picture: Frame): void {
    const { scene, bg_img } = this.parts;
    // The smaller ratio keeps both sides inside the scene: a picture of 1200 x 1000 in a scene of
    // 600 x 800 gets min(0.5, 0.8) and becomes 600 x 500. Small pictures are enlarged in the same
    // way.
    const scale = Math.min(scene.width / picture.width, scene.height / picture.height);
    bg_img.node.setSize(picture.width * scale, picture.height * scale);
  }

  private refreshOrClose(): void {
    const { buy_count, count_down_bg, count_down, buy_btn, buied_btn } = this.parts;
    const { giftModel, secondsLeft, purchasesLeft, buyableGift } = limitGift;
    // The server has sent another gift while the window was open.
    if (giftModel?.pid !== this.param.gift.pid) this.close();
    fade(count_down_bg, secondsLeft > 0);
    count_down.string = TickManager.formatSpaceTravelTime(secondsLeft);
    fade(buy_btn.node, buyableGift !== null);
    // `buyableGift` is null not only when the purchases are used up but also when the sale has
    // ended, so this button replaces the other in both cases.
    fade(buied_btn.node, buyableGift === null);
    fade(buy_count.node, buyableGift !== null && purchasesLeft < Infinity);
    buy_count.string = i18nManager.getLabel('offer_left', [purchasesLeft]);
  }
}
