/*
 * Describes the calls that the agents in this folder make on the global `qg`, and gives typed
 * access to it. The global is looked up at each call of the function, not when the module loads.
 */
import { type HostCall, requireHostGlobal } from '../host-call';
import type { QuickGameHost, TokenLogin } from '../quick-game/host';

export interface OppoHost extends QuickGameHost {
  login: TokenLogin;
  /**
   * The answer may come without `data`, so callers must check for it before they read the name.
   */
  getUserInfo: HostCall<
    object,
    { readonly data?: { readonly nickName: string; readonly avatar: string } }
  >;
  getSystemInfo: HostCall<object, { readonly platformVersionCode: number }>;
  pay: HostCall<{
    appId: string;
    token: string;
    timestamp: number;
    paySign: string;
    orderNo: string;
  }>;
}

export const qg = (): OppoHost => requireHostGlobal('qg');
