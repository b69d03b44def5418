import type { BuildSettings } from '../src/platform/build-settings';

/**
 * Settings for a build that runs in its stand-in. The addresses are those of the game's own server.
 */
export const standInSettings = {
  BUILD_SDK_APP_ID: 'stand-in',
  BUILD_SDK_PARTNER_APP_ID: 'stand-in-partner',
  BUILD_SDK_PICTURE_URL: '/stand-in',
  BUILD_SDK_CONTACT: 'help@example.com',
  BUILD_SDK_AD_UNITS: '*=1',
  BUILD_SDK_HUAWEI_PUBLIC_KEY: 'stand-in',
  BUILD_SDK_TA_APP_ID: 'stand-in',
  BUILD_SDK_GRAVITY_APP_ID: 'stand-in',
  BUILD_SDK_GRAVITY_TOKEN: 'stand-in',
  BUILD_SDK_CHANNEL_GAME_ID: 'stand-in',
  BUILD_SDK_CHANNEL_URL: '/channel',
  BUILD_SDK_CHANNEL_ARCHIVE_KEY: 'stand-in-archive-key',
} satisfies BuildSettings;
