import { VIEW_TIMEOUT } from '../ui/slow-load';
import type { GuideData } from './guide-data';
import type { TutorialViewController } from './tutorial-view-controller';

/** Seconds between two checks of the guide's current step. */
const LOOK_INTERVAL = 0.1;
/** If the target is missing for this many seconds, the overlay lets touches through to the game. */
const HIDE_AFTER = 1;

/** Everything that can block a step, with the seconds after which it ends the guide. */
const timeouts = {
  'the overlay is not open': 8,
  'the overlay failed to load': 0,
  'its effect does not end': 8,
  // After this time, a message has told the player that the window is late. The guide must end
  // then, so that the player can continue without the window.
  'its window does not open': VIEW_TIMEOUT,
  'it can no longer be done': 0,
  'its target is not on the screen': 3,
  'the player has turned to something else': 0,
} as const;

type Trouble = keyof typeof timeouts;

/**
 * Watches a step of a guide. Moves the overlay along with the step's targets, and reports when the
 * step can't be done. The guide then ends, so that the player is never trapped.
 */
export class StepWatch {
  private overlayState: 'awaited' | 'open' | 'failed' = 'awaited';
  /**
   * Number of open windows that belong to the step. If more windows are open, something else has
   * interrupted the step.
   */
  private windows: number;
  private sinceLook = 0;
  private trouble: Trouble | null = null;
  private troubleTime = 0;

  constructor(
    private readonly step: GuideData,
    private readonly overlay: TutorialViewController,
    isFirst: boolean,
  ) {
    // The window that the previous step has opened may still be loading. So any number of windows
    // is allowed until the target of this step is found.
    const isOnTheWay = step.configModel.force && !isFirst;
    this.windows = isOnTheWay ? Number.POSITIVE_INFINITY : this.countNonInterruptingWindows();
  }

  setOverlayResult(hasOpened: boolean): void {
    this.overlayState = hasOpened ? 'open' : 'failed';
  }

  /** Returns the reason if the guide has to end now, or else null. */
  update(delta: number): Trouble | null {
    this.sinceLook += delta;
    if (this.sinceLook < LOOK_INTERVAL) return null;
    const trouble = this.updateOverlayOrFindTrouble();
    // A single long frame, for example after the phone was locked, must not use up the whole time.
    const passed = Math.min(this.sinceLook, 2 * LOOK_INTERVAL);
    this.troubleTime = trouble === this.trouble ? this.troubleTime + passed : 0;
    this.trouble = trouble;
    this.sinceLook = 0;
    if (trouble === 'its target is not on the screen' && this.troubleTime >= HIDE_AFTER) {
      this.overlay.shown?.hideAndPassTouches();
    }
    return trouble && this.troubleTime >= timeouts[trouble] ? trouble : null;
  }

  private updateOverlayOrFindTrouble(): Trouble | null {
    const { step, overlay, overlayState } = this;
    if (overlayState === 'failed') return 'the overlay failed to load';
    if (overlayState === 'awaited' || !overlay.shown) return 'the overlay is not open';
    const { interruptingWindowCount, isAnyViewPending: isLoading } = overlay.viewManager;
    const windows = this.countNonInterruptingWindows();
    if (interruptingWindowCount > 0 || (windows > this.windows && !step.isOutcomePending)) {
      if (!step.configModel.force) return 'the player has turned to something else';
      // The window has opened without a tap, such as the chest of a late payment. The guide
      // continues when it is closed.
      overlay.shown.hideAndPassTouches();
      return null;
    }
    // A window that is still loading gets more time, so that a slow network doesn't end a new
    // player's guide.
    if (step.isOutcomePending) {
      overlay.shown.hideButBlockTouches();
      return isLoading ? 'its window does not open' : 'its effect does not end';
    }
    overlay.shown.showAtTargets(step.measureTargets());
    if (!step.canBeDone) return 'it can no longer be done';
    if (!step.isTargetReady) {
      return isLoading ? 'its window does not open' : 'its target is not on the screen';
    }
    this.windows = windows;
    return null;
  }

  /**
   * Returns the number of open windows without those that interrupt the game, such as a chest or a
   * question. These belong to no step.
   */
  private countNonInterruptingWindows(): number {
    const { showingMaskCount, interruptingWindowCount } = this.overlay.viewManager;
    return showingMaskCount - interruptingWindowCount;
  }
}
