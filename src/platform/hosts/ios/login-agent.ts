import { registered } from '../../../engine';
import { pbMsg } from '../../../protocol/messages';
import type { NetworkRequest } from '../../../protocol/network-request';
import type { PlatformLogin } from '../../login/login-agent';
import { ChannelLoginAgent } from '../channel-login-agent';
import { HostError } from '../host-call';
import { NativeManager, NativeRequest } from '../native/native-manager';

@registered('LoginAppleSDKAgent')
export class LoginAppleSDKAgent extends ChannelLoginAgent {
  private readonly signIn = new NativeRequest<number>('AppleLogin', 'login', 'APPLE_LOGIN_RESULT');

  override isAvailable(): boolean {
    return NativeManager.call('AppleLogin', 'isAvailable') === true;
  }

  async login(): Promise<PlatformLogin> {
    if (!((await this.signIn.send()) > 0)) throw new HostError('The player did not sign in.');
    return { userToken: NativeManager.text('AppleLogin', 'getIdentityToken') };
  }

  serverLoginRequest({ userToken: identityToken }: PlatformLogin): NetworkRequest {
    const proof = pbMsg.NcAppleAuthLogin.create({ identityToken });
    return this.post(pbMsg.EnMid.MID_NC_APPLE_AUTH_LOGIN, proof);
  }
}
