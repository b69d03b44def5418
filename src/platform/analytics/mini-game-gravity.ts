/*
 * Provides `gravityPort` for mini-games. `connect` only prepares a service; the SDK is created in
 * `register`, once the player is known. Registration then continues in the background, and ends by
 * copying the advertisement that brought the player into the common parameters of
 * `AnalyticsSDKManager`.
 */
import { defineFeature } from '../../core/define-feature';
import { GameUtils } from '../../core/game-utils';
import { Logger } from '../../core/logger';
import type { AccountInfo } from '../sdk-agent';
import { type GravityService, gravityPort } from './analytics-gravity-sdk-agent';
import { AnalyticsSDKManager } from './analytics-sdk-manager';
import { createAnalyticsSdk } from './mini-game';

/** The advertisement that has brought a player. */
interface Attribution {
  readonly aid?: string;
  readonly advertiser_id?: string;
  readonly click_company?: string;
  readonly channel?: string;
  readonly bytedance_v2?: { readonly project_id?: string; readonly promotion_id?: string };
}

/** Methods that the game uses of the service's SDK for mini-games. */
export interface GravityEngine {
  init(): void;
  register(user: object): Promise<unknown>;
  registerEvent(): void;
  loginEvent(): void;
  queryUser(): Promise<{ readonly data?: { readonly user_list?: readonly Attribution[] } }>;
  setSuperProperties(properties: object): void;
  track(name: string, properties: object): void;
  payEvent(fen: number, currency: string, orderId: string, reason: string, method: string): void;
}

export const miniGameGravityFeature = defineFeature({
  install(scope) {
    scope.provide(gravityPort, { connect: ({ appKey = '' }) => connect(appKey) });
  },
});

/**
 * Connects to the service. Its SDK needs to know the player, so everything that is reported before
 * the login is dropped.
 */
function connect(accessToken: string): GravityService {
  let sdk: GravityEngine | null = null;
  let registered = '';
  return {
    register(uid, account, version) {
      // After a second login, a second SDK would report each show and hide of the game twice.
      if (uid === registered) return;
      // Remembered before the asynchronous registration starts, so a repeated call with the same
      // uid returns early even while the first is still running.
      registered = uid;
      const debug = GameUtils.isTest();
      sdk = createAnalyticsSdk<GravityEngine>('GravityEngine', {
        accessToken,
        clientId: account.unionId ?? '',
        name: 'gravity_analytics',
        enableLog: debug,
        debugMode: debug ? 'debug' : 'none',
      });
      // With `sdk` still null, the optional calls below do nothing, so the game needs no check of
      // its own.
      if (!sdk) return;
      sdk.init();
      // Not awaited, because `register` returns nothing to wait for. The `catch` covers each step
      // of `registerPlayer`, so a failure there ends as a warning and not as an unhandled
      // rejection.
      registerPlayer(sdk, uid, account, version).catch((error) =>
        Logger.warn('引力统计上报异常', error),
      );
    },
    track: ({ name, parameters }) => sdk?.track(name, parameters),
    pay: (fen, currency, orderId) => sdk?.payEvent(fen, currency, orderId, '', ''),
    setSuperProperty: (key, value) => sdk?.setSuperProperties({ [key]: value }),
  };
}

async function registerPlayer(
  sdk: GravityEngine,
  name: string,
  account: AccountInfo,
  version: number,
) {
  // The two events below are sent only after this resolves. If it rejects, they and the query for
  // the advertisement are skipped.
  await sdk.register({
    name,
    version,
    channel: account.channel || 'base_channel',
    wx_openid: account.openId ?? '',
    wx_unionid: account.unionId ?? '',
  });
  sdk.registerEvent();
  sdk.loginEvent();
  // Only the first entry counts. A reply without data, without a list or with an empty list gives
  // undefined, and the common parameters stay as they are.
  const user = (await sdk.queryUser()).data?.user_list?.[0];
  if (!user) return;
  const campaign = user.bytedance_v2;
  // A user with only `aid` "7" gives `ad_id` "7" and `click_company` "nature"; the other two
  // become empty strings in the loop below. Without a campaign, `project_id` and `promotion_id`
  // are not set at all, because spreading undefined adds no keys.
  const parameters = {
    ad_id: user.aid,
    advertiser_id: user.advertiser_id,
    click_company: user.click_company || 'nature',
    user_channel: user.channel,
    ...(campaign && { project_id: campaign.project_id, promotion_id: campaign.promotion_id }),
  };
  for (const [key, value] of Object.entries(parameters)) {
    AnalyticsSDKManager.instance.setCommonParameters(key, value ?? '');
  }
}
