import {
  copyFileSync,
  existsSync,
  mkdirSync,
  readFileSync,
  renameSync,
  writeFileSync,
} from 'node:fs';
import {
  type Bundle,
  folderOf,
  gatherBundles,
  type LinkedAsset,
  md5,
  refuseCircles,
} from './bundles';
import { pruneEarlierBuilds } from './earlier-builds';
import type { Faults } from './faults';
import { appFolder, serverFolder } from './paths';
import { type BuildSettings, readSettings } from './settings';

/** Writes what changed, then the boot files that name it, and removes what is long outdated. */
export function writeBundles(
  assets: readonly LinkedAsset[],
  faults: Faults,
): { bundles: number; written: number } {
  const settings = readSettings();
  const bundles = gatherBundles(assets, settings);
  refuseCircles(bundles, faults);

  const server = [serverFolder, settings.platform, settings.channel].filter(Boolean).join('/');
  const places = [
    { folder: appFolder, bundles: bundles.filter(({ remote }) => !remote) },
    { folder: `${server}/remote`, bundles: bundles.filter(({ remote }) => remote) },
  ];
  let written = 0;
  for (const { folder, bundles: those } of places) {
    for (const bundle of those) if (writeBundle(folder, bundle)) written++;
  }

  const [local = '', remote = ''] = places.map((place) => place.bundles.map(describe).join('\n'));
  const lists = { [`bundle_infos_${md5(local)}.txt`]: local };
  lists[`remote_bundle_infos_${md5(remote)}.txt`] = remote;
  const build = describeBuild(settings, md5(local), md5(remote));
  for (const folder of [appFolder, server]) {
    for (const [name, text] of Object.entries(lists)) writeWhole(`${folder}/${name}`, text);
    // Last: it names all that must be there before.
    writeWhole(`${folder}/bundle_build.txt`, build);
  }
  const bootFiles = ['bundle_build.txt', ...Object.keys(lists)];
  pruneEarlierBuilds(appFolder, [...bootFiles, ...(places[0]?.bundles.map(folderOf) ?? [])]);
  pruneEarlierBuilds(server, [...bootFiles, 'remote']);
  pruneEarlierBuilds(`${server}/remote`, places[1]?.bundles.map(folderOf) ?? []);
  return { bundles: bundles.length, written };
}

/** The folders of the bundles that the last build has named; earlier ones lie beside them. */
export function currentBundleFolders(): Set<string> {
  const read = (name: string): string => readFileSync(`${appFolder}/${name}.txt`, 'utf8');
  const [local, remote] = read('bundle_build').split('|').slice(4);
  const lines = [`bundle_infos_${local}`, `remote_bundle_infos_${remote}`].flatMap((list) =>
    read(list).split('\n'),
  );
  return new Set(lines.map((line) => line.split('|', 2).join('_')));
}

/** One line of a bundle list. */
const describe = ({ name, version, needs, priority, remote }: Bundle): string =>
  [name, version, JSON.stringify(needs), priority, remote, false].join('|');

/** The build line. Its time, by which the game finds the newest, changes only with the rest. */
function describeBuild(settings: BuildSettings, local: string, remote: string): string {
  const line = (time: string): string =>
    [
      settings.platform,
      settings.serverUrl,
      settings.contentUrl,
      settings.channel,
      local,
      remote,
      settings.package,
      settings.version,
      settings.hotUpdate === '1' ? 1 : 0,
      time,
      settings.loadingPicture,
    ].join('|');
  const file = `${appFolder}/bundle_build.txt`;
  const present = existsSync(file) ? readFileSync(file, 'utf8') : '';
  return line(present.split('|')[9] ?? '') === present ? present : line(String(Date.now()));
}

/** Returns whether it had to be written. The index comes last: where it is, all is there. */
function writeBundle(parent: string, bundle: Bundle): boolean {
  const folder = `${parent}/${folderOf(bundle)}`;
  if (existsSync(`${folder}/index.json`)) return false;
  mkdirSync(folder, { recursive: true });
  for (const asset of bundle.assets) {
    for (const { name } of asset.files)
      copyFileSync(`${asset.folder}/${name}`, `${folder}/${name}`);
  }
  writeWhole(`${folder}/index.json`, bundle.index);
  return true;
}

/** A reader never sees half a file. */
function writeWhole(file: string, text: string): void {
  if (existsSync(file) && readFileSync(file, 'utf8') === text) return;
  mkdirSync(file.slice(0, file.lastIndexOf('/')), { recursive: true });
  writeFileSync(`${file}.new`, text);
  renameSync(`${file}.new`, file);
}
