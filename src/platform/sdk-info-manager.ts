import { CHANNEL, PLATFORM_TYPE } from '../core/framework-enum';
import { AdChannel, AnalyticsChannel, LoginChannel, PayChannel, type SDKInfo } from './sdk-info';

/** One row for each platform. */
const sdkInfos: readonly SDKInfo[] = [
  {
    platform: PLATFORM_TYPE.WEB,
    channel: CHANNEL.NONE,
    loginSDKParameters: [{ channel: LoginChannel.Default }],
    paySDKParameter: { channel: PayChannel.Web },
    adSDKParameters: [{ channel: AdChannel.Default }],
    analyticsSDKParameters: [{ channel: AnalyticsChannel.TA, gameChannel: 'web' }],
  },
];

export class SDKInfoManager {
  readonly sdkInfos = sdkInfos;

  infoFor(platform: PLATFORM_TYPE | undefined): SDKInfo | null {
    return this.sdkInfos.find((info) => info.platform === platform) ?? null;
  }
}
