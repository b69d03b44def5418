/*
 * Chooses the login, payment, ad and analytics services for the Android store in which the game
 * runs. The store's name selects a function that builds the set of services, and the platform and
 * channel are added to its result. App ids come from the build's environment and are undefined
 * where the build sets none.
 */
import { CHANNEL, PLATFORM_TYPE } from '../../../core/framework-enum';
import {
  AdChannel,
  AnalyticsChannel,
  LoginChannel,
  PayChannel,
  type SDKInfo,
} from '../../sdk-info';
import { createTAInfo } from '../common-sdk-info';

/**
 * The two omitted fields are the same for every store, so `createAndroidStoreInfo` sets them.
 */
type Services = Omit<SDKInfo, 'platform' | 'channel'>;

/**
 * Serves the unlisted stores with ToBid ads, and 'mpg233' with Mpg ads through the parameter.
 */
const createAndroidQuickGameInfo = (ads = AdChannel.ToBid): Services => ({
  requestChannel: 'QUICK',
  loginSDKParameters: [
    {
      channel: LoginChannel.QuickGame,
      appId: import.meta.env?.BUILD_SDK_QUICK_PRODUCT_CODE,
      appKey: import.meta.env?.BUILD_SDK_QUICK_PRODUCT_KEY,
    },
  ],
  paySDKParameter: { channel: PayChannel.QuickGame },
  adSDKParameters: [{ channel: ads, appId: import.meta.env?.BUILD_SDK_AD_APP_ID }],
  analyticsSDKParameters: [createTAInfo('android')],
});

/**
 * Shared by 'taptap' and 'hykb', so a change here affects both stores.
 */
const createAndroidInfo = (): Services => ({
  requestChannel: 'TOLSDK',
  groupUrl: import.meta.env?.BUILD_SDK_GROUP_URL,
  loginSDKParameters: [
    { channel: LoginChannel.Tolv, appId: import.meta.env?.BUILD_SDK_TOLV_APP_ID },
  ],
  paySDKParameter: { channel: PayChannel.Tolv },
  adSDKParameters: [{ channel: AdChannel.TapTap }],
  analyticsSDKParameters: [createTAInfo('TAPTAP')],
});

const createAndroidQHGameInfo = (): Services => ({
  requestChannel: 'ENERGY',
  loginSDKParameters: [{ channel: LoginChannel.Qh, appId: import.meta.env?.BUILD_SDK_QH_APP_ID }],
  paySDKParameter: { channel: PayChannel.Qh, appId: import.meta.env?.BUILD_SDK_QH_APP_ID },
  adSDKParameters: [{ channel: AdChannel.QH }],
  analyticsSDKParameters: [createTAInfo('android'), { channel: AnalyticsChannel.QH }],
});

const createAndroidWZInfo = (): Services => ({
  requestChannel: 'WZSDK',
  loginSDKParameters: [{ channel: LoginChannel.WZ, appId: import.meta.env?.BUILD_SDK_WZ_APP_ID }],
  paySDKParameter: { channel: PayChannel.WZ },
  adSDKParameters: [{ channel: AdChannel.ToBid, appId: import.meta.env?.BUILD_SDK_WZ_AD_APP_ID }],
  analyticsSDKParameters: [createTAInfo('wz'), { channel: AnalyticsChannel.WZ }],
});

/**
 * The services for each Android store, by the name with which the shell reports the store. Stores
 * that aren't listed use the services of QuickGame.
 */
const stores: ReadonlyMap<string, () => Services> = new Map([
  ['taptap', createAndroidInfo],
  ['hykb', createAndroidInfo],
  ['mpg233', () => createAndroidQuickGameInfo(AdChannel.Mpg)],
  ['QH', createAndroidQHGameInfo],
  ['wz', createAndroidWZInfo],
]);

/**
 * For 'hykb' this gives the Tolv services and `android_native_channel` 'hykb'. An unknown name
 * gives the QuickGame services and leaves that field undefined, so the name itself isn't passed
 * on.
 */
export function createAndroidStoreInfo(name: string): SDKInfo {
  const create = stores.get(name);
  return {
    platform: PLATFORM_TYPE.ANDROID,
    channel: CHANNEL.Android,
    android_native_channel: create && name,
    ...(create ?? createAndroidQuickGameInfo)(),
  };
}
