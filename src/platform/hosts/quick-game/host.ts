import type { HostCall } from '../host-call';
import type { VideoHost } from '../host-video-agent';
import type { LifeCycleHost } from '../life-cycle';

/** What the phone makers' hosts have in common; each is the global `qg`. */
export interface QuickGameHost extends LifeCycleHost, VideoHost {
  vibrateShort: HostCall;
  vibrateLong: HostCall;
  exitApplication: HostCall;
}

/** Oppo's and Vivo's. */
export type TokenLogin = HostCall<object, { readonly data?: { readonly token?: string } }>;
