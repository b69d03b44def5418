import { tunables } from '../../../config/tunables';
import { withoutCountingAsPlay } from '../../../core/acts';
import { AudioPath } from '../../../core/audio-path';
import { Entry } from '../../../core/entry';
import { TickManager } from '../../../core/tick-manager';
import { tip } from '../../../core/tips-manager';
import { fade, Label, Node, tween } from '../../../engine';
import { GuideTrigger } from '../../../guide/guide-trigger';
import { StripView } from '../../../tasks/strip/strip-view';
import { PLButton, playSoundIfPageUncovered } from '../../../ui';
import { isMainBoardWatched } from '../main-board';
import { WorkshopController } from '../workshop-controller';
import {
  WorkshopSettleViewController,
  WorkshopTaskOpenTipViewController,
} from '../workshop-windows';

const SWING = [18, -15, 10, -5, 0];

/**
 * A bell in the row of order cards. It appears between two shifts of the workshop, and opens the
 * next shift by itself or at a tap.
 */
export class WorkshopTaskWaitView extends StripView {
  private readonly event = WorkshopController.instance;
  private readonly parts = this.needs({
    click_btn: PLButton,
    bell: Node,
    tipOpenSoon: Node,
    tipClickOpen: Node,
    countdownLabel: Label,
  });
  /**
   * Seconds until the next shift opens by itself, once the workshop has reloaded. The countdown
   * runs only while the player looks at the board.
   */
  private countdown = tunables.shiftCountdown;

  protected override onInit(): void {
    this.parts.click_btn.onTouchEnd = () => this.showResultOrOpenShift();
    this.eachSecond(() => this.countDownOrOpenShift());
    this.updateView();
  }

  override updateView(): void {
    const { tipOpenSoon, tipClickOpen, countdownLabel } = this.parts;
    const data = this.event.workshopData;
    const { canOpenShiftEarly } = this.event;
    fade(tipClickOpen, canOpenShiftEarly);
    fade(tipOpenSoon, !canOpenShiftEarly);
    const left = data.isTaskLoading() ? data.taskLoadInterval : this.countdown;
    countdownLabel.string = TickManager.formatTimeWithoutUnit(left);
  }

  private countDownOrOpenShift(): void {
    if (!this.event.isBetweenShifts) {
      void this.strip.refreshTempViews();
      return;
    }
    // Tries to start a guide, but only if nothing else holds up the countdown. A guide that has
    // started holds it up, too.
    const isHeldUp = !this.isCountdownAllowed() || GuideTrigger.run('WorkshopGuideChecker');
    if (isHeldUp) this.countdown = tunables.shiftCountdown;
    else if (--this.countdown > 0) {
      if (this.countdown === tunables.shiftCountdown - 1) this.strip.bringIntoView(this);
      this.ringBell();
    } else if (withoutCountingAsPlay(() => this.event.tryOpenTask())) return;
    this.updateView();
  }

  /**
   * Whether the countdown to the next shift may run. The result of the last shift comes first.
   */
  private isCountdownAllowed(): boolean {
    const data = this.event.workshopData;
    return data.isTaskPrepare() && !data.needSettle() && isMainBoardWatched();
  }

  private ringBell(): void {
    playSoundIfPageUncovered(this, AudioPath.WORKSHOP_BELL);
    const motion = tween(this.parts.bell);
    for (const angle of SWING) motion.to(0.14, { angle }, { easing: 'sineInOut' });
    motion.start();
  }

  private showResultOrOpenShift(): void {
    const data = this.event.workshopData;
    if (data.needSettle()) Entry.require(WorkshopSettleViewController).showView();
    else if (!data.isTaskLoading()) this.event.tryOpenTask();
    else if (this.event.canOpenShiftEarly)
      Entry.require(WorkshopTaskOpenTipViewController).showView();
    else tip('workshop_no_early');
  }
}
