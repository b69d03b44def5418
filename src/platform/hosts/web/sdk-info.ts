/*
 * Selects the browser's own channels for login, payment and ads, and names the game 'web' in
 * analytics. No channel gets an app id here.
 */
import { CHANNEL, PLATFORM_TYPE } from '../../../core/framework-enum';
import { AdChannel, LoginChannel, PayChannel, type SDKInfo } from '../../sdk-info';
import { createTAInfo } from '../common-sdk-info';

export const createWebInfo = (): SDKInfo => ({
  platform: PLATFORM_TYPE.WEB,
  channel: CHANNEL.NONE,
  groupUrl: import.meta.env?.BUILD_SDK_GROUP_URL,
  loginSDKParameters: [{ channel: LoginChannel.Default }],
  paySDKParameter: { channel: PayChannel.Web },
  adSDKParameters: [{ channel: AdChannel.Default }],
  analyticsSDKParameters: [createTAInfo('web')],
});
