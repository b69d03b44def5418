import { relative, sep } from 'node:path';
import { fileURLToPath } from 'node:url';
import type { BuildSettings } from './settings';

export const projectFolder = fileURLToPath(new URL('../..', import.meta.url)).replace(/[\\/]$/, '');
export const assetFolder = `${projectFolder}/content/assets`;
export const cacheFolder = `${projectFolder}/build/cache/content`;
/** What ships with the app. */
export const appFolder = `${projectFolder}/build/app`;
/** What the page itself is built with. */
export const pageFolder = `${projectFolder}/build/page`;
/** What the content server offers. */
export const serverFolder = `${projectFolder}/build/content`;
/** The part of it where a platform's app looks. */
export const platformContentFolder = ({
  platform,
  channel,
}: Pick<BuildSettings, 'platform' | 'channel'>): string =>
  [serverFolder, platform, channel].filter(Boolean).join('/');
/** Its pictures for messages in chats. */
export const shareFolder = `${serverFolder}/kestoMerge/wxshare`;

/** As it is written in messages: from the project's folder, with "/". */
export const relativeToProject = (file: string): string =>
  relative(projectFolder, file).split(sep).join('/');
