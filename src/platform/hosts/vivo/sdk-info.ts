/*
 * Selects Vivo for login, payment and ads, and names the game 'MINI_VIVO' in analytics. Login and
 * payment share one app id, read from the build's environment at each call.
 */
import { CHANNEL, PLATFORM_TYPE } from '../../../core/framework-enum';
import { AdChannel, LoginChannel, PayChannel, type SDKInfo } from '../../sdk-info';
import { createTAInfo } from '../common-sdk-info';

export function createMiniVivoInfo(): SDKInfo {
  const appId = import.meta.env?.BUILD_SDK_APP_ID;
  return {
    platform: PLATFORM_TYPE.MiniVivo,
    channel: CHANNEL.NONE,
    requestChannel: 'MINI_VIVO',
    loginSDKParameters: [{ channel: LoginChannel.MiniVivo, appId }],
    paySDKParameter: { channel: PayChannel.Vivo, appId },
    adSDKParameters: [{ channel: AdChannel.Vivo }],
    analyticsSDKParameters: [createTAInfo('MINI_VIVO')],
  };
}
