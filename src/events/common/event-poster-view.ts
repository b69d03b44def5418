/*
 * Fills a poster window from what the controller's `content()` returns: texts go to labels by node
 * name, rewards to the goods row. The row is bound once in `onInit` and filled in `onOpen`. The
 * button closes the window, then tells the controller.
 */
import { AudioPath } from '../../core/audio-path';
import { Label, registered, uiSound } from '../../engine';
import { GiftBoxGoods } from '../../store/gift-packs/gift-box-goods';
import { PLButton } from '../../ui';
import { throwConfetti } from '../../ui/reward/celebration';
import type { EventPosterViewController } from './event-poster-view-controller';
import { EventView } from './event-view';

/**
 * The view for prefabs that were made with `ruleWindow` or `eventAnnouncementWindow` of the prefab
 * kit.
 */
@registered('EventPosterView')
export class EventPosterView extends EventView {
  declare viewController: EventPosterViewController;
  private readonly parts = this.needs({ ok_btn: PLButton });
  /**
   * Stays null if the prefab has no `goods_layer`, and `onOpen` then shows no rewards.
   */
  private goods: GiftBoxGoods | null = null;

  protected override onInit(): void {
    super.onInit();
    const row = this.getNodeWithName('goods_layer');
    if (row) {
      this.goods = this.addChildView(new GiftBoxGoods());
      this.goods.bindNode(row);
    }
    // A tap that comes while the window isn't visible neither closes nor confirms.
    this.parts.ok_btn.onTouchEnd = () => {
      if (!this.viewController.isViewVisible) return;
      this.close();
      this.viewController.onConfirm();
    };
  }

  /**
   * Names without a matching label are skipped. Without a `confetti` node, a celebration plays no
   * sound either.
   */
  protected override onOpen(): void {
    super.onOpen();
    const content = this.viewController.content();
    const { labels = {}, rewards = [], leadsToChest = false, isCelebration } = content;
    this.viewOptions.shadeStays = leadsToChest;
    for (const [name, text] of Object.entries(labels)) {
      const label = this.getComponentWithName(name, Label);
      if (label) label.string = text;
    }
    this.goods?.showGoods(rewards);
    this.goods?.popIn();
    const confetti = isCelebration && this.getNodeWithName('confetti');
    if (!confetti) return;
    throwConfetti(confetti);
    uiSound.play(AudioPath.PB_LEVEL_SHOW);
  }
}
