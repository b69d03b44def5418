/*
 * Logs players in on WeChat. onInit() reads what a publisher's script left in the host's storage,
 * and serverLoginRequest() sends its query and referrer along with the inherited proof fields.
 */
import { Logger } from '../../../core/logger';
import { registered } from '../../../engine';
import { createRequest } from '../../../protocol/ask';
import { pbMsg } from '../../../protocol/messages';
import type { NetworkRequest } from '../../../protocol/network-request';
import type { PlatformLogin } from '../../login/login-agent';
import type { RawLaunchOptions } from '../life-cycle';
import { MessengerLoginAgent } from '../mini-game/messenger-login-agent';
import { wx } from './host';

/**
 * Key in the host's storage under which a publisher's script can leave launch options. The login
 * sends them to the server.
 */
const LAUNCH_KEY = '__host_LaunchOptions';

@registered('LoginMiniWechatSDKAgent')
export class LoginMiniWechatSDKAgent extends MessengerLoginAgent {
  protected readonly host = wx;
  private launch: RawLaunchOptions | null = null;

  protected override onInit(): void {
    try {
      // A missing entry becomes the text 'null', which parses to null. The entry has to be JSON
      // text: a stored object would turn into '[object Object]' and fail to parse.
      this.launch = JSON.parse(String(wx().getStorageSync(LAUNCH_KEY) || 'null'));
    } catch (error) {
      // The field stays null, and the login goes on without launch options.
      Logger.warn("The launch options stored by the publisher's script can't be read:", error);
    }
  }

  serverLoginRequest(result: PlatformLogin): NetworkRequest {
    const proof = pbMsg.NcWxAuthLogin.create({
      ...this.getProofFields(result),
      query: toJsonUnlessEmpty(this.launch?.query),
      referrer: toJsonUnlessEmpty(this.launch?.referrerInfo),
    });
    return createRequest(proof);
  }
}

/**
 * Returns undefined for null, undefined and {}, so that the field is left out. For example, { a:
 * '1' } becomes '{"a":"1"}'.
 */
const toJsonUnlessEmpty = (values?: object | null): string | undefined =>
  values && Object.keys(values).length > 0 ? JSON.stringify(values) : undefined;
