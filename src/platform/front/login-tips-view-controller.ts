import { registered, timers } from '../../engine';
import { BaseViewController } from '../../ui';
import { kindOf, type LoginTipsView, TipsType } from './login-tips-view';

/**
 * Seconds that the dialog itself may take to appear. It is among the first things that the game
 * loads, so it is usually there at once.
 */
const DIALOG_TIMEOUT = 5;

/** Tells the player why the login can't continue. */
@registered('LoginTipsViewController')
export class LoginTipsViewController extends BaseViewController<LoginTipsView> {
  /**
   * Callbacks of all steps that wait for the player to try again. Several steps of the start may
   * have failed at the same time.
   */
  private retryWaiters: (() => void)[] = [];
  /**
   * Whether the player has tapped the button to try again before anything was waiting for that tap.
   */
  private hasAnswered = false;

  /**
   * Shows a message about the network, unless the dialog is open already, and waits until the
   * player wants to try again. If only the network was the problem, the wait also ends when
   * `networkBack` resolves. Returns false if the dialog can't be shown.
   */
  async tryShowUntilRetry(networkBack?: Promise<void>): Promise<boolean> {
    const { hasAnswered } = this;
    this.hasAnswered = false;
    if (hasAnswered) return true;
    return new Promise<boolean>((resolve) => {
      const answer = () => resolve(true);
      this.retryWaiters.push(answer);
      void networkBack?.then(() => {
        const isLine = kindOf(this.view?.param) === TipsType.InternetError;
        if (isLine && this.retryWaiters.includes(answer)) this.closeAndRetry();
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

  closeAndRetry(): void {
    this.hideView();
    this.hasAnswered = this.retryWaiters.length === 0;
    for (const resolve of this.retryWaiters.splice(0)) resolve();
  }
}
