/*
 * Sends the game server the token that the inherited login() got from the host.
 */
import { registered } from '../../../engine';
import { createRequest } from '../../../protocol/ask';
import { pbMsg } from '../../../protocol/messages';
import type { NetworkRequest } from '../../../protocol/network-request';
import { TokenLoginAgent } from '../quick-game/token-login-agent';
import { qg } from './host';

@registered('LoginMiniVivoSDKAgent')
export class LoginMiniVivoSDKAgent extends TokenLoginAgent {
  protected readonly host = qg;

  serverLoginRequest(): NetworkRequest {
    // The token is read from the field and not from an argument, so login() has to store one
    // before this request is built.
    return createRequest(pbMsg.NcVivoAuthLogin.create({ token: this.token }));
  }

  /** Vivo requires its own login each time, so the stored login isn't used. */
  override autoLoginRequest(): NetworkRequest {
    return this.serverLoginRequest();
  }
}
