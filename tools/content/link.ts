import type { AtlasData, SkeletonData } from '../../src/engine/assets/format';
import type { Asset } from './assets';
import { readComponents } from './components';
import { type Faults, suggest } from './faults';
import { linkPrefab } from './link-prefab';
import { shown } from './paths';
import type { LinkedAsset } from './write-bundles';

/** Follows the references from asset to asset, and refuses those that lead nowhere. */
export function link(assets: readonly Asset[], faults: Faults): LinkedAsset[] {
  const world = new World(assets, faults);
  const { components } = readComponents();
  return assets
    .map((asset) => {
      const uses = new Set<string>();
      const found = faults.lines.length;
      let { data } = asset;
      if (asset.type === 'prefab') data = linkPrefab(asset, world, components, uses);
      if (asset.type === 'skeleton') linkSkeleton(asset, world, uses);
      return faults.lines.length > found ? null : { ...asset, data, uses: [...uses].sort() };
    })
    .filter((asset) => asset !== null);
}

function linkSkeleton(asset: Asset, world: World, uses: Set<string>): void {
  for (const [skin, attachments] of Object.entries((asset.data as SkeletonData).skins)) {
    for (const [slot, { frame }] of Object.entries(attachments)) {
      world.frame(frame, asset, `skin "${skin}", slot "${slot}"`, uses);
    }
  }
}

/** All assets by type and path, for whoever refers to one. */
export class World {
  private readonly assets: ReadonlyMap<string, Asset>;
  private readonly texts: Readonly<Record<string, string>>;

  constructor(
    assets: readonly Asset[],
    readonly faults: Faults,
  ) {
    this.assets = new Map(assets.map((asset) => [`${asset.type}:${asset.path}`, asset]));
    this.texts = (this.assets.get(textTable)?.data ?? {}) as Readonly<Record<string, string>>;
  }

  /** `reference` is "atlas path#frame name", or the path of a single picture. */
  frame(reference: string, from: Asset, place: string, uses: Set<string>): void {
    const [path = '', name] = reference.split('#');
    if (name === undefined) {
      this.asset(`frame:${path}/spriteFrame`, from, place, uses);
      return;
    }
    const atlas = this.asset(`atlas:${path}`, from, place, uses);
    if (!atlas) return;
    const { frames } = atlas.data as AtlasData;
    if (frames[name]) return;
    const advice = suggest(name, Object.keys(frames), `Add it to ${shown(atlas.file)}`);
    this.fault(from, place, `there is no picture "${name}" in ${path}`, advice);
  }

  /** `key` is the type, ":" and the path. */
  asset(key: string, from: Asset, place: string, uses: Set<string>): Asset | null {
    const asset = this.assets.get(key);
    if (asset) {
      uses.add(key);
      return asset;
    }
    const advice = suggest(key, this.assets.keys(), 'Add its source to content/assets/');
    this.fault(from, place, `there is no ${key.replace(':', ' ')}`, advice);
    return null;
  }

  text(key: string, from: Asset, place: string): string {
    const text = this.texts[key];
    if (text !== undefined) return text;
    const advice = suggest(key, Object.keys(this.texts), 'Add it to content/texts/');
    this.fault(from, place, `there is no text "${key}"`, advice);
    return key;
  }

  fault(from: Asset, place: string, reason: string, advice: string): void {
    this.faults.add(shown(from.file), place, reason, advice);
  }
}

const textTable = 'json:i18n/zh/label/i18n_zh';
