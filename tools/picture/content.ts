import { createHash } from 'node:crypto';
import { readdirSync, readFileSync } from 'node:fs';
import { basename, dirname } from 'node:path';
import { i18nManager, Language } from '../../src/core/i18n-manager';
import type { DecodedImage, HttpReply } from '../../src/engine/host/host';
import { NodeHost, type NodeHostOptions } from '../../src/engine/host/node/node-host';
import { type AssetType, type AssetValues, bundles } from '../../src/engine/index';
import { appFolder, platformContentFolder } from '../content/paths';
import { readBuildSettings } from '../content/settings';
import { currentBundleFolders } from '../content/write-bundles';

/** Decoded images and registered fonts, which all games in one process share. */
export type NativeCache = Map<string, Promise<unknown>>;

/**
 * Reads all bundles from the folders of the content build, as if they shipped with the app.
 * Pictures therefore need no content server.
 */
export class PictureHost extends NodeHost {
  private readonly folders = new Map<string, string>();
  private readonly decoding = new Set<Promise<unknown>>();

  constructor(
    options: NodeHostOptions,
    private readonly cache: NativeCache = new Map(),
  ) {
    super(options);
  }

  /** Opens all bundles of the latest content build, and loads the game's fonts and texts. */
  async loadBundlesFontsAndTexts(): Promise<void> {
    const current = currentBundleFolders();
    for (const parent of [appFolder, platformContentFolder(readBuildSettings())]) {
      for (const file of readdirSync(parent, { recursive: true, encoding: 'utf8' })) {
        const folder = dirname(file);
        if (basename(file) !== 'index.json' || !current.has(basename(folder))) continue;
        this.folders.set(basename(folder), `${parent}/${folder}`);
      }
    }
    const opened = [...this.folders.keys()].map(async (folder) => {
      const end = folder.lastIndexOf('_');
      const bundle = await bundles.load({
        name: folder.slice(0, end),
        version: folder.slice(end + 1),
      });
      await Promise.all(bundle.paths('font').map((path) => bundle.load(path, 'font')));
    });
    await Promise.all(opened);
    await i18nManager.setupLanguage(Language.zh, (path) => loadAsset('json', path));
  }

  override async readPackaged(path: string): Promise<HttpReply> {
    const file = `${this.folders.get(dirname(path))}/${basename(path)}`;
    return { status: 200, bytes: readFileSync(file) };
  }

  override decodeImage(bytes: Uint8Array): Promise<DecodedImage> {
    const key = createHash('md5').update(bytes).digest('hex');
    const decoded = this.cached(key, () => super.decodeImage(bytes));
    const image = decoded.finally(() => this.decoding.delete(image));
    this.decoding.add(image);
    return image;
  }

  override addFont(family: string, bytes: Uint8Array): Promise<void> {
    return this.cached(family, () => super.addFont(family, bytes));
  }

  /**
   * Resolves when all requested images are there, and also everything that was requested after they
   * arrived.
   */
  async waitUntilLoaded(): Promise<void> {
    do {
      await Promise.allSettled(this.decoding);
      await new Promise((resolve) => setImmediate(resolve));
    } while (this.decoding.size > 0);
  }

  private cached<T>(key: string, make: () => Promise<T>): Promise<T> {
    if (!this.cache.has(key)) this.cache.set(key, make());
    return this.cache.get(key) as Promise<T>;
  }
}

/** Returns the full paths of all assets of a type, such as "gameassets/board-2/game_board". */
export function assetPaths(type: AssetType): string[] {
  return bundles.loaded
    .flatMap((bundle) => bundle.paths(type).map((path) => `${bundle.folder}/${path}`))
    .sort();
}

/** `name` is the full path of an asset, or an end of it that no other asset of this type has. */
export async function loadAsset<T extends AssetType>(
  type: T,
  name: string,
): Promise<AssetValues[T]> {
  const found = assetPaths(type).filter((path) => `/${path}`.endsWith(`/${name}`));
  const [path] = found;
  const bundle = path && bundles.findByPath(path);
  if (!bundle) throw new Error(`There is no ${type} "${name}".`);
  if (found.length > 1)
    throw new Error(`"${name}" may be ${found.join(' or ')}. Write more of the path.`);
  return (await bundle.load(path.slice(bundle.folder.length), type)).value;
}
