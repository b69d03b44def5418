/*
 * Selects QQ for login, payment and ads, and names the game 'qq_mini' in analytics. Only the login
 * entry carries the app id, which comes from the build's environment.
 */
import { CHANNEL, PLATFORM_TYPE } from '../../../core/framework-enum';
import { AdChannel, LoginChannel, PayChannel, type SDKInfo } from '../../sdk-info';
import { createTAInfo } from '../common-sdk-info';

export const createQQMiniGameInfo = (): SDKInfo => ({
  platform: PLATFORM_TYPE.QQ,
  channel: CHANNEL.NONE,
  loginSDKParameters: [{ channel: LoginChannel.QQ, appId: import.meta.env?.BUILD_SDK_APP_ID }],
  paySDKParameter: { channel: PayChannel.QQ },
  adSDKParameters: [{ channel: AdChannel.QQ }],
  analyticsSDKParameters: [createTAInfo('qq_mini')],
});
