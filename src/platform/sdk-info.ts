import type { CHANNEL, PLATFORM_TYPE } from '../core/framework-enum';

/**
 * Services for logging in. The agent of `Default` is the class `LoginDefaultSDKAgent`, and so on.
 */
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

/** Events at which a channel gets data about the player. */
export enum LoginKey {
  CreateRole = 0,
  EnterServer = 1,
  Levelup = 2,
}

/** Analytics services. Each is one bit, so that an event can be sent to only some of them. */
export enum AnalyticsChannel {
  QH = 1,
  Gravity = 2,
  WZ = 4,
  TA = 8,
  All = 15,
}

/** Payment services. The agent of `Web` is the class `PayWebSDKAgent`, and so on. */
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

/** Networks for video ads. The agent of `Default` is the class `AdDefaultSDKAgent`, and so on. */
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

/**
 * Settings for the agent of one service. They are part of the build, so none of them may be a
 * secret.
 */
export interface SDKParameter<Channel> {
  readonly channel: Channel;
  readonly appId?: string;
  readonly appKey?: string;
  readonly serverUrl?: string;
  readonly gameChannel?: string;
}

export interface PaySDKInfo extends SDKParameter<PayChannel> {
  /** Whether each amount is first checked against the player's age. */
  readonly antiAddiction?: boolean;
  /** Ids of the products whose data is loaded from the app store in advance. */
  readonly productIds?: readonly string[];
  /** Picture on the card with which a player asks the customer service for a link to pay. */
  readonly messageCardUrl?: string;
}

/** The outside services that the build for one platform uses. */
export interface SDKInfo {
  readonly platform: PLATFORM_TYPE;
  readonly channel: CHANNEL;
  /** The server's name for the channel of this build. */
  readonly requestChannel?: string;
  /** The store that an Android build was made for. */
  readonly android_native_channel?: string;
  /**
   * Address of the page on which players join the players' group. Without it the game doesn't
   * invite them.
   */
  readonly groupUrl?: string;
  /** App id of another mini-game that may send its players to this game. */
  readonly partnerAppId?: string;
  readonly loginSDKParameters: readonly SDKParameter<LoginChannel>[];
  readonly paySDKParameter: PaySDKInfo;
  readonly adSDKParameters: readonly SDKParameter<AdChannel>[];
  readonly analyticsSDKParameters: readonly SDKParameter<AnalyticsChannel>[];
}
