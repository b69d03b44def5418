import {
  copyFileSync,
  existsSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  renameSync,
  rmSync,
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
import type { Faults } from './faults';
import { appFolder, serverFolder } from './paths';
import { type BuildSettings, readSettings } from './settings';

/** Writes what changed, then the boot files that name it, and clears away what they don't name. */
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
  clear(appFolder, [...bootFiles, ...(places[0]?.bundles.map(folderOf) ?? [])]);
  clear(server, [...bootFiles, 'remote']);
  clear(`${server}/remote`, places[1]?.bundles.map(folderOf) ?? []);
  return { bundles: bundles.length, written };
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

/** Answers whether it had to be written. The index comes last: where it is, all is there. */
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

function clear(folder: string, kept: readonly string[]): void {
  for (const name of existsSync(folder) ? readdirSync(folder) : []) {
    if (!kept.includes(name)) rmSync(`${folder}/${name}`, { recursive: true });
  }
}
