import { messageOf } from '../base/errors';
import type { Asset } from './asset';
import { AssetsBundle, type BundleSource } from './assets-bundle';
import { BundleLoads } from './bundle-loads';
import { downloads } from './downloads';
import { fetchPackaged, integrityCheck } from './fetch-file';
import type { AssetType, BundleIndex } from './format';
import { startFiles } from './start-files';

export interface BundlePlace {
  readonly name: string;
  readonly version: string;
  /** Address of its folder on the content server; a bundle without one ships with the app. */
  readonly url?: string;
  /** Bundles whose assets its own ones use. They are loaded before it and stay as long as it does. */
  readonly needs?: readonly BundlePlace[];
}

/** All bundles that are loaded, each once for all who need it. */
export class Bundles {
  private readonly present = new Map<string, AssetsBundle>();
  private readonly loads = new BundleLoads();

  get all(): AssetsBundle[] {
    return [...this.present.values()];
  }

  get(name: string): AssetsBundle | null {
    return this.present.get(name) ?? null;
  }

  /** The loaded bundle in whose folder a full path lies. */
  findByPath(path: string): AssetsBundle | null {
    for (const bundle of this.present.values()) {
      if (path.startsWith(`${bundle.folder}/`)) return bundle;
    }
    return null;
  }

  /** How many bundles load at the same time, at least 1. */
  set loadCount(count: number) {
    this.loads.maxConcurrent = count;
  }

  /** Whoever wants to keep it retains it. */
  load(place: BundlePlace, isNeeded = false): Promise<AssetsBundle> {
    const present = this.present.get(place.name);
    if (present) return Promise.resolve(present);
    return this.loads.getOrLoad(place.name, () => this.loadNew(place), isNeeded);
  }

  forgetLoads(): void {
    this.loads.reset();
  }

  /** Ends the assets that nobody holds, and then what only those held. */
  releaseUnused(): void {
    for (const bundle of this.present.values()) bundle.releaseUnused();
  }

  private async loadNew(place: BundlePlace): Promise<AssetsBundle> {
    const { name, version } = place;
    const needs: AssetsBundle[] = [];
    const read = createReader(place);
    // Not after those that it needs: on a slow line each in a row would take as long again.
    const reading = read({ name: 'index.json', md5: version });
    const loading = (place.needs ?? []).map(async (needed) => {
      needs.push((await this.load(needed, true)).retain());
    });
    try {
      // None may still be on its way when a failure gives back what is held.
      await Promise.allSettled([reading, ...loading]);
      await Promise.all(loading);
      const index = parseIndex(await reading, name);
      const source: BundleSource = {
        read,
        loadAndRetain: (type, path) => this.loadDependency(type, path),
        removed: () => this.present.delete(name),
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

/** The version of a bundle is the beginning of its index's md5. */
function createReader({ name, version, url }: BundlePlace): BundleSource['read'] {
  const folder = `${name}_${version}`;
  return (file) => {
    const path = `${folder}/${file.name}`;
    const parse = integrityCheck(file);
    return startFiles.get(path, () =>
      url === undefined
        ? fetchPackaged(path, parse)
        : downloads.get(path, `${url}/${file.name}`, parse),
    );
  };
}

function parseIndex(bytes: Uint8Array, name: string): BundleIndex {
  const index = JSON.parse(new TextDecoder().decode(bytes)) as BundleIndex;
  if (index.format !== 1) throw new Error(`its format is ${index.format}, this game reads 1`);
  if (index.name !== name) throw new Error(`its folder holds "${index.name}"`);
  return index;
}
