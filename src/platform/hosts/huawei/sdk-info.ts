/*
 * Describes the Huawei mini-game build: its channels for login, payment, ads and analytics, with
 * ids from the build's environment.
 */
import { CHANNEL, PLATFORM_TYPE } from '../../../core/framework-enum';
import { AdChannel, LoginChannel, PayChannel, type SDKInfo } from '../../sdk-info';
import { createTAInfo } from '../common-sdk-info';

export function createHuaweiMiniInfo(): SDKInfo {
  // Login and payment share this id. It is undefined if the environment lacks it.
  const appId = import.meta.env?.BUILD_SDK_APP_ID;
  return {
    platform: PLATFORM_TYPE.HUAWEI_MINI,
    channel: CHANNEL.NONE,
    requestChannel: 'HUAWEI_MINI',
    loginSDKParameters: [{ channel: LoginChannel.HuaweiMini, appId }],
    paySDKParameter: {
      channel: PayChannel.HuaweiMini,
      appId,
      appKey: import.meta.env?.BUILD_SDK_HUAWEI_PUBLIC_KEY,
    },
    adSDKParameters: [{ channel: AdChannel.Huawei }],
    analyticsSDKParameters: [createTAInfo('HUAWEI_MINI')],
  };
}
