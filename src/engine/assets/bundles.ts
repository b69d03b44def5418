import { host } from '../host/host';
import type { Asset } from './asset';
import { Bundle } from './bundle';
import { downloads, md5Of } from './downloads';
import type { AssetType, BundleIndex, FileEntry } from './format';

export interface BundlePlace {
  readonly name: string;
  readonly version: string;
  /** Address of its folder on the content server; a bundle without one ships with the app. */
  readonly url?: string;
}

/** All bundles that are loaded. */
export class Bundles {
  private readonly present = new Map<string, Bundle>();
  private readonly loading = new Map<string, Promise<Bundle>>();

  get all(): Bundle[] {
    return [...this.present.values()];
  }

  get(name: string): Bundle | null {
    return this.present.get(name) ?? null;
  }

  /** The loaded bundle in whose folder a full path lies. */
  of(path: string): Bundle | null {
    for (const bundle of this.present.values()) {
      if (path.startsWith(`${bundle.folder}/`)) return bundle;
    }
    return null;
  }

  /** Those that its assets use must be loaded before it. Loads of the same bundle are one. */
  load(place: BundlePlace): Promise<Bundle> {
    const { name } = place;
    const present = this.present.get(name);
    if (present) return Promise.resolve(present);
    let loading = this.loading.get(name);
    if (!loading) {
      loading = this.open(place).finally(() => this.loading.delete(name));
      this.loading.set(name, loading);
    }
    return loading;
  }

  /** Those of a game that has ended never arrive: the next game asks for them anew. */
  forgetLoads(): void {
    this.loading.clear();
  }

  /** Ends what nobody holds, and then what only that held. */
  releaseUnused(): void {
    for (const bundle of this.present.values()) bundle.releaseUnused();
  }

  private async open(place: BundlePlace): Promise<Bundle> {
    const { name, version, url } = place;
    const folder = `${name}_${version}`;
    const read = url === undefined ? packaged(folder) : downloaded(folder, url);
    let index: BundleIndex;
    try {
      index = parseIndex(await read({ name: 'index.json', md5: version }), name);
    } catch (error) {
      const reason = error instanceof Error ? error.message : String(error);
      throw new Error(`The bundle "${name}" can't be loaded: ${reason}`, { cause: error });
    }
    const bundle = new Bundle(index, version, {
      read,
      load: (type, path) => this.loadUsed(type, path),
      removed: () => this.present.delete(name),
    });
    this.present.set(name, bundle);
    return bundle;
  }

  private async loadUsed(type: AssetType, path: string): Promise<Asset> {
    const bundle = this.of(path);
    if (!bundle) throw new Error(`the bundle of "${path}" is not loaded`);
    return bundle.load(path.slice(bundle.folder.length), type);
  }
}

export const bundles = new Bundles();

/** Of an index only the version is known: the beginning of its md5. */
type Wanted = Pick<FileEntry, 'name' | 'md5'> & Partial<FileEntry>;
type Read = (file: Wanted) => Promise<Uint8Array>;

const downloaded =
  (folder: string, url: string): Read =>
  ({ name, size, md5 }) =>
    downloads.get(
      `${folder}/${name}`,
      `${url}/${name}`,
      (bytes) => isWhole(bytes, size) && md5Of(bytes).startsWith(md5),
    );

/** What ships with the app was checked when that was installed; a browser may still be cut off. */
const packaged =
  (folder: string): Read =>
  async ({ name, size }) => {
    const bytes = await host().readPackaged(`${folder}/${name}`);
    if (!isWhole(bytes, size)) throw new Error(`${folder}/${name} is cut off`);
    return bytes;
  };

const isWhole = (bytes: Uint8Array, size?: number): boolean =>
  size === undefined || bytes.byteLength === size;

function parseIndex(bytes: Uint8Array, name: string): BundleIndex {
  const index = JSON.parse(new TextDecoder().decode(bytes)) as BundleIndex;
  if (index.format !== 1) throw new Error(`its format is ${index.format}, this game reads 1`);
  if (index.name !== name) throw new Error(`its folder holds "${index.name}"`);
  return index;
}
