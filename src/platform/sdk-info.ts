import type { CHANNEL, PLATFORM_TYPE } from '../core/framework-enum';

/** Ways to prove who plays. The agent of `Default` is `LoginDefaultSDKAgent`, and so on. */
export enum LoginChannel {
  Default = 0,
  Apple = 1,
  Wechat = 2,
  QuickGame = 3,
  WZ = 4,
  Tolv = 5,
  Qh = 6,
  MiniWechat = 7,
  QQ = 8,
  KAVORE = 9,
  HuaweiMini = 10,
  MiniOppo = 11,
  MiniVivo = 12,
}

/** When a channel is told about the player. */
export enum LoginKey {
  CreateRole = 0,
  EnterServer = 1,
  Levelup = 2,
}

/** Who is told what happens in the game: bits, so that an event can go to some of them only. */
export enum AnalyticsChannel {
  QH = 1,
  Gravity = 2,
  WZ = 4,
  TA = 8,
  All = 15,
}

/** Who takes the money. The agent of `Web` is `PayWebSDKAgent`, and so on. */
export enum PayChannel {
  Web = 0,
  Apple = 1,
  Qh = 2,
  HuaweiMini = 3,
  Midas = 4,
  Tolv = 5,
  WZ = 6,
  QQ = 7,
  QuickGame = 8,
  KV = 9,
  Vivo = 10,
  Oppo = 11,
  WeChat = 12,
}

/** Who plays the videos. The agent of `Default` is `AdDefaultSDKAgent`, and so on. */
export enum AdChannel {
  Default = 0,
  WX = 1,
  TT = 2,
  TopOn = 3,
  QQ = 4,
  ToBid = 5,
  Huawei = 6,
  Vivo = 7,
  Oppo = 8,
  Mpg = 9,
  QH = 10,
  TapTap = 11,
}

/** What an agent is set up with: settings of the build, and so never a secret. */
export interface SDKParameter<Channel> {
  readonly channel: Channel;
  readonly appId?: string;
  readonly appKey?: string;
  readonly serverUrl?: string;
  readonly gameChannel?: string;
}

export interface PaySDKInfo extends SDKParameter<PayChannel> {
  /** Amounts are checked against the player's age first. */
  readonly antiAddiction?: boolean;
  /** The products that are fetched from the app store ahead. */
  readonly productIds?: readonly string[];
  /** The picture of the card with which a player asks the customer service for a bill. */
  readonly messageCardUrl?: string;
}

/** Which services the build for a platform talks to. */
export interface SDKInfo {
  readonly platform: PLATFORM_TYPE;
  readonly channel: CHANNEL;
  /** The server's name for the build's channel. */
  readonly requestChannel?: string;
  /** The store that an Android build was made for. */
  readonly android_native_channel?: string;
  /** The page of the players' group. Without it the game invites into none. */
  readonly groupUrl?: string;
  /** The mini-game that may hand its players over to this one. */
  readonly partnerAppId?: string;
  readonly loginSDKParameters: readonly SDKParameter<LoginChannel>[];
  readonly paySDKParameter: PaySDKInfo;
  readonly adSDKParameters: readonly SDKParameter<AdChannel>[];
  readonly analyticsSDKParameters: readonly SDKParameter<AnalyticsChannel>[];
}
