/*
 * Builds the settings that tell the game which login, payment, ad and analytics channels to use on
 * ByteDance.
 */
import { CHANNEL, PLATFORM_TYPE } from '../../../core/framework-enum';
import { AdChannel, LoginChannel, PayChannel, type SDKInfo } from '../../sdk-info';
import { createTAInfo } from '../common-sdk-info';

/**
 * Shared by requests, login and analytics, so a change here affects all three.
 */
const gameChannel = 'KAVORE';

export const createByteDanceInfo = (): SDKInfo => ({
  platform: PLATFORM_TYPE.BYTEDANCE,
  channel: CHANNEL.NONE,
  requestChannel: gameChannel,
  loginSDKParameters: [
    { channel: LoginChannel.KAVORE, appId: import.meta.env?.BUILD_SDK_APP_ID, gameChannel },
  ],
  paySDKParameter: { channel: PayChannel.KV },
  adSDKParameters: [{ channel: AdChannel.TT }],
  analyticsSDKParameters: [createTAInfo(gameChannel)],
});
