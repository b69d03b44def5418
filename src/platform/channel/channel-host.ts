/*
 * Describes the mini-game host's API as types, finds the host at run time and wraps its callback
 * methods in promises. `findHost` picks the first known global object and returns it with its
 * platform name. `callHost` takes such an object, or undefined, and calls one method by name. The
 * type helpers above it limit the names it accepts and derive the result type from the method's
 * declaration, so a new host method needs only an entry in `ChannelHost`.
 */
import { type Callbacks, callbacksToPromise, type HostCall } from '../hosts/host-call';
import { ChannelError, ChannelErrorCode } from './errors';

export type Fields = Readonly<Record<string, unknown>>;
export type Query = Readonly<Record<string, string | undefined>>;

export interface HostLaunch {
  readonly scene?: string | number;
  readonly query?: Query;
  readonly referrerInfo?: object;
  readonly chatType?: number;
}

export interface HostSystem {
  readonly brand?: string;
  readonly model?: string;
  readonly pixelRatio?: number;
  readonly screenWidth?: number;
  readonly screenHeight?: number;
  readonly windowWidth?: number;
  readonly windowHeight?: number;
  readonly version?: string;
  readonly system?: string;
  readonly platform?: string;
  readonly SDKVersion?: string;
  readonly appName?: string;
  readonly host?: { readonly appId?: string };
  readonly enableDebug?: boolean;
}

export interface ShareContent {
  readonly title?: string;
  readonly imageUrl?: string;
  readonly query?: string;
}

/**
 * The keys are parts of host method names: `Close` yields `onClose` and `offClose` in `HostAd`,
 * and `ChannelAd.on` builds the same names at run time. Renaming a key therefore changes which
 * host method is called.
 */
export interface HostAdEvents {
  Load: undefined;
  Error: unknown;
  Close: { readonly isEnded?: boolean; readonly count?: number } | undefined;
}

/**
 * Only `show` is required. Callers must expect each other method, listeners included, to be
 * missing.
 */
export type HostAd = {
  load?(): unknown;
  show(): unknown;
  hide?(): unknown;
  destroy?(): unknown;
} & {
  [Event in keyof HostAdEvents as `${'on' | 'off'}${Event}`]?: (
    listener: (payload: HostAdEvents[Event]) => void,
  ) => void;
};

/**
 * Methods of the mini-game host that the SDK uses. Any of them may be missing, because hosts and
 * their versions differ.
 */
export interface ChannelHost {
  readonly login?: HostCall<object, { readonly code: string }>;
  readonly checkSession?: HostCall;
  readonly getSetting?: HostCall<object, { readonly authSetting?: Record<string, boolean> }>;
  readonly getUserInfo?: HostCall<object, { readonly userInfo?: Record<string, string> }>;

  getStorageSync?(key: string): unknown;
  setStorageSync?(key: string, value: unknown): void;
  removeStorageSync?(key: string): void;

  getSystemInfoSync?(): HostSystem;
  readonly getSystemInfo?: HostCall<object, HostSystem>;
  readonly getNetworkType?: HostCall<object, { readonly networkType: string }>;
  onNetworkStatusChange?(listener: (status: { readonly networkType: string }) => void): void;
  getLaunchOptionsSync?(): HostLaunch;
  onShow?(listener: (launch: HostLaunch) => void): void;
  onError?(listener: (error: unknown) => void): void;
  setEnableDebug?(options: { readonly enableDebug: boolean }): void;

  readonly shareAppMessage?: HostCall<ShareContent>;
  onShareAppMessage?(content: () => ShareContent): void;
  onShareTimeline?(content: () => ShareContent): void;
  setMessageToFriendQuery?(options: Fields): unknown;

  readonly showModal?: HostCall<object, { readonly confirm: boolean }>;
  readonly setClipboardData?: HostCall<{ readonly data: string }>;
  showToast?(options: Fields): void;
  hideToast?(): void;
  showLoading?(options: Fields): void;
  hideLoading?(): void;
  readonly navigateToMiniProgram?: HostCall;

  readonly openCustomerServiceConversation?: HostCall;
  readonly requestMidasPayment?: HostCall;
  readonly requestGamePayment?: HostCall;
  readonly openAwemeCustomerService?: HostCall;

  /**
   * `Ads` puts the names of these four methods together from "create" and the kind of ad, so a
   * text search for a full name does not find that call.
   */
  createBannerAd?(options: Fields): HostAd;
  createRewardedVideoAd?(options: Fields): HostAd;
  createInterstitialAd?(options: Fields): HostAd;
  createGridAd?(options: Fields): HostAd;
}

/**
 * Name of the global object that each host provides. ByteDance is checked first, because it also
 * provides `wx`.
 */
const hostGlobals = { bytedance: 'tt', qq: 'qq', wechat: 'wx' } as const;

export type SdkPlatform = keyof typeof hostGlobals | 'browser' | 'unknown';

export function findHost(): { readonly platform: SdkPlatform; readonly api?: ChannelHost } {
  // `Object.entries` keeps the order in which the keys were written, which is what puts `tt` ahead
  // of `wx`. Reordering `hostGlobals` would make ByteDance count as WeChat.
  for (const [platform, name] of Object.entries(hostGlobals)) {
    const api: ChannelHost | undefined = Reflect.get(globalThis, name);
    if (api) return { platform: platform as SdkPlatform, api };
  }
  // No `api` is returned here. `callHost` accepts that and treats each method as unsupported.
  return { platform: 'location' in globalThis ? 'browser' : 'unknown' };
}

/**
 * Collects the names of methods that can be called with a single argument. A parameter of type
 * `never` matches whatever type that argument has, while `setStorageSync` drops out because it
 * needs two. `-?` keeps undefined out of the resulting union.
 */
type CallName = {
  [Name in keyof ChannelHost]-?: NonNullable<ChannelHost[Name]> extends (options: never) => unknown
    ? Name
    : never;
}[keyof ChannelHost];

/**
 * Reads the result type from the callbacks that the method's options accept. For `getNetworkType`,
 * that is the object with `networkType`.
 */
type ResultOf<Name extends CallName> =
  Parameters<NonNullable<ChannelHost[Name]>>[0] extends Callbacks<infer Result> ? Result : never;

export function callHost<Name extends CallName>(
  host: ChannelHost | undefined,
  name: Name,
  options: object = {},
): Promise<ResultOf<Name>> {
  return callbacksToPromise<ResultOf<Name>>((callbacks) => {
    const call = host?.[name];
    // Covers both a missing host and a host without this method. The method's name goes into the
    // error.
    if (!call) throw new ChannelError(ChannelErrorCode.BasicSdkNotSupported, undefined, name);
    // `Reflect.apply` keeps the host as `this`. The callbacks are spread last, so entries of the
    // same name in `options` can't replace them and leave the promise unsettled.
    return Reflect.apply(call, host, [{ ...options, ...callbacks }]);
  }, ChannelError.from);
}
