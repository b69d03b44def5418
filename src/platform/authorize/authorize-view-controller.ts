import { Logger } from '../../core/logger';
import { PromiseError } from '../../core/promise-error';
import { registered } from '../../engine';
import { whileWaiting } from '../../player/while-waiting';
import { AnswerViewController } from '../../ui';
import { LoginOver, renewLogin } from '../login/renew-login';
import { SDKManager } from '../sdk-manager';
import type { AuthorizeView } from './authorize-view';

/** Renews the login of a mini-game whose session at the host has run out. */
@registered('AuthorizeViewController')
export class AuthorizeViewController extends AnswerViewController<AuthorizeView, true> {
  private running: Promise<void> | null = null;

  /** The player is asked only when it fails without them. Callers at the same time share one login. */
  login(): Promise<void> {
    this.running ??= logInAtHost()
      .catch(async (error: unknown) => {
        Logger.warn('The login could not be renewed:', error);
        if (error instanceof LoginOver) throw error;
        if (!(await this.ask(undefined))) throw new LoginOver('The player will not log in.');
        await whileWaiting(logInAtHost());
      })
      .finally(() => {
        this.running = null;
      });
    return this.running;
  }
}

async function logInAtHost(): Promise<void> {
  const agent = SDKManager.Login.anyAgent();
  if (!agent) throw new PromiseError('No login agent.');
  await renewLogin(agent, await agent.login());
}
