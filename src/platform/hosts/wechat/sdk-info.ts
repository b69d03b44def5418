import { CHANNEL, PLATFORM_TYPE } from '../../../core/framework-enum';
import { buildSetting, sharePicture } from '../../build-settings';
import { AdChannel, LoginChannel, PayChannel, type SDKInfo } from '../../sdk-info';
import { createGravityInfo, createTAInfo } from '../common-sdk-info';

export const createWechatMiniGameInfo = (): SDKInfo => ({
  platform: PLATFORM_TYPE.MiniWechat,
  channel: CHANNEL.NONE,
  partnerAppId: buildSetting('PARTNER_APP_ID'),
  loginSDKParameters: [{ channel: LoginChannel.MiniWechat, appId: buildSetting('APP_ID') }],
  paySDKParameter: { channel: PayChannel.Midas, messageCardUrl: sharePicture('zhifu.png') },
  adSDKParameters: [{ channel: AdChannel.WX }],
  analyticsSDKParameters: [createGravityInfo(buildSetting('APP_ID')), createTAInfo('wechat_mini')],
});
