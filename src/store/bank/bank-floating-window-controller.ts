import { isInBoard } from '../../activities/pages';
import { AudioPath } from '../../core/audio-path';
import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import { TickManager } from '../../core/tick-manager';
import { registered } from '../../engine';
import { isGuideRunning } from '../../guide/guide-gates';
import { BaseViewController } from '../../ui';
import type { BankProgress } from './bank-define';
import type { BankFloatingWindow } from './bank-floating-window';

/**
 * Seconds between two showings of the floating window, because it covers a corner of the order
 * strip.
 */
const MIN_INTERVAL = 180;

/**
 * A small window that appears from time to time and shows how the savings grow. It doesn't appear
 * when they reach an important amount, because the bank's card in the order strip shows that.
 */
@registered('BankFloatingWindowController')
export class BankFloatingWindowController extends BaseViewController<BankFloatingWindow> {
  override readonly sounds = [AudioPath.PACK_STAGE_CLAIM, AudioPath.PACK_STAGE_MOVE];
  /**
   * The savings that the window showed last; infinite until it has appeared once. Its number counts
   * up from there, because the window doesn't appear after every order.
   */
  savingValue = Infinity;
  private lastShowing = 0;

  protected override onGameStart(): void {
    EventManager.instance.addListener(
      EventName.BANK_PROGRESS_UPDATE,
      this.showWindowIfAllowed,
      this,
    );
  }

  private showWindowIfAllowed(progress?: BankProgress): void {
    if (!progress || progress.showWindow || !canCoverBoard()) return;
    if (TickManager.timestamp - this.lastShowing < MIN_INTERVAL) return;
    this.lastShowing = TickManager.timestamp;
    // The window loads in the background, because the player didn't ask for it.
    this.viewManager.preloadViewController(this).then(
      () => {
        if (canCoverBoard()) this.showView(progress);
      },
      () => {},
    );
  }
}

const canCoverBoard = (): boolean => isInBoard() && !isGuideRunning();
