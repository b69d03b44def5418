import { LOGIN_TIMEOUT, LoginSDKAgent, type PlatformLogin } from '../../login/login-agent';
import { callHost, HostError } from '../host-call';
import type { MessengerHost, UserInfo } from './host';

/**
 * Logs players in on WeChat and QQ. These hosts know their player, and return a code for each login
 * without asking.
 */
export abstract class MessengerLoginAgent extends LoginSDKAgent {
  protected abstract host(): MessengerHost;

  async login(): Promise<PlatformLogin> {
    const { code, errMsg } = await callHost(this.host().login, {}, LOGIN_TIMEOUT);
    if (!code) throw new HostError(errMsg ?? 'The host returned no login code.');
    return { code };
  }

  protected getProofFields(result: PlatformLogin & UserInfo) {
    return {
      authCode: result.code ?? '',
      authSign: result.signature ?? '',
      authRawData: result.rawData ?? '',
      authEncryptedData: result.encryptedData ?? '',
      authIv: result.iv ?? '',
      appid: this.appId(),
    };
  }
}
