/*
 * Logs in with a token of the host, and fetches the player's name and picture in a separate call.
 * The server gets only the token, not the profile.
 */
import { registered } from '../../../engine';
import { createRequest } from '../../../protocol/ask';
import { pbMsg } from '../../../protocol/messages';
import type { NetworkRequest } from '../../../protocol/network-request';
import { LOGIN_TIMEOUT, type PlatformLogin } from '../../login/login-agent';
import { callHost, HostError } from '../host-call';
import { TokenLoginAgent } from '../quick-game/token-login-agent';
import { qg } from './host';

@registered('LoginMiniOppoSDKAgent')
export class LoginMiniOppoSDKAgent extends TokenLoginAgent {
  protected readonly host = qg;

  /**
   * The token comes from the agent's own field and not from a parameter, so it must have been set
   * before this is called.
   */
  serverLoginRequest(): NetworkRequest {
    return createRequest(pbMsg.NcOppoAuthLogin.create({ token: this.token }));
  }

  override async userInfo(): Promise<PlatformLogin> {
    const { data } = await callHost(qg().getUserInfo, {}, LOGIN_TIMEOUT);
    // Without this check, a missing profile would fail below with a less clear error.
    if (!data) throw new HostError('The host returned no profile.');
    return { nickName: data.nickName, avatarUrl: data.avatar };
  }
}
