import { copyFileSync, existsSync, mkdirSync } from 'node:fs';
import { folderOf, readBootFiles, writeBootFiles, writeWhole } from './boot-files';
import { type Bundle, gatherBundles, type LinkedAsset, refuseCircles } from './bundles';
import { pruneEarlierBuilds } from './earlier-builds';
import type { Faults } from './faults';
import { appFolder, contentFolder } from './paths';
import { readSettings } from './settings';

/** Writes what changed, then the boot files that name it, and removes what is long outdated. */
export function writeBundles(
  assets: readonly LinkedAsset[],
  faults: Faults,
): { bundles: number; written: number } {
  const settings = readSettings();
  const bundles = gatherBundles(assets);
  refuseCircles(bundles, faults);

  const server = contentFolder(settings);
  const places = [
    { folder: appFolder, bundles: bundles.filter(({ remote }) => !remote) },
    { folder: `${server}/remote`, bundles: bundles.filter(({ remote }) => remote) },
  ];
  let written = 0;
  for (const { folder, bundles: those } of places) {
    for (const bundle of those) if (writeBundle(folder, bundle)) written++;
  }
  const bootFiles = writeBootFiles([appFolder, server], settings, bundles);
  pruneEarlierBuilds(appFolder, [...bootFiles, ...(places[0]?.bundles.map(folderOf) ?? [])]);
  pruneEarlierBuilds(server, [...bootFiles, 'remote']);
  pruneEarlierBuilds(`${server}/remote`, places[1]?.bundles.map(folderOf) ?? []);
  return { bundles: bundles.length, written };
}

/** The folders of the bundles that the last build has named; earlier ones lie beside them. */
export const currentBundleFolders = (): Set<string> =>
  new Set(readBootFiles(appFolder).bundles.map(folderOf));

/** Returns whether it had to be written. The index comes last: where it is, all is there. */
function writeBundle(parent: string, bundle: Bundle): boolean {
  const folder = `${parent}/${folderOf(bundle)}`;
  if (existsSync(`${folder}/index.json`)) return false;
  mkdirSync(folder, { recursive: true });
  for (const asset of bundle.assets) {
    for (const { name } of asset.files) {
      copyFileSync(`${asset.folder}/${name}`, `${folder}/${name}`);
    }
  }
  writeWhole(`${folder}/index.json`, bundle.index);
  return true;
}
