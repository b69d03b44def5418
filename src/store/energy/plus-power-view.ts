import { BoardFuncHelper } from '../../board/model/board-func-helper';
import { boardHooks } from '../../board/model/ports';
import { DoubleBetViewController } from '../../board/view/screens/double-bet/double-bet-view-controller';
import {
  DoubleBetScene,
  toggleAndReportDoubleBet,
} from '../../board/view/screens/double-bet/switch-double-bet';
import { resizePanel } from '../../board/view/screens/resize-panel';
import { Entry } from '../../core/entry';
import { i18nLabel } from '../../core/i18n-label';
import { i18nManager } from '../../core/i18n-manager';
import { TickManager } from '../../core/tick-manager';
import {
  fade,
  fadeInNewContent,
  Label,
  Node,
  Prefab,
  registered,
  setGrey,
  Toggle,
  tween,
  tweens,
} from '../../engine';
import { GameAdManager } from '../../platform/ads/game-ad-manager';
import { skipAdCard } from '../../platform/ads/ports';
import { SDKManager } from '../../platform/sdk-manager';
import { PlayerManager } from '../../player/player-manager';
import { ResourceType } from '../../player/resource-type';
import { BaseView, PLButton, pulseOnce, RedDotManager, RedDotType } from '../../ui';
import { orderGranted } from '../fulfilment/ports';
import { purchasesLeft, videoCdCount } from '../shop/goods';
import { secondsToRefresh } from '../shop/sections';
import {
  StoreCardView,
  WEEKLY_PASS_ENTRENCE,
  WEEKLY_PASS_TRIGGER_SCENE,
} from '../store-cards/card-defines';
import { StoreHotSaleController } from '../store-cards/store-hot-sale-controller';
import { StoreHotSaleQuickViewController } from '../store-cards/store-hot-sale-quick-view-controller';
import { buyRefill, refillAmount, refillPrice } from './energy-refill';
import {
  energyPerVideo,
  getVideoGetNumber,
  isCanGetByVideo,
  refreshAndGetEnergyVideoRow,
  watchForEnergy,
} from './energy-video';
import { OfferCarousel } from './offer-carousel';
import type { EnergyWindowOptions } from './plus-power-view-controller';
import { energyDeclined } from './ports';

/** Below this, the title says that energy is short. */
const LOW_ENERGY = 10;
/** Space inside the window: above its blocks, below them, and between two blocks. */
const TOP_MARGIN = 66;
const BOTTOM_MARGIN = 44;
const GAP = 16;

/**
 * The energy window: energy for diamonds or for a video, paid offers, and the switch of the double
 * bet.
 */
@registered('PlusPowerView')
export class PlusPowerView extends BaseView<EnergyWindowOptions | undefined> {
  private readonly parts = this.needs({
    panel: Node,
    close_btn: Node,
    title: i18nLabel,
    blocks: Node,
    carousel: Node,
    diamond_value: Label,
    diamond_note: Label,
    free_btn: PLButton,
    diamond_btn: PLButton,
    fit_diamond: Node,
    price_label: Label,
    video: Node,
    video_value: Label,
    count_label: Label,
    video_btn: PLButton,
    video_icon: Node,
    video_btn_label: Label,
    week_label01: PLButton,
    week_label02: Node,
    double_bet: Node,
    switch: Toggle,
    tili_double: PLButton,
    question: PLButton,
    gift_item_box: Prefab,
  });
  private readonly carousel = this.addChildView(
    new OfferCarousel(() => this.parts.gift_item_box.instantiate()),
  );
  /**
   * The price that the button shows. A tap buys the refill only if the price hasn't changed since.
   */
  private price: number | null = null;
  private height = 0;
  private haveGotPower = false;
  private isBuyPower = false;

  override viewPrefabDirectory(): string {
    return 'remote/-views/power';
  }

  protected override onInit(): void {
    const { parts } = this;
    this.carousel.bindNode(parts.carousel);
    for (const button of [parts.free_btn, parts.diamond_btn]) {
      button.onTouchEnd = () => this.buyAndClose(button.node);
    }
    parts.video_btn.onTouchEnd = () => void this.watchVideoAndClose();
    parts.week_label01.onTouchEnd = offerWeeklyPass;
    this.setupDoubleBet();
    this.addClickEventListener(parts.close_btn, () => {
      const wasNeeded = this.param?.isAfterFailedTap || this.param?.closeCallback;
      if (wasNeeded && !this.haveGotPower) energyDeclined.emit();
    });
    this.scope.add(orderGranted, () => this.isActive() && this.closeAfterEnergyGain(false));
    // While the window is open, cooldowns can end, energy recovers, and a new day can lower the
    // price. So everything is updated each second.
    this.eachSecond(() => {
      if (!this.isActive() || this.haveGotPower) return;
      this.carousel.tick();
      this.refresh();
    });
  }

  protected override onOpen(): void {
    this.haveGotPower = false;
    this.isBuyPower = false;
    this.carousel.showFirstOffer();
    this.refresh();
    const bubble = this.parts.week_label01.node;
    tweens.stopAllOf(bubble);
    tween(bubble)
      .to(1, { scale: 0.9 }, { easing: 'sineOut' })
      .to(1, { scale: 1 }, { easing: 'sineOut' })
      .repeatForever()
      .start();
  }

  protected override onClose(): void {
    tweens.stopAllOf(this.parts.week_label01.node);
    this.param?.closeCallback?.(this.haveGotPower);
    this.param?.hasBuyPowerCall?.(this.isBuyPower);
  }

  private setupDoubleBet(): void {
    const { switch: toggle, tili_double, question } = this.parts;
    toggle.onToggle = () => toggleAndReportDoubleBet(DoubleBetScene.BuyEnergy);
    toggle.checked = BoardFuncHelper.isDoubleBetEnable;
    this.scope.add(boardHooks.doubleBetChanged, (isOn) => {
      toggle.checked = isOn;
    });
    for (const button of [tili_double, question]) {
      button.onTouchEnd = () => Entry.require(DoubleBetViewController).showView();
    }
  }

  private buyAndClose({ worldPosition }: Node): void {
    const { price } = this;
    if (price !== null && buyRefill(price, worldPosition)) this.closeAfterEnergyGain(price > 0);
    else this.refresh();
  }

  private async watchVideoAndClose(): Promise<void> {
    const { video_btn, video_btn_label, count_label } = this.parts;
    if (!isCanGetByVideo()) {
      pulseOnce(count_label.node, video_btn_label.node);
      return;
    }
    const coupons = resourceAmount(ResourceType.Video);
    if (!(await watchForEnergy(video_btn.node.worldPosition))) return;
    RedDotManager.sendRedDotRefresh([RedDotType.FreePower]);
    this.closeAfterEnergyGain(resourceAmount(ResourceType.Video) >= coupons);
  }

  private closeAfterEnergyGain(hasPaid: boolean): void {
    this.haveGotPower = true;
    this.isBuyPower = hasPaid;
    this.close();
  }

  private refresh(): void {
    const { title, double_bet } = this.parts;
    title.string = resourceAmount(ResourceType.Power) < LOW_ENERGY ? 'energy_title' : 'energy_more';
    double_bet.active = BoardFuncHelper.isDoubleBetFuncOpen;
    this.updateRefillOffer();
    this.updateVideoOffer();
    this.updateWeeklyPassLabels();
    this.fitWindow();
  }

  private updateRefillOffer(): void {
    const { parts } = this;
    const price = refillPrice();
    this.price = price;
    parts.diamond_value.string = `×${refillAmount()}`;
    parts.diamond_note.string = i18nManager.getLabel(price === 0 ? 'energy_gift' : 'energy_note', [
      resourceAmount(ResourceType.Power) + refillAmount(),
    ]);
    fade(parts.free_btn.node, price === 0);
    fade(parts.diamond_btn.node, price !== 0);
    parts.diamond_btn.interactable = price !== null;
    parts.fit_diamond.active = price !== null && price > 0;
    parts.price_label.string =
      price === null ? i18nManager.getLabel('energy_closed') : String(price);
  }

  private updateVideoOffer(): void {
    const { parts } = this;
    const row = refreshAndGetEnergyVideoRow();
    parts.video.active = row !== undefined && GameAdManager.instance.getHasVideoAd();
    if (!row) return;
    const left = getVideoGetNumber();
    const wait = videoCdCount(row);
    parts.video_value.string = `×${energyPerVideo()}`;
    const isReady = isCanGetByVideo();
    parts.video_icon.active = isReady;
    setGrey(parts.video_btn.node, !isReady);
    if (left > 0) {
      parts.count_label.string = i18nManager.getLabel('TC_TILI_SY', [left]);
      const offer = skipAdCard.isValid() ? 'store_free' : 'energy_watch';
      parts.video_btn_label.string =
        wait > 0 ? TickManager.formatTimeWithoutUnit(wait) : i18nManager.getLabel(offer);
    } else {
      // The row still has purchases left, so the player has reached the daily limit of videos.
      const key = purchasesLeft(row) > 0 ? 'energy_tomorrow' : 'energy_refill_in';
      const refill = TickManager.formatTimeWithoutUnit(secondsToRefresh(row));
      parts.count_label.string = i18nManager.getLabel(key, [refill]);
      parts.video_btn_label.string = i18nManager.getLabel('UI_shouqing');
    }
  }

  private updateWeeklyPassLabels(): void {
    const cards = StoreHotSaleController.instance;
    const isValid = cards.isWeeklyPassValid();
    fade(this.parts.week_label01.node, cards.isWeeklyPassOffered() && !isValid);
    fade(this.parts.week_label02, isValid);
  }

  /** Makes the window as high as its visible blocks. */
  private fitWindow(): void {
    const { panel, blocks } = this.parts;
    const shown = blocks.children.filter(({ active }) => active);
    const height = shown.reduce(
      (sum, block) => sum + block.height + GAP,
      TOP_MARGIN + BOTTOM_MARGIN - GAP,
    );
    if (height === this.height) return;
    this.height = height;
    resizePanel(panel, height);
    const y = height / 2 - TOP_MARGIN;
    if (blocks.wasVisibleLastFrame) tween(blocks).to(0.16, { y }, { easing: 'sineOut' }).start();
    else blocks.y = y;
    fadeInNewContent(blocks);
  }
}

const resourceAmount = (type: ResourceType): number =>
  PlayerManager.instance.userResData.getResourceByType(type);

function offerWeeklyPass(): void {
  SDKManager.Analytics.trackEvent('ad_fiveplus_click').flush();
  Entry.require(StoreHotSaleQuickViewController).showView({
    StoreCardView: StoreCardView.WeelyPass,
    triggerScene: WEEKLY_PASS_TRIGGER_SCENE.plusEnergy,
    entrence: WEEKLY_PASS_ENTRENCE.plusEnergyBubble,
  });
}
