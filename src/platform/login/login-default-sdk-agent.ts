import { registered } from '../../engine';
import { createRequest } from '../../protocol/ask';
import { pbMsg } from '../../protocol/messages';
import type { NetworkRequest } from '../../protocol/network-request';
import { LoginSDKAgent, type PlatformLogin } from './login-agent';

/**
 * Logs in guests. They have nothing to prove: the server gives them an id, with which they can come
 * back.
 */
@registered('LoginDefaultSDKAgent')
export class LoginDefaultSDKAgent extends LoginSDKAgent {
  override async login(): Promise<PlatformLogin> {
    return {};
  }

  override serverLoginRequest(): NetworkRequest {
    return createRequest(pbMsg.EnMid.MID_NC_VISITOR_LOGIN);
  }
}
