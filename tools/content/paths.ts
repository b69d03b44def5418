import { relative, sep } from 'node:path';
import { fileURLToPath } from 'node:url';
import type { BuildSettings } from './settings';

export const projectFolder = fileURLToPath(new URL('../..', import.meta.url)).replace(/[\\/]$/, '');
export const assetFolder = `${projectFolder}/content/assets`;
export const cacheFolder = `${projectFolder}/build/cache/content`;
/** Content that ships with the app. */
export const appFolder = `${projectFolder}/build/app`;
/** Files that the page itself is built with, such as its first picture. */
export const pageFolder = `${projectFolder}/build/page`;
/** Content that the server offers for download. */
export const serverFolder = `${projectFolder}/build/content`;
/**
 * Returns the folder on the content server in which the apps of a platform look for their content.
 */
export const platformContentFolder = ({
  platform,
  channel,
}: Pick<BuildSettings, 'platform' | 'channel'>): string =>
  [serverFolder, platform, channel].filter(Boolean).join('/');
/** Pictures for the messages that players share in chats. */
export const shareFolder = `${serverFolder}/kestoMerge/wxshare`;

/** Returns a file's path as messages show it: relative to the project's folder, with "/". */
export const relativeToProject = (file: string): string =>
  relative(projectFolder, file).split(sep).join('/');
