import { copyFileSync, existsSync, mkdirSync } from 'node:fs';
import { bundleFolderName, readBootFiles, writeBootFiles, writeFileAtomically } from './boot-files';
import { type Bundle, groupIntoBundles, type LinkedAsset, reportBundleCycles } from './bundles';
import { recordBuildAndPruneOld } from './earlier-builds';
import type { Faults } from './faults';
import { appFolder, platformContentFolder } from './paths';
import { readBuildSettings } from './settings';

/**
 * Writes the bundles that have changed, then the boot files that list them. Also removes the files
 * of old builds.
 */
export function writeBundlesAndBootFiles(
  assets: readonly LinkedAsset[],
  faults: Faults,
): { bundles: number; written: number } {
  const settings = readBuildSettings();
  const bundles = groupIntoBundles(assets);
  reportBundleCycles(bundles, faults);

  const server = platformContentFolder(settings);
  const places = [
    { folder: appFolder, bundles: bundles.filter(({ remote }) => !remote) },
    { folder: `${server}/remote`, bundles: bundles.filter(({ remote }) => remote) },
  ];
  let written = 0;
  for (const { folder, bundles: those } of places) {
    for (const bundle of those) if (writeBundle(folder, bundle)) written++;
  }
  const bootFiles = writeBootFiles([appFolder, server], settings, bundles);
  recordBuildAndPruneOld(appFolder, [
    ...bootFiles,
    ...(places[0]?.bundles.map(bundleFolderName) ?? []),
  ]);
  recordBuildAndPruneOld(server, [...bootFiles, 'remote']);
  recordBuildAndPruneOld(`${server}/remote`, places[1]?.bundles.map(bundleFolderName) ?? []);
  return { bundles: bundles.length, written };
}

/**
 * Returns the names of the bundle folders that belong to the latest build. Folders of earlier
 * builds are still next to them.
 */
export const currentBundleFolders = (): Set<string> =>
  new Set(readBootFiles(appFolder).bundles.map(bundleFolderName));

/**
 * Returns whether the bundle had to be written. Its index is written last, so a folder with an
 * index is complete.
 */
function writeBundle(parent: string, bundle: Bundle): boolean {
  const folder = `${parent}/${bundleFolderName(bundle)}`;
  if (existsSync(`${folder}/index.json`)) return false;
  mkdirSync(folder, { recursive: true });
  for (const asset of bundle.assets) {
    for (const { name } of asset.files) {
      copyFileSync(`${asset.folder}/${name}`, `${folder}/${name}`);
    }
  }
  writeFileAtomically(`${folder}/index.json`, bundle.index);
  return true;
}
