import { registered, timers } from '../../engine';
import { BaseViewController } from '../../ui';
import { PlatformManager } from '../platform-manager';
import { type LoginTip, type LoginTipsView, TipsType } from './login-tips-view';

/** Seconds for which the player waits for the dialog itself. It is loaded ahead, if anything is. */
const DIALOG_TIMEOUT = 5;

/** Tells the player why the login can't go on. */
@registered('LoginTipsViewController')
export class LoginTipsViewController extends BaseViewController<LoginTipsView> {
  /** Several steps of the start may have failed side by side. */
  private retryWaiters: (() => void)[] = [];
  /** The player was quicker than the game, which had not given up yet. */
  private hasAnswered = false;

  /**
   * Settles when the player wants to try again, or with `lineBack` if nothing but the line was wrong. Says
   * what is wrong unless a tip does already. Returns false when the dialog can't come.
   */
  async waitForRetry(networkBack?: Promise<void>): Promise<boolean> {
    const { hasAnswered } = this;
    this.hasAnswered = false;
    if (hasAnswered) return true;
    return new Promise<boolean>((resolve) => {
      const answer = () => resolve(true);
      this.retryWaiters.push(answer);
      void networkBack?.then(() => {
        const isLine = kindOf(this.view?.param) === TipsType.InternetError;
        if (isLine && this.retryWaiters.includes(answer)) this.tryAgain();
      });
      const giveUp = () => {
        if (this.view?.isActive() || !this.retryWaiters.includes(answer)) return;
        this.retryWaiters = this.retryWaiters.filter((one) => one !== answer);
        this.hideView();
        resolve(false);
      };
      if (!this.isViewVisible) this.showView(TipsType.InternetError, giveUp);
      timers.delay(DIALOG_TIMEOUT, giveUp);
    });
  }

  tryAgain(): void {
    // What is open now will always be too old.
    if (kindOf(this.view?.param) === TipsType.pbVersionLow) {
      const { platform } = PlatformManager.instance;
      if (platform.isUpdatedByStore()) platform.exitGame();
      else platform.restartGame();
    }
    this.hideView();
    this.hasAnswered = this.retryWaiters.length === 0;
    for (const resolve of this.retryWaiters.splice(0)) resolve();
  }
}

const kindOf = (tip: LoginTip | undefined): TipsType | undefined =>
  typeof tip === 'object' ? tip[0] : tip;
