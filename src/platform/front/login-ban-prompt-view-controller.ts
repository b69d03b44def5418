import { registered, timers } from '../../engine';
import { BaseViewController } from '../../ui';
import { type LoginBanPromptView, parseBan } from './login-ban-prompt-view';

/** Seconds between two questions to a server that names no time. */
const SHORTEST_WAIT = 5;

@registered('LoginBanPromptViewController')
export class LoginBanPromptViewController extends BaseViewController<LoginBanPromptView> {
  private endWait: (() => void) | null = null;

  /** Shows the ban, and settles when it is time to ask the server again. */
  waitForBanEnd(message: string): Promise<void> {
    this.showView(message);
    return new Promise((resolve) => {
      this.endWait = resolve;
      timers.delay(Math.max(parseBan(message).seconds, SHORTEST_WAIT), resolve);
    });
  }

  /** The countdown stood still meanwhile. */
  override onAppEnterForeground(): void {
    this.endWait?.();
  }
}
