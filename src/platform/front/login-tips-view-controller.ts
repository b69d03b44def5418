import { registered, timers } from '../../engine';
import { BaseViewController } from '../../ui';
import { PlatformManager } from '../platform-manager';
import { type LoginTip, type LoginTipsView, TipsType } from './login-tips-view';

/** Seconds until the game tries again by itself where not even this dialog can come. */
const WAIT_WITHOUT_VIEW = 5;

/** Tells the player why the login can't go on. */
@registered('LoginTipsViewController')
export class LoginTipsViewController extends BaseViewController<LoginTipsView> {
  private waiting: (() => void)[] = [];
  /** The player was quicker than the game, which had not given up yet. */
  private hasAnswered = false;

  /** Settles when the player wants to try again. Says what is wrong unless a tip does already. */
  async waitForRetry(): Promise<void> {
    const { hasAnswered } = this;
    this.hasAnswered = false;
    if (hasAnswered) return;
    await new Promise<void>((resolve) => {
      this.waiting.push(resolve);
      if (this.isViewVisible) return;
      this.showView(TipsType.InternetError, (_, ok) => {
        if (!ok) timers.delay(WAIT_WITHOUT_VIEW, resolve);
      });
    });
  }

  tryAgain(): void {
    // The page that is open now will always be too old: a new one has to be loaded.
    if (kindOf(this.view?.param) === TipsType.pbVersionLow) {
      PlatformManager.instance.platform?.restartGame();
    }
    this.hideView();
    this.hasAnswered = this.waiting.length === 0;
    for (const resolve of this.waiting.splice(0)) resolve();
  }
}

const kindOf = (tip: LoginTip | undefined): TipsType | undefined =>
  typeof tip === 'object' ? tip[0] : tip;
