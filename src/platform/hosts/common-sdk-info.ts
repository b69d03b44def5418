import { buildSetting } from '../build-settings';
import { AnalyticsChannel, type SDKParameter } from '../sdk-info';

/** Every build reports there, under its own name. */
export const createTAInfo = (gameChannel: string): SDKParameter<AnalyticsChannel> => ({
  channel: AnalyticsChannel.TA,
  appId: buildSetting('TA_APP_ID'),
  serverUrl: buildSetting('TA_URL'),
  gameChannel,
});

export const createGravityInfo = (appId: string): SDKParameter<AnalyticsChannel> => ({
  channel: AnalyticsChannel.Gravity,
  appId,
  appKey: buildSetting('GRAVITY_TOKEN'),
});
