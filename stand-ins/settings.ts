import type { BuildSetting } from '../src/platform/build-settings';

/** The environment of a build that runs in its stand-in. Addresses are those of the game's own server. */
export function standInSettings(): Record<string, string> {
  const settings: Partial<Record<BuildSetting, string>> = {
    APP_ID: 'stand-in',
    PARTNER_APP_ID: 'stand-in-partner',
    PICTURE_URL: '/stand-in',
    CONTACT: 'help@example.com',
    AD_UNITS: '*=1',
    TA_APP_ID: 'stand-in',
    GRAVITY_APP_ID: 'stand-in',
    GRAVITY_TOKEN: 'stand-in',
    CHANNEL_GAME_ID: 'stand-in',
    CHANNEL_URL: '/channel',
    CHANNEL_ARCHIVE_KEY: 'stand-in-archive-key',
  };
  return Object.fromEntries(
    Object.entries(settings).map(([name, value]) => [`BUILD_SDK_${name}`, value]),
  );
}
