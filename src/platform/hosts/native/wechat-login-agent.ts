/*
 * Gets a login code from the WeChat app through the native shell and turns it into the request
 * that logs the player in at the game's server. The two systems differ in the shell's class and in
 * the setup call, while the login itself is the same on both.
 */
import { registered } from '../../../engine';
import { createRequest } from '../../../protocol/ask';
import { pbMsg } from '../../../protocol/messages';
import type { NetworkRequest } from '../../../protocol/network-request';
import { LoginSDKAgent, type PlatformLogin } from '../../login/login-agent';
import { PlatformManager } from '../../platform-manager';
import { HostError } from '../host-call';
import { NativeManager, UnnumberedRequest } from './native-manager';

/** Logs the player in with the WeChat app on the phone. */
@registered('LoginWechatSDKAgent')
export class LoginWechatSDKAgent extends LoginSDKAgent {
  private readonly isIos = PlatformManager.instance.platform.os() === 'ios';
  /**
   * The fields are initialized in this order, and `signIn` below needs the finished class name.
   */
  private readonly className = this.isIos ? 'WXLogin' : 'WechatSDK';
  /**
   * The answering event carries no call number, so a second login rejects the first one if that is
   * still waiting.
   */
  private readonly signIn = new UnnumberedRequest<{
    readonly result: number;
    readonly code?: string;
  }>(this.className, 'startAuthRequest', 'WECHAT_LOGIN_RESULT');

  protected override onInit(): void {
    const { className, info } = this;
    // The iOS name is an Objective-C selector, in which each colon stands for one argument, so
    // exactly two values must follow it.
    if (this.isIos) {
      NativeManager.call(className, 'initWX:link:', this.appId(), info.serverUrl ?? '');
    } else {
      NativeManager.call(className, 'initWX', this.appId());
    }
  }

  override isAvailable(): boolean {
    // A call that fails gives undefined, which counts as no.
    return NativeManager.callForBoolean(this.className, 'isWechatInstalled');
  }

  async login(): Promise<PlatformLogin> {
    const { result, code } = await this.signIn.sendInsteadOfEarlier();
    // Only 0 is a success. With a result of -2, for example, the promise rejects and no code is
    // passed on.
    if (result !== 0) throw new HostError(`The WeChat app ended the login with code ${result}.`);
    return { code };
  }

  serverLoginRequest({ code }: PlatformLogin): NetworkRequest {
    return createRequest(pbMsg.NcWxAuthLogin.create({ authCode: code, appid: this.appId() }));
  }
}
