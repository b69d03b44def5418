/*
 * Signs players in with Apple or WeChat through native classes. In both agents `login` waits for
 * the native result and returns a proof, which `serverLoginRequest` then wraps in a message for
 * the game's server. The native sides report success differently: Apple with a number above zero,
 * WeChat with exactly zero.
 */
import { registered } from '../../../engine';
import { pbMsg } from '../../../protocol/messages';
import type { NetworkRequest } from '../../../protocol/network-request';
import type { LoginResult } from '../../login/login-agent';
import { ChannelLoginAgent } from '../channel-login-agent';
import { HostError } from '../host-call';
import { NativeManager, NativeRequest } from '../native/native-manager';

const { EnMid } = pbMsg;

@registered('LoginAppleSDKAgent')
export class LoginAppleSDKAgent extends ChannelLoginAgent {
  private readonly signIn = new NativeRequest<number>('AppleLogin', 'login', 'APPLE_LOGIN_RESULT');

  /**
   * Anything but a real `true`, such as 1 or null, counts as unavailable.
   */
  override isAvailable(): boolean {
    return NativeManager.call('AppleLogin', 'isAvailable') === true;
  }

  async login(): Promise<LoginResult> {
    // The negated `> 0` also rejects undefined and NaN, which a test for `<= 0` would let through.
    // The token is read only after this check.
    if (!((await this.signIn.send()) > 0)) throw new HostError('The player did not sign in.');
    return { userToken: NativeManager.text('AppleLogin', 'getIdentityToken') };
  }

  serverLoginRequest({ userToken: identityToken }: LoginResult): NetworkRequest {
    const proof = pbMsg.NcAppleAuthLogin.create({ identityToken });
    return this.post(EnMid.MID_NC_APPLE_AUTH_LOGIN, proof);
  }
}

/** By the WeChat app on the phone. */
@registered('LoginWechatSDKAgent')
export class LoginWechatSDKAgent extends ChannelLoginAgent {
  private readonly signIn = new NativeRequest<{ readonly result: number; readonly code?: string }>(
    'WXLogin',
    'startAuthRequest',
    'WECHAT_LOGIN_RESULT',
  );

  protected override onInit(): void {
    // For this agent `serverUrl` holds the app's universal link, as the iOS SDK info sets it.
    NativeManager.call('WXLogin', 'initWX:link:', this.appId(), this.info.serverUrl ?? '');
  }

  override isAvailable(): boolean {
    return NativeManager.call('WXLogin', 'isWechatInstalled') === true;
  }

  async login(): Promise<LoginResult> {
    const { result, code } = await this.signIn.send();
    if (result !== 0) throw new HostError(`WeChat answered ${result}.`);
    return { code };
  }

  serverLoginRequest({ code }: LoginResult): NetworkRequest {
    const proof = pbMsg.NcWxAuthLogin.create({ authCode: code, appid: this.appId() });
    return this.post(EnMid.MID_NC_WX_AUTH_LOGIN, proof);
  }
}
