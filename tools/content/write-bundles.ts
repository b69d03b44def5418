import { createHash } from 'node:crypto';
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
import { bundlePath } from '../../src/core/assets/bundle-path';
import type { AssetEntry, BundleIndex } from '../../src/engine/assets/format';
import type { Asset } from './assets';
import type { Faults } from './faults';
import { appFolder, serverFolder } from './paths';
import { type BuildSettings, readSettings } from './settings';

/** An asset whose references are followed, with the keys of those it needs. */
export interface LinkedAsset extends Asset {
  readonly uses: readonly string[];
}

interface Bundle {
  readonly name: string;
  readonly version: string;
  readonly index: string;
  readonly assets: readonly LinkedAsset[];
  /** Names of bundles that must be loaded before this one. */
  readonly needs: readonly string[];
  readonly priority: number;
  readonly remote: boolean;
}

/**
 * Remote bundles that ship in the package on platforms where it is installed, by the beginning of
 * their names.
 */
const packaged: Readonly<Record<string, readonly string[]>> = (() => {
  const phone = [
    'remote_activity_entrybuttons',
    'remote_reward',
    'remote_tasknpcspine',
    'remote_story_audio',
    'remote_story_scene',
    'remote_drawing_lead',
    'remote_activity_giftpack',
    'remote_activity_jigsawgiftbox',
    'remote_audio_puzzle',
    'remote_bank_bankview',
    'remote_rooms_room1060001',
    'remote_rooms_room1060002',
    'remote_rooms_room1060003',
    'remote_views_store',
  ];
  return { android: phone, ios: phone };
})();

/** Writes what changed, then the boot files that name it, and clears away what they don't name. */
export async function writeBundles(
  assets: readonly LinkedAsset[],
  faults: Faults,
): Promise<{ bundles: number; written: number }> {
  const settings = readSettings();
  const bundles = gather(assets, settings);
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

function gather(assets: readonly LinkedAsset[], { platform }: BuildSettings): Bundle[] {
  const groups = new Map<string, LinkedAsset[]>();
  for (const asset of assets) {
    const group = groups.get(asset.place.bundle);
    if (group) group.push(asset);
    else groups.set(asset.place.bundle, [asset]);
  }
  return [...groups].sort(byName).map(([name, group]): Bundle => {
    const { folder, priority } = (group[0] as LinkedAsset).place;
    const needs = new Set<string>();
    const entries = group.map(({ type, place, data, files, uses }): AssetEntry => {
      for (const key of uses) needs.add(bundlePath(key.slice(key.indexOf(':') + 1))?.bundle ?? '');
      return {
        type,
        path: place.inside,
        ...(data !== undefined && { data }),
        ...(files.length > 0 && { files }),
        ...(uses.length > 0 && { uses }),
      };
    });
    needs.delete(name);
    const index: BundleIndex = { format: 1, name, folder, assets: entries };
    const text = JSON.stringify(index);
    const shipped = packaged[platform]?.some((start) => name.startsWith(start));
    return {
      name,
      version: md5(text).slice(0, 5),
      index: text,
      assets: group,
      needs: [...needs].sort(),
      priority,
      remote: folder.startsWith('remote/') && !shipped,
    };
  });
}

const byName = ([a]: [string, unknown], [b]: [string, unknown]): number => (a < b ? -1 : 1);

const folderOf = ({ name, version }: Bundle): string => `${name}_${version}`;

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

function refuseCircles(bundles: readonly Bundle[], faults: Faults): void {
  const byName = new Map(bundles.map((bundle) => [bundle.name, bundle]));
  const done = new Set<string>();
  const follow = (name: string, way: readonly string[]): void => {
    if (way.includes(name)) {
      const circle = [...way.slice(way.indexOf(name)), name].join(' → ');
      const advice = 'Move what they share into a bundle of its own';
      faults.add('content/assets', '', `bundles need each other: ${circle}`, advice);
      return;
    }
    if (done.has(name)) return;
    for (const next of byName.get(name)?.needs ?? []) follow(next, [...way, name]);
    done.add(name);
  };
  for (const { name } of bundles) follow(name, []);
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

const md5 = (text: string): string => createHash('md5').update(text).digest('hex');
