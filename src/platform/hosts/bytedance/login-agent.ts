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
  /** The host asks a player who has not signed in to its own app. */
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
