import { pbMsg } from '../../protocol/messages';
import { NetworkManager } from '../../protocol/network-manager';
import type { NetworkRequest } from '../../protocol/network-request';
import { LoginSDKAgent } from '../login/login-agent';

/** Seconds that a host gets for a login in which the player has no part. */
export const LOGIN_PATIENCE = 8;
/** The same for one in which the host may ask the player for a password or a name. */
export const SIGN_IN_PATIENCE = 120;

/** Hands a host's proof of who plays to the game server, which asks the host whether it is true. */
export abstract class ChannelLoginAgent extends LoginSDKAgent {
  override autoLoginRequest(): NetworkRequest {
    return this.post(pbMsg.EnMid.MID_NC_AUTO_LOGIN);
  }

  protected post(id: pbMsg.EnMid, proof?: object): NetworkRequest {
    return NetworkManager.session.POST(id, proof);
  }
}
