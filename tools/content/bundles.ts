import { bundlePath } from '../../src/core/assets/bundle-path';
import type { AssetEntry, BundleIndex } from '../../src/engine/assets/format';
import type { Asset } from './assets';
import { type ListedBundle, md5 } from './boot-files';
import type { Faults } from './faults';

/**
 * An asset whose references are checked. `uses` lists the assets to which it refers, as
 * "type:path".
 */
export interface LinkedAsset extends Asset {
  readonly uses: readonly string[];
}

export interface Bundle extends ListedBundle {
  readonly index: string;
  readonly assets: readonly LinkedAsset[];
}

export function groupIntoBundles(assets: readonly LinkedAsset[]): Bundle[] {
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
    return {
      name,
      version: md5(text).slice(0, 5),
      index: text,
      assets: group,
      needs: [...needs].sort(),
      priority,
      remote: folder.startsWith('remote/'),
    };
  });
}

const byName = ([a]: [string, unknown], [b]: [string, unknown]): number => (a < b ? -1 : 1);

/**
 * Reports bundles that need each other. Each would wait for the others, so the game could never
 * load them.
 */
export function reportBundleCycles(bundles: readonly Bundle[], faults: Faults): void {
  const named = new Map(bundles.map((bundle) => [bundle.name, bundle]));
  const done = new Set<string>();
  const follow = (name: string, way: readonly string[]): void => {
    if (way.includes(name)) {
      const cycle = [...way.slice(way.indexOf(name)), name].join(' → ');
      const advice = 'Move the assets that they share into a separate bundle';
      faults.add('content/assets', '', `bundles need each other: ${cycle}`, advice);
      return;
    }
    if (done.has(name)) return;
    for (const next of named.get(name)?.needs ?? []) follow(next, [...way, name]);
    done.add(name);
  };
  for (const { name } of bundles) follow(name, []);
}
