import { isAtBoard } from '../../activities/pages';
import { PopupJudge } from '../../activities/popups/popup-judge';
import { popupHooks } from '../../activities/popups/ports';
import { type PopupTask, preloadWindows } from '../../activities/popups/show-view-task';
import { Entry } from '../../core/entry';
import type { StripView } from '../../tasks/strip/strip-view';
import type { PassCard } from '../model/pass-card';
import { ButterFlyUpgradeViewController } from '../window/dialog-controllers';
import { passWindowOf } from '../window/pass-card-view-controller';

/**
 * Celebrates a pass's new level in the pass window. The celebration waits until the player is on
 * the board that shows the pass's card, and the pop-up judge allows a window to open without a tap.
 */
export class LevelUpCelebration {
  private static readonly queued = new Set<LevelUpCelebration>();

  /** Opens the pass windows of all waiting level-ups, one after the other. */
  static readonly task: PopupTask = {
    urgency: 'owed',
    // Seconds from one celebration to the next. Levels come often when three passes run at once,
    // and the strip card shows the waiting rewards anyway.
    secondsBetweenShowings: 300,
    opensForBeginners: true,
    predicate() {
      // The player may have claimed the level's rewards already, and then there is nothing to
      // celebrate.
      for (const one of LevelUpCelebration.queued) if (!one.pass.hasNewLevel) one.cancelAndNotify();
      return LevelUpCelebration.queued.size > 0;
    },
    fits: () =>
      LevelUpCelebration.firstAtCurrentBoard !== undefined && !popupHooks.cantPopup.some(),
    async preload() {
      const { firstAtCurrentBoard } = LevelUpCelebration;
      const display = Entry.require(ButterFlyUpgradeViewController);
      return (
        !firstAtCurrentBoard || preloadWindows(passWindowOf(firstAtCurrentBoard.pass.name), display)
      );
    },
    async execute(onSeen) {
      const { firstAtCurrentBoard } = LevelUpCelebration;
      if (firstAtCurrentBoard) passWindowOf(firstAtCurrentBoard.pass.name).showView(true);
      onSeen();
      if (firstAtCurrentBoard) await passWindowOf(firstAtCurrentBoard.pass.name).untilClosed();
      if (LevelUpCelebration.queued.size > 0) PopupJudge.request('PassLevelTask');
    },
  };

  /**
   * Marks the pass's new level as seen and cancels its waiting celebrations. Called when the pass
   * window opens for any reason, because the window shows the new level.
   */
  static markSeenAndDismiss(pass: PassCard): void {
    pass.markLevelSeen();
    for (const one of LevelUpCelebration.queued) if (one.pass === pass) one.cancelAndNotify();
  }

  private static get firstAtCurrentBoard(): LevelUpCelebration | undefined {
    return [...LevelUpCelebration.queued].find((one) => isAtBoard(one.card.boardType));
  }

  constructor(
    private readonly card: StripView,
    private readonly pass: PassCard,
    private readonly onOver = () => {},
  ) {}

  get isQueued(): boolean {
    return LevelUpCelebration.queued.has(this);
  }

  /**
   * Requests a celebration if the pass has a level that the player hasn't seen. Call it when the
   * card joins the strip, because the level may be from an earlier session, and when points have
   * arrived at the card.
   */
  queueIfLevelUnseen(): void {
    if (this.isQueued || !this.pass.hasNewLevel) return;
    LevelUpCelebration.queued.add(this);
    // The open pass window already shows the new level.
    if (passWindowOf(this.pass.name).isViewVisible)
      LevelUpCelebration.markSeenAndDismiss(this.pass);
    else PopupJudge.request('PassLevelTask');
  }

  /** Called when the player taps the card before the celebration has begun. */
  openPassWindowToCelebrate(): void {
    passWindowOf(this.pass.name).showNewLevel();
  }

  cancel(): void {
    LevelUpCelebration.queued.delete(this);
  }

  private cancelAndNotify(): void {
    this.cancel();
    this.onOver();
  }
}
