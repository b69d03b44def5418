import { downloads, timers } from '../../engine';
import { Logger } from '../logger';
import { AssetBundleInfoChecker } from './asset-bundle-info-checker';
import { bundleFolderName } from './boot-files';

/**
 * Deletes the downloaded files of bundles that are gone or have another version now, one every
 * `interval` seconds, or all at once for 0.
 */
export async function deleteObsoleteDownloads(interval: number): Promise<void> {
  try {
    const obsolete = (await downloads.list()).filter(isObsolete);
    if (obsolete.length === 0) return Logger.info('No obsolete asset bundle to delete.');
    Logger.info('Need delete old assets:', obsolete);
    for (const path of obsolete) {
      await downloads.remove(path);
      if (interval > 0) await timers.sleep(interval);
    }
  } catch (error) {
    // It only costs room until the next start.
    Logger.warn('Old assets stay:', error);
  }
}

/** What lies in no bundle's folder belongs to somebody else. */
function isObsolete(path: string): boolean {
  const [, folder, name] = /^((.+)_[^_/]+)\//.exec(path) ?? [];
  if (!folder || !name) return false;
  const info = AssetBundleInfoChecker.assetBundleInfoForName(name);
  return !info || bundleFolderName(info) !== folder;
}
