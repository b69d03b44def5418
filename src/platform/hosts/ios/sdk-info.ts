import { CHANNEL, PLATFORM_TYPE } from '../../../core/framework-enum';
import { AdChannel, LoginChannel, PayChannel, type SDKInfo } from '../../sdk-info';
import { createGravityInfo, createTAInfo } from '../common-sdk-info';

/** In yuan: the app store has one product for each. */
const prices = [3, 6, 12, 18, 25, 30, 68, 98, 128, 328, 648, 50, 198, 1, 28, 38, 45];

export const productIdOf = (yuan: number): string => `666${String(yuan).padStart(3, '0')}`;

export const createAppleInfo = (): SDKInfo => ({
  platform: PLATFORM_TYPE.IOS,
  channel: CHANNEL.iOS,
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
    productIds: prices.map(productIdOf),
  },
  adSDKParameters: [{ channel: AdChannel.ToBid, appId: import.meta.env?.BUILD_SDK_AD_APP_ID }],
  analyticsSDKParameters: [
    createTAInfo('ios'),
    createGravityInfo(import.meta.env?.BUILD_SDK_GRAVITY_APP_ID),
  ],
});
