import type { HostCall } from '../host-call';
import type { VideoHost } from '../host-video-agent';
import type { LifeCycleHost } from '../life-cycle';

/**
 * What the hosts of all phone makers have in common. On each of them, this object is the global
 * variable `qg`.
 */
export interface QuickGameHost extends LifeCycleHost, VideoHost {
  vibrateShort: HostCall;
  vibrateLong: HostCall;
  exitApplication: HostCall;
}

/** Login of the Oppo and Vivo hosts. */
export type TokenLogin = HostCall<object, { readonly data?: { readonly token?: string } }>;
