import { registered } from '../../../engine';
import { createRequest } from '../../../protocol/ask';
import { pbMsg } from '../../../protocol/messages';
import type { NetworkRequest } from '../../../protocol/network-request';
import { kvsdk } from '../../channel/kvsdk';
import {
  LoginSDKAgent,
  type PlatformLogin,
  RETRY_LOGIN,
  SIGN_IN_TIMEOUT,
} from '../../login/login-agent';
import { withHostTimeout } from '../host-call';

@registered('LoginKAVORESDKAgent')
export class LoginKAVORESDKAgent extends LoginSDKAgent {
  /**
   * Logs the player in at the channel. If they haven't signed in to the host's own app, the host
   * asks them to do so.
   */
  login(): Promise<PlatformLogin> {
    const login = kvsdk.login({ autoRefreshUserInfo: true });
    return withHostTimeout(SIGN_IN_TIMEOUT, login).catch((error: Error) => {
      throw /cancel|取消/i.test(error.message) ? RETRY_LOGIN : error;
    });
  }

  serverLoginRequest({
    userToken = '',
    nickName = '',
    avatarUrl = '',
  }: PlatformLogin): NetworkRequest {
    return createRequest(pbMsg.NcKvAuthLogin.create({ userToken, nickName, avatarUrl }));
  }
}
