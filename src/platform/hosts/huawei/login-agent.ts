/*
 * Logs the player in through Huawei and passes the result on to the game server. `login` wraps the
 * host's player in `data`, and `serverLoginRequest` unpacks it again to build the request.
 */
import { registered } from '../../../engine';
import { createRequest } from '../../../protocol/ask';
import { pbMsg } from '../../../protocol/messages';
import type { NetworkRequest } from '../../../protocol/network-request';
import {
  LoginSDKAgent,
  type PlatformLogin,
  RETRY_LOGIN,
  SIGN_IN_TIMEOUT,
} from '../../login/login-agent';
import { callHost, type HostError, HostTimeout } from '../host-call';
import { type HuaweiPlayer, qg } from './host';

/** Error codes for a player who has closed the login or the real-name check. */
const cancelCodes: ReadonlySet<number> = new Set([7004, 2012]);

type HuaweiLogin = PlatformLogin & { readonly data?: HuaweiPlayer };

@registered('LoginHuaweiMiniSDKAgent')
export class LoginHuaweiMiniSDKAgent extends LoginSDKAgent {
  login(): Promise<HuaweiLogin> {
    const options = { forceLogin: 1, appid: this.appId() } as const;
    return callHost(qg().gameLoginWithReal, options, SIGN_IN_TIMEOUT).then(
      (data) => ({ data }),
      (error: HostError) => {
        // A timeout carries the default code -1, so it needs its own test beside the set. Code
        // 7004 gives `RETRY_LOGIN`, while a code outside the set, such as 1, passes the original
        // error on.
        throw cancelCodes.has(error.errCode) || error instanceof HostTimeout ? RETRY_LOGIN : error;
      },
    );
  }

  serverLoginRequest({ data = {} }: HuaweiLogin): NetworkRequest {
    // An empty `hiResImageUri` also falls back to `imageUri`, and a missing level is sent as the
    // text "0".
    const proof = pbMsg.NcHuaWeiAuthLogin.create({
      nickName: data.displayName,
      avatarUrl: data.hiResImageUri || data.imageUri,
      playerId: data.playerId,
      playerLevel: String(data.playerLevel ?? 0),
      playerSSign: data.gameAuthSign,
      ts: data.ts,
    });
    return createRequest(proof);
  }
}
