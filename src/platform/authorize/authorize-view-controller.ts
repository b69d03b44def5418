import { Logger } from '../../core/logger';
import { PromiseError } from '../../core/promise-error';
import { registered } from '../../engine';
import { PlayerManager } from '../../player/player-manager';
import { pbMsg } from '../../protocol/messages';
import { AnswerViewController } from '../answer-view-controller';
import { whileWaiting } from '../pay/place-order';
import { SDKManager } from '../sdk-manager';
import type { AuthorizeView } from './authorize-view';

/** The player has closed the window: asking again would be a nuisance. */
export class LoginDeclined extends PromiseError {}

/** Renews the login of a mini-game whose session at the host has run out. */
@registered('AuthorizeViewController')
export class AuthorizeViewController extends AnswerViewController<AuthorizeView, true> {
  private running: Promise<void> | null = null;

  /** The player is asked only when it fails without them. Callers at the same time share one login. */
  login(): Promise<void> {
    this.running ??= renewLogin()
      .catch(async (error: unknown) => {
        Logger.warn('The login could not be renewed:', error);
        if (!(await this.ask(undefined))) throw new LoginDeclined('The player will not log in.');
        await whileWaiting(renewLogin());
      })
      .finally(() => {
        this.running = null;
      });
    return this.running;
  }
}

async function renewLogin(): Promise<void> {
  const agent = SDKManager.Login.anyAgent();
  if (!agent) throw new PromiseError('No login agent.');
  const proof = await agent.login();
  const { response } = await agent.serverLoginRequest(proof).sendAsync();
  const login = response?.takeResponsePart(pbMsg.NsUserLogin);
  if (!login?.isSuccess) throw new PromiseError('The server has refused the login.');
  if (login.content.uid !== PlayerManager.instance.userData.userId) {
    throw new PromiseError('Another player is logged in at the host.');
  }
  PlayerManager.instance.updateUserInfo(login.content);
}
