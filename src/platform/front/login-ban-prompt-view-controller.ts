import { registered, timers } from '../../engine';
import { BaseViewController } from '../../ui';
import { type LoginBanPromptView, parseBan } from './login-ban-prompt-view';

/**
 * Shortest time in seconds before the server is asked again, even if it says that the ban ends
 * sooner, or doesn't say when.
 */
const SHORTEST_WAIT = 5;

@registered('LoginBanPromptViewController')
export class LoginBanPromptViewController extends BaseViewController<LoginBanPromptView> {
  private endWait: (() => void) | null = null;

  /** Shows the ban, and resolves when it is time to ask the server again. */
  waitOutBan(message: string): Promise<void> {
    this.showView(message);
    return new Promise((resolve) => {
      this.endWait = resolve;
      timers.delay(Math.max(parseBan(message).seconds, SHORTEST_WAIT), resolve);
    });
  }

  /**
   * Ends the wait when the game returns to the foreground, because the countdown has stood still in
   * the background.
   */
  override onAppEnterForeground(): void {
    this.endWait?.();
  }
}
