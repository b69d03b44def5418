import { createHash } from 'node:crypto';
import { bundlePath } from '../../src/core/assets/bundle-path';
import type { AssetEntry, BundleIndex } from '../../src/engine/assets/format';
import type { Asset } from './assets';
import type { Faults } from './faults';
import type { BuildSettings } from './settings';

/** An asset whose references are followed, with the keys of those it needs. */
export interface LinkedAsset extends Asset {
  readonly uses: readonly string[];
}

export interface Bundle {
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
const packagedOnPhones = [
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
const packaged: Readonly<Record<string, readonly string[]>> = {
  android: packagedOnPhones,
  ios: packagedOnPhones,
};

/** Puts the assets into their bundles. */
export function gatherBundles(
  assets: readonly LinkedAsset[],
  { platform }: BuildSettings,
): Bundle[] {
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

export const folderOf = ({ name, version }: Bundle): string => `${name}_${version}`;

/** A bundle waits for those that it needs: in a circle none would ever be loaded. */
export function refuseCircles(bundles: readonly Bundle[], faults: Faults): void {
  const named = new Map(bundles.map((bundle) => [bundle.name, bundle]));
  const done = new Set<string>();
  const follow = (name: string, way: readonly string[]): void => {
    if (way.includes(name)) {
      const circle = [...way.slice(way.indexOf(name)), name].join(' → ');
      const advice = 'Move what they share into a bundle of its own';
      faults.add('content/assets', '', `bundles need each other: ${circle}`, advice);
      return;
    }
    if (done.has(name)) return;
    for (const next of named.get(name)?.needs ?? []) follow(next, [...way, name]);
    done.add(name);
  };
  for (const { name } of bundles) follow(name, []);
}

export const md5 = (text: string): string => createHash('md5').update(text).digest('hex');
