import { registered } from '../../../engine';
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
    const proof = pbMsg.NcKvAuthLogin.create({ userToken, nickName, avatarUrl });
    return this.post(pbMsg.EnMid.MID_NC_KV_AUTH_LOGIN, proof);
  }
}
