import { downloadCache, timers } from '../../engine';
import { Logger } from '../logger';
import { AssetBundleInfoChecker } from './asset-bundle-info-checker';
import { bundleFolderName } from './boot-files';

/**
 * Deletes the downloaded files of bundles that no longer exist or have a new version. The pause
 * is in seconds. If it is 0, all files are deleted at once.
 */
export async function deleteObsoleteDownloads(pauseBetweenFiles: number): Promise<void> {
  try {
    const obsolete = (await downloadCache.list()).filter(isObsolete);
    if (obsolete.length === 0) return Logger.info('No obsolete asset bundle to delete.');
    Logger.info('Need delete old assets:', obsolete);
    for (const path of obsolete) {
      await downloadCache.remove(path);
      if (pauseBetweenFiles > 0) await timers.sleep(pauseBetweenFiles);
    }
  } catch (error) {
    // Outdated files only take up space until the next start tries again.
    Logger.warn("Outdated downloads can't be deleted. The next start tries again:", error);
  }
}

/**
 * Whether a downloaded file belongs to a bundle, or a version of a bundle, that the game no longer
 * uses. Files outside of bundle folders, such as bundle lists, don't count: other code takes care
 * of them.
 */
function isObsolete(path: string): boolean {
  const [, folder, name] = /^((.+)_[^_/]+)\//.exec(path) ?? [];
  if (!folder || !name) return false;
  const info = AssetBundleInfoChecker.assetBundleInfoForName(name);
  return !info || bundleFolderName(info) !== folder;
}
