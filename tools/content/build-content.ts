import { makeAssets } from './assets';
import { removeOldCacheFiles } from './cache';
import { Faults } from './faults';
import { writePageFont } from './first-font';
import { writePagePicture } from './first-picture';
import { linkAssets } from './link';
import { findSources } from './sources';
import { writeTouchIcon } from './touch-icon';
import { writeBundlesAndBootFiles } from './write-bundles';

export async function buildContent(): Promise<{ faults: string[]; summary: string }> {
  const start = performance.now();
  const faults = new Faults();
  const sources = await findSources(faults);
  const assets = linkAssets(await makeAssets(sources, faults), sources, faults);
  // Imported here because a table that can't be loaded must not stop the whole build.
  await import('./tables/check-tables')
    .then(({ checkTables }) => checkTables(faults))
    .catch((error) => faults.addErrorOnce('content/tables', error));
  await import('./releases/check-releases')
    .then(({ checkReleases }) => checkReleases(faults))
    .catch((error) => faults.addErrorOnce('content/releases.json', error));
  const { bundles, written } = writeBundlesAndBootFiles(assets, faults);
  await Promise.all([writePagePicture(), writePageFont(), writeTouchIcon()]);
  await import('./share-pictures')
    .then(({ writeSharePictures }) => writeSharePictures())
    .catch((error) => faults.addErrorOnce('content/art/share-pictures.ts', error));
  if (written > 0) await removeOldCacheFiles();
  const seconds = ((performance.now() - start) / 1000).toFixed(1);
  const summary = `Content: ${assets.length} assets in ${bundles} bundles, ${written} of them new, in ${seconds} s.`;
  return { faults: faults.lines, summary };
}
