import { Logger } from '../../core/logger';
import { PromiseError } from '../../core/promise-error';
import { registered, timers } from '../../engine';
import { withWaitingScreen } from '../../player/with-waiting-screen';
import { AnswerViewController } from '../../ui';
import { withHostTimeout } from '../hosts/host-call';
import { FinalLoginError, renewLogin } from '../login/renew-login';
import { SDKManager } from '../sdk-manager';
import type { AuthorizeView } from './authorize-view';

/**
 * Seconds to wait for the host's reply. After that, the first attempt to log in fails. The second
 * attempt continues, but no longer blocks the screen.
 */
const HOST_TIMEOUT = 15;

/** Renews the login of a mini-game whose session at the host has run out. */
@registered('AuthorizeViewController')
export class AuthorizeViewController extends AnswerViewController<AuthorizeView, true> {
  private running: Promise<void> | null = null;

  /**
   * Renews the login without the player's help. If that fails, the player is asked to log in. Calls
   * at the same time share one login. `wrapFirstTry` wraps the first attempt, for example in a
   * waiting screen, because the player sees nothing of this attempt.
   */
  login(wrapFirstTry: (login: Promise<void>) => Promise<void> = (login) => login): Promise<void> {
    this.running ??= wrapFirstTry(withHostTimeout(HOST_TIMEOUT, renewLoginThroughHost()))
      .catch(async (error: unknown) => {
        Logger.warn('The login could not be renewed:', error);
        if (error instanceof FinalLoginError) throw error;
        if (!(await this.ask(undefined))) throw new FinalLoginError('The player will not log in.');
        // The host may be asking the player for a password. So only the waiting screen has a time
        // limit, and not the login.
        const login = renewLoginThroughHost();
        await withWaitingScreen(timers.withTimeout(HOST_TIMEOUT, login));
        await login;
      })
      .finally(() => {
        this.running = null;
      });
    return this.running;
  }
}

async function renewLoginThroughHost(): Promise<void> {
  const agent = SDKManager.Login.anyAgent();
  if (!agent) throw new PromiseError('No login agent.');
  await renewLogin(agent, await agent.login());
}
