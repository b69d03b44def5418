import { registered } from '../../../engine';
import { requestOf } from '../../../protocol/ask';
import { pbMsg } from '../../../protocol/messages';
import type { NetworkRequest } from '../../../protocol/network-request';
import { kvsdk } from '../../channel/kvsdk';
import { LOGIN_PATIENCE, LoginSDKAgent, type PlatformLogin } from '../../login/login-agent';
import { within } from '../host-call';

@registered('LoginKAVORESDKAgent')
export class LoginKAVORESDKAgent extends LoginSDKAgent {
  login(): Promise<PlatformLogin> {
    return within(LOGIN_PATIENCE, kvsdk.login({ autoRefreshUserInfo: true }));
  }

  serverLoginRequest({
    userToken = '',
    nickName = '',
    avatarUrl = '',
  }: PlatformLogin): NetworkRequest {
    return requestOf(pbMsg.NcKvAuthLogin.create({ userToken, nickName, avatarUrl }));
  }
}
