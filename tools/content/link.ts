import { KIT } from '../../content/art/homes';
import type { AtlasData, SkeletonData } from '../../src/engine/assets/format';
import type { Asset } from './assets';
import type { LinkedAsset } from './bundles';
import { readComponents } from './components';
import { type Faults, suggestSimilar } from './faults';
import { linkPrefab } from './link-prefab';
import { relativeToProject } from './paths';
import type { Source } from './sources';

/**
 * Checks the references between assets. An asset with a wrong reference is reported and left out.
 */
export function linkAssets(
  assets: readonly Asset[],
  sources: readonly Source[],
  faults: Faults,
): LinkedAsset[] {
  const registry = new AssetRegistry(assets, sources, faults);
  const { components } = readComponents();
  return assets
    .map((asset) => {
      const uses = new Set<string>();
      const found = faults.lines.length;
      let { data } = asset;
      if (asset.type === 'prefab') data = linkPrefab(asset, registry, components, uses);
      if (asset.type === 'skeleton') linkSkeleton(asset, registry, uses);
      return faults.lines.length > found ? null : { ...asset, data, uses: [...uses].sort() };
    })
    .filter((asset) => asset !== null);
}

function linkSkeleton(asset: Asset, registry: AssetRegistry, uses: Set<string>): void {
  for (const [skin, attachments] of Object.entries((asset.data as SkeletonData).skins)) {
    for (const [slot, { frame }] of Object.entries(attachments)) {
      registry.resolveFrame(frame, asset, `skin "${skin}", slot "${slot}"`, uses);
    }
  }
}

/**
 * Finds the assets and texts that other assets refer to, and reports references that lead nowhere.
 */
export class AssetRegistry {
  private readonly assets: ReadonlyMap<string, Asset>;
  /**
   * Keys of all assets that have a source, even if they couldn't be made. References to an asset
   * that couldn't be made aren't reported, because the fault in its source already is.
   */
  private readonly known: ReadonlySet<string>;

  constructor(
    assets: readonly Asset[],
    sources: readonly Source[],
    private readonly faults: Faults,
  ) {
    this.assets = new Map(assets.map((asset) => [assetKey(asset), asset]));
    this.known = new Set(sources.map(assetKey));
  }

  /**
   * Resolves a reference to a picture. It is "path#name" for a picture in an atlas, or the path of
   * a single picture.
   */
  resolveFrame(reference: string, from: Asset, place: string, uses: Set<string>): void {
    const [path = '', name] = reference.split('#');
    if (name === undefined) {
      this.resolveAsset(`frame:${path}/spriteFrame`, from, place, uses);
      return;
    }
    const atlas = this.resolveAsset(`atlas:${path}`, from, place, uses);
    if (!atlas) return;
    const { frames } = atlas.data as AtlasData;
    if (frames[name]) return;
    const advice = suggestSimilar(
      name,
      Object.keys(frames),
      `Add it to ${relativeToProject(atlas.file)}`,
    );
    this.reportFault(from, place, `there is no picture "${name}" in ${path}`, advice);
  }

  /**
   * Returns the asset with this key ("type:path") and adds the key to `uses`. Returns null if there
   * is no such asset.
   */
  resolveAsset(key: string, from: Asset, place: string, uses: Set<string>): Asset | null {
    const asset = this.assets.get(key);
    if (asset) {
      uses.add(key);
      return asset;
    }
    if (this.known.has(key) || key.endsWith(`/${KIT}`)) return null;
    if (this.faults.unknownFolders.some((folder) => key.includes(`:${folder}/`))) return null;
    const advice = suggestSimilar(key, this.known, 'Add its source to content/assets/');
    this.reportFault(from, place, `there is no ${key.replace(':', ' ')}`, advice);
    return null;
  }

  resolveText(key: string, from: Asset, place: string): string {
    const table = this.assets.get(textTable)?.data as Readonly<Record<string, string>> | undefined;
    const text = table?.[key];
    if (text !== undefined || !table) return text ?? key;
    const advice = suggestSimilar(
      key,
      Object.keys(table),
      'Add it to an export "…Texts" in content/texts/',
    );
    this.reportFault(from, place, `there is no text "${key}"`, advice);
    return key;
  }

  reportFault(from: Asset, place: string, reason: string, advice: string): void {
    this.faults.add(relativeToProject(from.file), place, reason, advice);
  }
}

/** Returns "type:path", by which the engine and `uses` identify an asset. */
const assetKey = ({ type, path }: Source): string => `${type}:${path}`;

const textTable = 'json:i18n/zh/label/i18n_zh';
