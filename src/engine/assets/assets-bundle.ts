import { faults, messageOf } from '../base/errors';
import { Asset, type AssetValues } from './asset';
import type { AssetEntry, AssetType, BundleIndex, FileEntry } from './format';
import { makers } from './make-asset';
import type { AssetLookup } from './prefab';

/**
 * Reports the progress of a load. Called each time one of the files or assets that the new asset
 * needs has been loaded.
 */
export type Progress = (done: number, total: number, name: string) => void;

/** A file to read. Its size is optional, because only the md5 of a bundle's index is known. */
export type WantedFile = Pick<FileEntry, 'name' | 'md5'> & Partial<FileEntry>;

/** Provides a bundle's files, and the assets that its own assets use. */
export interface BundleSource {
  read(file: WantedFile): Promise<Uint8Array>;
  /** `path` is a full path. Otherwise this works like `AssetsBundle.loadAndRetain`. */
  loadAndRetain(type: AssetType, path: string): Promise<Asset>;
  onRemoved(bundle: AssetsBundle): void;
}

interface Loading {
  readonly asset: Promise<Asset>;
  readonly listeners: Progress[];
}

/**
 * A folder of assets, which are loaded one by one when they are requested. Paths inside it may
 * begin with "/". The bundle's reference count is the number of its assets that the game has loaded
 * and not released yet, plus the number of loaded bundles that need this bundle.
 */
export class AssetsBundle {
  readonly name: string;
  /** Prefix of the full paths of all assets in the bundle, for example "gameassets/common-5". */
  readonly folder: string;

  private readonly entries = new Map<string, AssetEntry>();
  private readonly assets = new Map<string, Asset>();
  private readonly loading = new Map<string, Loading>();
  private count = 0;
  private open = true;

  constructor(
    index: BundleIndex,
    readonly version: string,
    private readonly source: BundleSource,
    /**
     * Bundles whose assets this bundle uses. They were retained for this bundle, and `remove`
     * releases them.
     */
    private readonly needs: readonly AssetsBundle[] = [],
  ) {
    this.name = index.name;
    this.folder = index.folder;
    for (const entry of index.assets) this.entries.set(keyOf(entry.type, entry.path), entry);
  }

  /** Whether the bundle still has references, which means that it is needed. */
  get dirty(): boolean {
    return this.count > 0;
  }

  retain(): this {
    this.count++;
    return this;
  }

  /**
   * Releases one reference. Unlike an asset, a bundle without references stays loaded until
   * `remove` is called.
   */
  release(): void {
    if (this.count > 0) this.count--;
  }

  has(path: string, type: AssetType): boolean {
    return this.entries.has(keyOf(type, path));
  }

  /** Returns the paths of all assets of this type, in one folder of the bundle or in all of it. */
  paths(type: AssetType, folder = ''): string[] {
    const start = folder ? `${withoutLeadingSlash(folder)}/` : '';
    return [...this.entries.values()]
      .filter((entry) => entry.type === type && entry.path.startsWith(start))
      .map((entry) => entry.path);
  }

  async loadAndRetain<T extends AssetType>(
    path: string,
    type: T,
    progress?: Progress,
  ): Promise<Asset<T>> {
    const asset = await this.load(path, type, progress);
    // Another caller that waited for the same load may have released the asset already.
    return asset.isValid ? asset.retain() : this.loadAndRetain(path, type, progress);
  }

  /** Simultaneous requests for the same asset share one load. */
  load<T extends AssetType>(path: string, type: T, progress?: Progress): Promise<Asset<T>> {
    const key = keyOf(type, path);
    const present = this.assets.get(key);
    if (present) return Promise.resolve(present as Asset<T>);
    let loading = this.loading.get(key);
    if (!loading) {
      const listeners: Progress[] = [];
      const asset = this.loadNew(key, (...step) => {
        for (const listener of listeners) listener(...step);
      }).finally(() => this.loading.delete(key));
      loading = { asset, listeners };
      this.loading.set(key, loading);
    }
    if (progress) loading.listeners.push(progress);
    return loading.asset as Promise<Asset<T>>;
  }

  /**
   * Downloads all files of the bundle to the device, without creating assets from them. It requests
   * the files of one asset after the other. If it requested all at once, a file that the player is
   * waiting for would have to queue behind them.
   */
  async downloadAllFiles(): Promise<void> {
    for (const { files = [] } of this.entries.values()) {
      await Promise.all(files.map((file) => this.source.read(file)));
    }
  }

  getLoaded<T extends AssetType>(path: string, type: T): Asset<T> | null {
    return (this.assets.get(keyOf(type, path)) as Asset<T> | undefined) ?? null;
  }

  destroyAssets(): void {
    for (const asset of [...this.assets.values()]) asset.destroy();
  }

  destroyUnusedAssets(): void {
    for (const asset of [...this.assets.values()]) if (asset.referenceCount === 0) asset.destroy();
  }

  /** Destroys all assets of the bundle, and removes it from the list of loaded bundles. */
  remove(): void {
    if (!this.open) return;
    this.open = false;
    this.destroyAssets();
    this.source.onRemoved(this);
    for (const needed of this.needs) needed.release();
  }

  /** Called by an asset that is being destroyed. For `Asset` only. */
  forget(asset: Asset): void {
    for (const [key, present] of this.assets) if (present === asset) this.assets.delete(key);
  }

  private async loadNew(key: string, progress: Progress): Promise<Asset> {
    const held: Asset[] = [];
    const entry = this.requireEntry(key);
    try {
      this.requireNoCycle(key, entry, new Set());
      const asset = await this.build(entry, held, progress);
      if (!this.open) throw new Error(`the bundle "${this.name}" was removed`);
      this.assets.set(key, asset);
      return asset;
    } catch (error) {
      for (const asset of held) asset.release();
      const what = `${entry.type} "${this.folder}/${entry.path}"`;
      throw new Error(`The ${what} can't be loaded: ${messageOf(error)}`, { cause: error });
    }
  }

  /**
   * Creates the asset. The assets that it uses are retained and added to `held`, so that the caller
   * can release them if this fails.
   */
  private async build(entry: AssetEntry, held: Asset[], progress: Progress): Promise<Asset> {
    const { type, files: all = [], uses = [], data } = entry;
    const files = type === 'font' ? [] : all;
    const total = files.length + uses.length;
    let done = 0;
    const tell = (name: string): void => progress(++done, total, name);

    const loadUsed = async (use: string): Promise<void> => {
      const colon = use.indexOf(':');
      const [kind, path] = [use.slice(0, colon) as AssetType, use.slice(colon + 1)];
      try {
        held.push(await this.source.loadAndRetain(kind, path));
      } catch (error) {
        // A missing sound is only reported, because the asset works without it.
        if (kind !== 'audio') throw error;
        faults.report(error, `${this.folder}/${entry.path}`);
      }
      tell(path);
    };
    const read = async (file: FileEntry): Promise<Uint8Array> => {
      const bytes = await this.source.read(file);
      tell(file.name);
      return bytes;
    };
    const [holding, reading] = [uses.map(loadUsed), files.map(read)];
    // Waits until all loads have finished, even if one fails. The caller then releases the assets
    // in `held`, so none may be added after that.
    await Promise.allSettled([...holding, ...reading]);
    await Promise.all(holding);
    const bytes = await Promise.all(reading);
    const path = `${this.folder}/${entry.path}`;
    const assets = createLookup(held);
    const readLater = (index: number) => this.source.read(all[index] as FileEntry);
    const value = await makers[type]({ path, data, files: bytes, read: readLater, assets });
    return new Asset<AssetType>(this, type, path, value, held);
  }

  /**
   * Throws if an asset uses itself through other assets, because these assets would wait for each
   * other forever.
   */
  private requireNoCycle(key: string, { uses = [] }: AssetEntry, seen: Set<string>): void {
    for (const use of uses) {
      const colon = use.indexOf(':') + 1;
      if (!use.startsWith(`${this.folder}/`, colon)) continue;
      const next = use.slice(0, colon) + use.slice(colon + this.folder.length + 1);
      if (next === key) throw new Error('it uses itself through other assets');
      const entry = this.entries.get(next);
      if (!entry || seen.has(next)) continue;
      seen.add(next);
      this.requireNoCycle(key, entry, seen);
    }
  }

  private requireEntry(key: string): AssetEntry {
    const entry = this.entries.get(key);
    if (entry) return entry;
    throw new Error(`The bundle "${this.name}" has no ${key.replace(':', ' ')}.`);
  }
}

const withoutLeadingSlash = (path: string): string => (path.startsWith('/') ? path.slice(1) : path);

const keyOf = (type: AssetType, path: string): string => `${type}:${withoutLeadingSlash(path)}`;

function createLookup(assets: readonly Asset[]): AssetLookup {
  const find = <T extends AssetType>(type: T, path: string): AssetValues[T] | null =>
    (assets.find((asset) => asset.type === type && asset.path === path)?.value as
      | AssetValues[T]
      | undefined) ?? null;
  return {
    frame: (reference) => {
      const [path = '', name] = reference.split('#');
      if (name === undefined) return find('frame', `${path}/spriteFrame`);
      return find('atlas', path)?.frame(name) ?? null;
    },
    asset: find,
  };
}
