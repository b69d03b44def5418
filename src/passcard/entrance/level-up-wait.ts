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
 * Delays the celebration of a pass's new level until the player is on the board that shows the
 * pass's card, and the pop-up judge allows a window to open without a tap.
 */
export class LevelUpWait {
  private static readonly waiting = new Set<LevelUpWait>();

  /** Opens the pass windows of all waiting level-ups, one after the other. */
  static readonly task: PopupTask = {
    urgency: 'owed',
    // Seconds from one celebration to the next. Levels come often when three passes run at once,
    // and the strip card shows the waiting rewards anyway.
    distance: 300,
    opensForBeginners: true,
    predicate() {
      // The player may have claimed the level's rewards already, and then there is nothing to
      // celebrate.
      for (const one of LevelUpWait.waiting) if (!one.pass.hasNewLevel) one.end();
      return LevelUpWait.waiting.size > 0;
    },
    fits: () => LevelUpWait.next !== undefined && !popupHooks.cantPopup.some(),
    async preload() {
      const { next } = LevelUpWait;
      const display = Entry.require(ButterFlyUpgradeViewController);
      return !next || preloadWindows(passWindowOf(next.pass.name), display);
    },
    async execute(onSeen) {
      const { next } = LevelUpWait;
      next?.openPassWindow();
      onSeen();
      if (next) await passWindowOf(next.pass.name).untilClosed();
      if (LevelUpWait.waiting.size > 0) PopupJudge.request('PassLevelTask');
    },
  };

  /**
   * Marks the pass's new level as seen and cancels its waiting celebrations. Called when the pass
   * window opens for any reason, because the window shows the new level.
   */
  static dismissLevelUp(pass: PassCard): void {
    pass.markLevelSeen();
    for (const one of LevelUpWait.waiting) if (one.pass === pass) one.end();
  }

  private static get next(): LevelUpWait | undefined {
    return [...LevelUpWait.waiting].find((one) => isAtBoard(one.card.boardType));
  }

  constructor(
    private readonly card: StripView,
    private readonly pass: PassCard,
    private readonly onOver = () => {},
  ) {}

  get isWaiting(): boolean {
    return LevelUpWait.waiting.has(this);
  }

  /**
   * Requests a celebration if the pass has a level that the player hasn't seen. Call it when the
   * card joins the strip, because the level may be from an earlier session, and when points have
   * arrived at the card.
   */
  queueNewLevel(): void {
    if (this.isWaiting || !this.pass.hasNewLevel) return;
    LevelUpWait.waiting.add(this);
    // The open pass window already shows the new level.
    if (passWindowOf(this.pass.name).isViewVisible) LevelUpWait.dismissLevelUp(this.pass);
    else PopupJudge.request('PassLevelTask');
  }

  openPassWindow(): void {
    passWindowOf(this.pass.name).showView(true);
  }

  stop(): void {
    LevelUpWait.waiting.delete(this);
  }

  private end(): void {
    this.stop();
    this.onOver();
  }
}
