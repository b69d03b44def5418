/*
 * Builds the setup data that names the login, payment, ad and analytics channels of this platform.
 * Login and payment share one app id, which is set at build time and stays undefined if the build
 * doesn't give it. The payment agent then sends an empty text.
 */
import { CHANNEL, PLATFORM_TYPE } from '../../../core/framework-enum';
import { AdChannel, LoginChannel, PayChannel, type SDKInfo } from '../../sdk-info';
import { createTAInfo } from '../common-sdk-info';

export function createOppoMiniInfo(): SDKInfo {
  const appId = import.meta.env?.BUILD_SDK_APP_ID;
  return {
    platform: PLATFORM_TYPE.OPPO_MINI,
    channel: CHANNEL.NONE,
    requestChannel: 'OPPO_MINI',
    loginSDKParameters: [{ channel: LoginChannel.MiniOppo, appId }],
    paySDKParameter: { channel: PayChannel.Oppo, appId },
    adSDKParameters: [{ channel: AdChannel.Oppo }],
    analyticsSDKParameters: [createTAInfo('OPPOMINI')],
  };
}
