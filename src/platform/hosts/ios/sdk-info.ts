/*
 * Describes the iOS build: its login, payment, ad and analytics channels, with ids from the
 * build's environment.
 */
import { CHANNEL, PLATFORM_TYPE } from '../../../core/framework-enum';
import { storeProductPrices } from '../../pay/store-products';
import { AdChannel, LoginChannel, PayChannel, type SDKInfo } from '../../sdk-info';
import { createGravityInfo, createTAInfo } from '../common-sdk-info';

/**
 * The product ids are spread into an array because `keys()` returns an iterator, which
 * `JSON.stringify` in the payment agent's `warmUp` would turn into `{}`. Ids that the environment
 * lacks stay undefined.
 */
export const createAppleInfo = (): SDKInfo => ({
  platform: PLATFORM_TYPE.IOS,
  channel: CHANNEL.iOS,
  groupUrl: import.meta.env?.BUILD_SDK_GROUP_URL,
  loginSDKParameters: [
    {
      channel: LoginChannel.Wechat,
      appId: import.meta.env?.BUILD_SDK_WECHAT_APP_ID,
      serverUrl: import.meta.env?.BUILD_SDK_UNIVERSAL_LINK,
    },
    { channel: LoginChannel.Apple },
    { channel: LoginChannel.Default },
  ],
  paySDKParameter: {
    channel: PayChannel.Apple,
    antiAddiction: true,
    productIds: [...storeProductPrices.keys()],
  },
  adSDKParameters: [{ channel: AdChannel.ToBid, appId: import.meta.env?.BUILD_SDK_AD_APP_ID }],
  analyticsSDKParameters: [
    createTAInfo('ios'),
    createGravityInfo(import.meta.env?.BUILD_SDK_GRAVITY_APP_ID),
  ],
});
