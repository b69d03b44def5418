/*
 * Shows the box on offer with two ways to get it, a video or diamonds, and how many of each are
 * left today. It keeps no state of its own: taps go to `videoChest`, which changes the counters
 * and dispatches an event, and the listener for that event shows the reward and redraws the window
 * from the model. Changes in ads or in open activities redraw it too.
 */
import { showItemWithDetailTap } from '../../board/model/item-sprites';
import { AudioPath } from '../../core/audio-path';
import { EventName } from '../../core/event-name';
import { i18nManager } from '../../core/i18n-manager';
import { Label, registered, Sprite, setGrey, strayTaps, tween, uiSound } from '../../engine';
import { FunctionsUtils } from '../../player/functions-utils';
import type { pbMsg } from '../../protocol/messages';
import { BaseView, PLButton, pulseOnce } from '../../ui';
import { CardController } from '../model/card-controller';
import { videoChest } from './video-chest';

@registered('VideoChestView')
export class VideoChestView extends BaseView<undefined> {
  private readonly parts = this.needs({
    box: Sprite,
    note: Label,
    video_btn: PLButton,
    buy_btn: PLButton,
    price: Label,
    videos_left: Label,
    purchases_left: Label,
  });

  override viewPrefabDirectory(): string {
    return 'remote/-card/videochest';
  }

  protected override onInit(): void {
    const { video_btn, buy_btn, videos_left, purchases_left } = this.parts;
    // A tap on a grey button makes the text below it pulse, because that text explains why the
    // button is grey.
    video_btn.onTouchEnd = () =>
      videoChest.canWatch ? void videoChest.earnBoxByVideo() : pulseOnce(videos_left.node);
    // Only sold-out boxes turn this tap into a pulse. A player who is short of diamonds still gets
    // through to `buy`, where `payOrExplain` decides.
    buy_btn.onTouchEnd = () =>
      videoChest.purchasesLeft > 0 ? void videoChest.buy() : pulseOnce(purchases_left.node);
    this.addEventListener(EventName.CARD_VIDEO_CHEST_CHANGE, this.showReceivedBox);
    this.addEventListener(EventName.AD_STATUS_CHANGE, this.updateView);
    // A season that opens or closes can change which box is on offer.
    this.addEventListener(EventName.ACTIVITY_OPEN_STATUS_CHANGE, this.updateView);
  }

  protected override onOpen(): void {
    const { box } = this.parts;
    uiSound.play(AudioPath.CHEST_APPEAR);
    tween(box.node.setScale(0.4)).to(0.45, { scale: 1 }, { easing: 'backOut' }).start();
    this.updateView();
  }

  private showReceivedBox(box: readonly pbMsg.RewardItem[]): void {
    // The next box costs more. The player may still be tapping before the chest appears, so taps on
    // the button are ignored for a moment.
    strayTaps.noteSurprise(this.parts.buy_btn.node);
    FunctionsUtils.showFullScreenRewardViewWithPbData(box);
    this.updateView();
  }

  private updateView(): void {
    const { box, note, video_btn, buy_btn, price, videos_left, purchases_left } = this.parts;
    const { canWatch, boxItemId, videosLeft, purchasesLeft } = videoChest;
    showItemWithDetailTap(box, boxItemId);
    const hasAll = CardController.instance.hasAllCardsOf(boxItemId);
    note.string = i18nManager.getLabel(hasAll ? 'card_chest_spare' : 'card_chest_note');
    setGrey(video_btn.node, !canWatch);
    setGrey(buy_btn.node, purchasesLeft === 0);
    // `??` instead of `||` keeps a price of 0 visible; the dash appears only when there is no next
    // price.
    price.string = String(videoChest.nextBoxPrice ?? '—');
    // There are three cases. With 2 left but no video ready, the text says that there is no video;
    // with 2 left and a video ready, it shows the count; with 0 left, it uses the text for
    // tomorrow.
    videos_left.string =
      videosLeft > 0 && !canWatch
        ? i18nManager.getLabel('card_chest_no_video')
        : leftToday(videosLeft);
    purchases_left.string = leftToday(purchasesLeft);
  }
}

const leftToday = (count: number): string =>
  i18nManager.getLabel(count > 0 ? 'card_chest_left' : 'card_chest_tomorrow', [count]);
