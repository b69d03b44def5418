import { AnalyticsChannel, type SDKParameter } from '../sdk-info';

/**
 * Returns the settings for the analytics service that all builds share. `gameChannel` is the name
 * under which a build reports.
 */
export const createTAInfo = (gameChannel: string): SDKParameter<AnalyticsChannel> => ({
  channel: AnalyticsChannel.TA,
  appId: import.meta.env?.BUILD_SDK_TA_APP_ID,
  serverUrl: import.meta.env?.BUILD_SDK_TA_URL,
  gameChannel,
});

export const createGravityInfo = (appId?: string): SDKParameter<AnalyticsChannel> => ({
  channel: AnalyticsChannel.Gravity,
  appId,
  appKey: import.meta.env?.BUILD_SDK_GRAVITY_TOKEN,
});
