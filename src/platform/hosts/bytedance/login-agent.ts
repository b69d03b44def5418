import { registered } from '../../../engine';
import { requestOf } from '../../../protocol/ask';
import { pbMsg } from '../../../protocol/messages';
import type { NetworkRequest } from '../../../protocol/network-request';
import { kvsdk } from '../../channel/kvsdk';
import { LoginSDKAgent, type PlatformLogin, SIGN_IN_PATIENCE } from '../../login/login-agent';
import { within } from '../host-call';

@registered('LoginKAVORESDKAgent')
export class LoginKAVORESDKAgent extends LoginSDKAgent {
  /** The host asks a player who has not signed in to its own app. */
  login(): Promise<PlatformLogin> {
    return within(SIGN_IN_PATIENCE, kvsdk.login({ autoRefreshUserInfo: true }));
  }

  serverLoginRequest({
    userToken = '',
    nickName = '',
    avatarUrl = '',
  }: PlatformLogin): NetworkRequest {
    return requestOf(pbMsg.NcKvAuthLogin.create({ userToken, nickName, avatarUrl }));
  }
}
