import { isAtBoard } from '../../activities/pages';
import { PopupJudge } from '../../activities/popups/popup-judge';
import { popupHooks } from '../../activities/popups/ports';
import { loadWindows, type PopupTask } from '../../activities/popups/show-view-task';
import { Entry } from '../../core/entry';
import type { StripView } from '../../tasks/strip/strip-view';
import type { PassCard } from '../model/pass-card';
import { ButterFlyUpgradeViewController } from '../window/dialog-controllers';
import { passWindowOf } from '../window/pass-card-view-controller';

/** Holds a new level back until the judge lets it be celebrated over the card's board. */
export class LevelUpWait {
  private static readonly waiting = new Set<LevelUpWait>();

  /** Celebrates them one by one. */
  static readonly task: PopupTask = {
    urgency: 'owed',
    // With three passes at once, levels come often; the card tells of their rewards meanwhile.
    distance: 300,
    skipsGuideGates: true,
    predicate() {
      // The player may have been quicker, and claimed it.
      for (const one of LevelUpWait.waiting) if (!one.pass.hasNewLevel) one.end();
      return LevelUpWait.waiting.size > 0;
    },
    fits: () => LevelUpWait.next !== undefined && !popupHooks.cantPopup.some(),
    async preload() {
      const { next } = LevelUpWait;
      const display = Entry.require(ButterFlyUpgradeViewController);
      return !next || loadWindows(passWindowOf(next.pass.name), display);
    },
    async execute(onSeen) {
      const { next } = LevelUpWait;
      next?.celebrate();
      onSeen();
      if (next) await passWindowOf(next.pass.name).untilClosed();
      if (LevelUpWait.waiting.size > 0) PopupJudge.request('PassLevelTask');
    },
  };

  /** The window of this pass has opened, by whatever way: the player sees the level there. */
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
   * For a card that shows the present level: when it comes into the strip, as the level may be older, and
   * when points have arrived there.
   */
  queueNewLevel(): void {
    if (this.isWaiting || !this.pass.hasNewLevel) return;
    LevelUpWait.waiting.add(this);
    // Who has opened the window meanwhile sees the level there.
    if (passWindowOf(this.pass.name).isViewVisible) LevelUpWait.dismissLevelUp(this.pass);
    else PopupJudge.request('PassLevelTask');
  }

  celebrate(): void {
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
