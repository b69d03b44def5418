import { registered } from '../../../engine';
import { pbMsg } from '../../../protocol/messages';
import type { NetworkRequest } from '../../../protocol/network-request';
import { TokenLoginAgent } from '../quick-game/token-login-agent';
import { qg } from './host';

@registered('LoginMiniVivoSDKAgent')
export class LoginMiniVivoSDKAgent extends TokenLoginAgent {
  protected readonly host = qg;

  serverLoginRequest(): NetworkRequest {
    const proof = pbMsg.NcVivoAuthLogin.create({ token: this.token });
    return this.post(pbMsg.EnMid.MID_NC_VIVO_AUTH_LOGIN, proof);
  }

  /** Vivo wants to be asked at every login. */
  override autoLoginRequest(): NetworkRequest {
    return this.serverLoginRequest();
  }
}
