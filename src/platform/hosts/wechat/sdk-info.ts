/*
 * Lists the channels with which WeChat builds log in, take payments, show ads and send analytics.
 */
import { CHANNEL, PLATFORM_TYPE } from '../../../core/framework-enum';
import { sharePictureUrl } from '../../build-settings';
import { AdChannel, LoginChannel, PayChannel, type SDKInfo } from '../../sdk-info';
import { createGravityInfo, createTAInfo } from '../common-sdk-info';

/**
 * Each call builds a new object. Without `import.meta.env`, the ids are undefined rather than an
 * error. The pay agent shows `messageCardUrl` as the picture of its customer service card.
 */
export const createWechatMiniGameInfo = (): SDKInfo => ({
  platform: PLATFORM_TYPE.MiniWechat,
  channel: CHANNEL.NONE,
  partnerAppId: import.meta.env?.BUILD_SDK_PARTNER_APP_ID,
  loginSDKParameters: [
    { channel: LoginChannel.MiniWechat, appId: import.meta.env?.BUILD_SDK_APP_ID },
  ],
  paySDKParameter: { channel: PayChannel.Midas, messageCardUrl: sharePictureUrl('zhifu.png') },
  adSDKParameters: [{ channel: AdChannel.WX }],
  analyticsSDKParameters: [
    createGravityInfo(import.meta.env?.BUILD_SDK_APP_ID),
    createTAInfo('wechat_mini'),
  ],
});
