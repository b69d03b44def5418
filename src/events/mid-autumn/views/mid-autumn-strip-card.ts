/*
 * Shows on an entrance card how many items wait for the mini board. The number is read from the
 * player's record at each update, so the card itself only keeps a count of flights. A gain raises
 * that count and sends the item's picture to the rabbit. The landing lowers it again, and only
 * then can the card be redrawn.
 */
import { isAtBoard } from '../../../activities/pages';
import { PopupJudge } from '../../../activities/popups/popup-judge';
import { loadItemSprite } from '../../../board/model/item-sprites';
import { AudioPath } from '../../../core/audio-path';
import { Entry } from '../../../core/entry';
import { EventName } from '../../../core/event-name';
import { fade, Label, Node, type Point, Sprite, tween } from '../../../engine';
import { PassEntranceView } from '../../../passcard/entrance/pass-strip-card';
import { passOf } from '../../../passcard/model/pass-card-controller';
import { preloadSounds, pulseOnce } from '../../../ui';
import type { ShownChange } from '../../../ui/status/status-bar-view-controller';
import { flyItemToEntrance } from '../../common/item-fly-in';
import { MidAutumnController } from '../mid-autumn-controller';
import { MidAutumnActivityViewController } from '../mid-autumn-windows';

const waiting = () => MidAutumnController.instance.userMiniBoardData.unclaimedData;

/**
 * The event's card in the row of order cards. It shows the progress of the pass, and a rabbit that
 * catches the earned moons. A tap opens the mini board.
 */
export class MidAtumEntrance extends PassEntranceView {
  protected readonly pass = passOf('midAutumn');
  private readonly parts = this.needs({ rabbit: Node, light: Sprite, redDot: Node, count: Label });
  /**
   * Moons that the player already has, but that are still flying to the card. The card isn't
   * updated meanwhile.
   */
  private flyingMoons = 0;

  protected override onInit(): void {
    super.onInit();
    preloadSounds(AudioPath.SET_COMPLETED);
    this.addEventListener(EventName.MID_AUTUMN_JOIN_BOARD, this.updateView);
  }

  override updateView(): void {
    if (this.flyingMoons > 0) return;
    super.updateView();
    const { count } = waiting();
    fade(this.parts.redDot, count > 0);
    // At 0 the label keeps its last number while the badge fades out. 120 waiting items show as
    // 99.
    if (count > 0) this.parts.count.string = String(Math.min(count, 99));
  }

  protected override onTap(): void {
    Entry.require(MidAutumnActivityViewController).showView();
  }

  protected override animateGain({ animationPoint }: Partial<ShownChange>): void {
    this.flyingMoons++;
    this.strip.bringIntoView(this);
    void this.flyMoon(animationPoint).then(() => {
      // Must come before the celebration, whose updateView returns early while the count is above
      // 0. With two moons in the air, the first landing goes from 2 to 1 and changes no number;
      // the second reaches 0 and shows the current one.
      this.flyingMoons--;
      if (!this.isValid()) return;
      this.celebrateMoonArrival();
      this.onLevelRisen();
      PopupJudge.request('MidAutumnBoardTask');
    });
  }

  private async flyMoon(from: Point | undefined): Promise<void> {
    // A failed load becomes null, because a rejection would skip the callback in animateGain and
    // leave flyingMoons above 0, which blocks later updates.
    const frame = await loadItemSprite(waiting().firstItemId ?? '').catch(() => null);
    // Skips only the flight: the promise still resolves, so a card that is still valid shows the
    // gain at once.
    if (!from || !this.isValid() || !isAtBoard(this.boardType)) return;
    const { rabbit, light } = this.parts;
    await flyItemToEntrance(frame, from, rabbit, AudioPath.SET_COMPLETED, light.frame);
  }

  private celebrateMoonArrival(): void {
    const { rabbit, redDot } = this.parts;
    this.updateView();
    pulseOnce(redDot);
    tween(rabbit)
      .by(0.18, { y: 26, angle: -10 }, { easing: 'sineOut' })
      .by(0.2, { y: -26, angle: 10 }, { easing: 'sineIn' })
      .start();
  }
}
