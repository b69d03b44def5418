/*
 * Adds QQ's own calls to those that the messenger hosts share.
 */
import { type HostCall, requireHostGlobal } from '../host-call';
import type { MessengerHost } from '../mini-game/host';

export interface QqHost extends MessengerHost {
  requestMidasPayment: HostCall<{ prepayId: string; starCurrency: number }>;
  /**
   * The optional calls may be missing on a host, so check for them before use.
   */
  saveAppToDesktop?: HostCall;
  addColorSign?: HostCall;
  subscribeAppMsg?: HostCall<{ subscribe: boolean }>;
}

export const qq = (): QqHost => requireHostGlobal('qq');
