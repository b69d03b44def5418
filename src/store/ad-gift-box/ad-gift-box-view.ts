import { i18nManager } from '../../core/i18n-manager';
import { TickManager } from '../../core/tick-manager';
import { fadeInNewContent, Label, Node, Prefab, registered, Skeleton } from '../../engine';
import { UserPayType } from '../../platform/ads/ad-define';
import { GameAdManager } from '../../platform/ads/game-ad-manager';
import { skipAdCard } from '../../platform/ads/ports';
import { mergeRewardsForDisplay } from '../../player/reward-tables';
import { BaseView, PLButton, pulseOnce } from '../../ui';
import { lineUpRewards } from '../../ui/reward/reward-line';
import { AdGiftBoxController } from './ad-gift-box-controller';
import { AdGiftBoxItem } from './ad-gift-box-item';
import type { AdGiftShowType } from './ad-gift-box-view-controller';

/** Seconds between two steps of the running lights. */
const BLINK_INTERVAL = 0.4;

/** The window of the gift boxes: a little cinema with six boxes on its stage. */
@registered('AdGiftBoxView')
export class AdGiftBoxView extends BaseView<AdGiftShowType> {
  private readonly parts = this.needs({
    GoodGifts: Skeleton,
    items: Node,
    reward: Prefab,
    reward_layout: Node,
    lights: Node,
    slogan: Label,
    time_label: Label,
    click_mask: Node,
    click_hide_mask: PLButton,
  });
  private boxes: readonly AdGiftBoxItem[] = [];
  /**
   * The list of boxes that the window shows. Each new offer creates a new list, so a different list
   * means a new offer.
   */
  private shownBoxes: AdGiftBoxController['boxes'] | null = null;
  private blinks = 0;

  override viewPrefabDirectory(): string {
    return 'remote/adgift';
  }

  protected override onInit(): void {
    const { items, reward, click_hide_mask } = this.parts;
    this.boxes = items.children.map((node, index) => {
      const box = new AdGiftBoxItem(reward, () => void this.openBoxByVideo(box, index));
      this.addChildView(box).bindNode(node);
      return box;
    });
    click_hide_mask.onTouchEnd = () => this.close();
    this.eachSecond(() => this.isActive() && this.refresh());
    this.loopCall(0, BLINK_INTERVAL, () => this.isActive() && this.shiftDarkBulbs());
  }

  protected override onOpen(): void {
    const { click_hide_mask, GoodGifts, slogan } = this.parts;
    const isFree = skipAdCard.isValid();
    slogan.string = i18nManager.getLabel(isFree ? 'ad_gift_slogan_free' : 'ad_gift_slogan');
    click_hide_mask.node.active = GameAdManager.instance.getPayType() === UserPayType.UnPayUser;
    void GoodGifts.playOnce('Show', 'NormalIdle1');
    this.showOffer();
    this.refresh();
  }

  private showOffer(): void {
    const rules = AdGiftBoxController.instance;
    this.shownBoxes = rules.boxes;
    for (const [index, box] of this.boxes.entries()) {
      const saved = rules.boxes[index];
      box.node.active = saved !== undefined;
      if (saved) box.showState(saved.state, rules.getRewardByModelId(saved.id));
    }
    const all = rules.randomRewards.flatMap((id) => rules.getRewardByModelId(id) ?? []);
    const preview = mergeRewardsForDisplay(all).sort((a, b) => a.type - b.type);
    lineUpRewards(this.parts.reward_layout, this.parts.reward, preview);
  }

  private refresh(): void {
    const { boxes, isRunning, interval } = AdGiftBoxController.instance;
    const { click_mask, items, time_label } = this.parts;
    // Whether a box on the screen is outdated: when a video ends late, its box is opened without
    // notifying this window.
    const isBehind = this.boxes.some((box, index) => box.isOpen !== !!boxes[index]?.state);
    if (boxes !== this.shownBoxes || (isBehind && !click_mask.active)) {
      this.showOffer();
      fadeInNewContent(items);
    }
    time_label.string = isRunning
      ? TickManager.formatActivityButtonTime(interval)
      : i18nManager.getLabel('ad_gift_over');
    for (const box of this.boxes) box.isButtonColored = isRunning;
  }

  private async openBoxByVideo(box: AdGiftBoxItem, index: number): Promise<void> {
    const rules = AdGiftBoxController.instance;
    if (!rules.isRunning) {
      pulseOnce(this.parts.time_label.node);
      return;
    }
    const reward = await rules.openBoxByVideo(index);
    if (!reward || !this.isValid()) return;
    const { click_mask, GoodGifts } = this.parts;
    click_mask.active = true;
    void GoodGifts.playOnce('Hop', 'NormalIdle1');
    await box.animateOpening(reward);
    if (this.isValid()) click_mask.active = false;
  }

  /**
   * Lets the lights run round the sign: every third bulb is dark, and the dark ones shift by one
   * each time.
   */
  private shiftDarkBulbs(): void {
    this.blinks++;
    for (const [index, light] of this.parts.lights.children.entries()) {
      light.opacity = index % 3 === this.blinks % 3 ? 70 : 255;
    }
  }
}
