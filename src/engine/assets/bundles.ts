import { messageOf } from '../base/errors';
import type { Asset } from './asset';
import { AssetsBundle, type BundleSource } from './assets-bundle';
import { BundleLoads } from './bundle-loads';
import { downloadCache } from './downloads';
import { fetchPackaged, integrityCheck } from './fetch-file';
import type { AssetType, BundleIndex } from './format';
import { startFiles } from './start-files';

export interface BundlePlace {
  readonly name: string;
  readonly version: string;
  /**
   * Address of the bundle's folder on the content server. Omitted if the bundle ships with the app.
   */
  readonly url?: string;
  /**
   * Bundles whose assets this bundle uses. They are loaded before it, and stay loaded as long as it
   * does.
   */
  readonly needs?: readonly BundlePlace[];
}

/** All loaded bundles. Each is loaded once for everybody who needs it. */
export class Bundles {
  private readonly present = new Map<string, AssetsBundle>();
  private readonly loads = new BundleLoads();

  get loaded(): AssetsBundle[] {
    return [...this.present.values()];
  }

  get(name: string): AssetsBundle | null {
    return this.present.get(name) ?? null;
  }

  /** Returns the loaded bundle whose folder contains this full path. */
  findByPath(assetPath: string): AssetsBundle | null {
    for (const bundle of this.present.values()) {
      if (assetPath.startsWith(`${bundle.folder}/`)) return bundle;
    }
    return null;
  }

  /** Number of bundles that may load at the same time, at least 1. */
  set maxConcurrentLoads(count: number) {
    this.loads.maxConcurrent = count;
  }

  /**
   * Returns a bundle, and loads it if necessary. A caller that wants to keep the bundle must retain
   * it. With `skipsQueue`, the bundle is loaded at once, because another bundle waits for it.
   */
  load(place: BundlePlace, skipsQueue = false): Promise<AssetsBundle> {
    const present = this.present.get(place.name);
    if (present) return Promise.resolve(present);
    return this.loads.getOrLoad(place.name, () => this.loadNew(place), skipsQueue);
  }

  forgetPendingLoads(): void {
    this.loads.forgetAll();
  }

  /**
   * Destroys all assets to which nothing refers any more, including those that only other destroyed
   * assets have used.
   */
  destroyUnusedAssets(): void {
    for (const bundle of this.present.values()) bundle.destroyUnusedAssets();
  }

  private async loadNew(place: BundlePlace): Promise<AssetsBundle> {
    const { name, version } = place;
    const needs: AssetsBundle[] = [];
    const read = createReader(place);
    // Requests the index at the same time as the needed bundles. On a slow connection, one after
    // the other would take twice as long. The bundle's version is the beginning of the index's md5.
    const reading = read({ name: 'index.json', md5: version });
    const loading = (place.needs ?? []).map(async (needed) => {
      needs.push((await this.load(needed, true)).retain());
    });
    try {
      // Waits until all loads have finished, even if one has failed. After a failure, the bundles
      // in `needs` are released, and no load may add another bundle after that.
      await Promise.allSettled([reading, ...loading]);
      await Promise.all(loading);
      const index = parseIndex(await reading, name);
      const source: BundleSource = {
        read,
        loadAndRetain: (type, path) => this.loadDependency(type, path),
        onRemoved: () => this.present.delete(name),
      };
      const bundle = new AssetsBundle(index, version, source, needs);
      this.present.set(name, bundle);
      return bundle;
    } catch (error) {
      for (const bundle of needs) bundle.release();
      const reason = messageOf(error);
      throw new Error(`The bundle "${name}" can't be loaded: ${reason}`, { cause: error });
    }
  }

  private async loadDependency(type: AssetType, path: string): Promise<Asset> {
    const bundle = this.findByPath(path);
    if (!bundle) throw new Error(`the bundle of "${path}" is not loaded`);
    return bundle.loadAndRetain(path.slice(bundle.folder.length), type);
  }
}

export const bundles = new Bundles();

/**
 * Returns the function that reads a bundle's files, from the app's package or from the content
 * server.
 */
function createReader({ name, version, url }: BundlePlace): BundleSource['read'] {
  const folder = `${name}_${version}`;
  return (file) => {
    const path = `${folder}/${file.name}`;
    const parse = integrityCheck(file);
    return startFiles.getOrLoad(path, () =>
      url === undefined
        ? fetchPackaged(path, parse)
        : downloadCache.get(path, `${url}/${file.name}`, parse),
    );
  };
}

function parseIndex(bytes: Uint8Array, name: string): BundleIndex {
  const index = JSON.parse(new TextDecoder().decode(bytes)) as BundleIndex;
  if (index.format !== 1)
    throw new Error(`its format is ${index.format}, but this game only reads format 1`);
  if (index.name !== name) throw new Error(`its folder contains the bundle "${index.name}"`);
  return index;
}
