import { registered } from '../../../engine';
import { createRequest } from '../../../protocol/ask';
import { pbMsg } from '../../../protocol/messages';
import { NetworkManager } from '../../../protocol/network-manager';
import type { NetworkRequest } from '../../../protocol/network-request';
import { LoginSDKAgent, type PlatformLogin } from '../../login/login-agent';
import { HostError } from '../host-call';
import { NativeManager, UnnumberedRequest } from '../native/native-manager';

const { EnMid } = pbMsg;

@registered('LoginAppleSDKAgent')
export class LoginAppleSDKAgent extends LoginSDKAgent {
  private readonly signIn = new UnnumberedRequest<number>(
    'AppleLogin',
    'login',
    'APPLE_LOGIN_RESULT',
  );

  override isAvailable(): boolean {
    return NativeManager.callForBoolean('AppleLogin', 'isAvailable');
  }

  async login(): Promise<PlatformLogin> {
    if (!((await this.signIn.sendInsteadOfEarlier()) > 0))
      throw new HostError('The player did not sign in with Apple.');
    return { userToken: NativeManager.callForText('AppleLogin', 'getIdentityToken') };
  }

  /**
   * Creates the login request from Apple's identity token. Some shells have no tokens, and only
   * report that the player has signed in. Then the player continues as this device's guest, or as a
   * new one.
   */
  serverLoginRequest({ userToken: identityToken }: PlatformLogin): NetworkRequest {
    if (!identityToken) {
      const { signingToken } = NetworkManager.session.configuration;
      return signingToken ? this.autoLoginRequest() : createRequest(EnMid.MID_NC_VISITOR_LOGIN);
    }
    return createRequest(pbMsg.NcAppleAuthLogin.create({ identityToken }));
  }
}
