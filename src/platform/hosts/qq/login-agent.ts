/*
 * Builds QQ's login request for the game's server. The login itself is inherited from
 * `MessengerLoginAgent`, and this class adds only the host and the type of the message.
 */
import { registered } from '../../../engine';
import { createRequest } from '../../../protocol/ask';
import { pbMsg } from '../../../protocol/messages';
import type { NetworkRequest } from '../../../protocol/network-request';
import type { PlatformLogin } from '../../login/login-agent';
import { MessengerLoginAgent } from '../mini-game/messenger-login-agent';
import { qq } from './host';

@registered('LoginQQSDKAgent')
export class LoginQQSDKAgent extends MessengerLoginAgent {
  protected readonly host = qq;

  serverLoginRequest(result: PlatformLogin): NetworkRequest {
    // The fields that prove the login are derived from the result by the base class, so this
    // message must accept the same field names.
    return createRequest(pbMsg.NcQqAuthLogin.create(this.getProofFields(result)));
  }
}
