import { readFileSync } from 'node:fs';
import { projectFolder } from './paths';

/**
 * Settings of a build that the boot files contain. Each has an environment variable and a default.
 */
const defaults = {
  /** An address without a host refers to the host from which the page was loaded. */
  serverUrl: ['BUILD_SERVER_URL', '/kesto/api/msg'],
  contentUrl: ['BUILD_CONTENT_URL', '/content'],
  /** Folder of the publishing channel on the content server; may be empty. */
  channel: ['BUILD_CHANNEL', 'local'],
  package: ['BUILD_PACKAGE', 'lane.osmanthus.game'],
  version: ['BUILD_VERSION', ''],
  /** "1" lets the game download newer content than it was shipped with. */
  hotUpdate: ['BUILD_HOT_UPDATE', '1'],
  /** Picture behind the loading screen, as a full URL; may be empty. */
  loadingPicture: ['BUILD_LOADING_PICTURE', ''],
} as const;

export type BuildSettings = Record<keyof typeof defaults | 'platform', string>;

/** `platform` is the name of the platform's folder on the content server. */
export function readBuildSettings(platform = 'web', env = process.env): BuildSettings {
  const settings = Object.fromEntries(
    Object.entries(defaults).map(([name, [variable, value]]) => [name, env[variable] ?? value]),
  ) as BuildSettings;
  settings.platform = platform;
  settings.version ||= JSON.parse(readFileSync(`${projectFolder}/package.json`, 'utf8')).version;
  for (const [name, value] of Object.entries(settings)) {
    if (/[|\n]/.test(value))
      throw new Error(`Remove "|" and line breaks from the build's ${name}: ${value}`);
  }
  return settings;
}
