import { readdirSync } from 'node:fs';
import { readFile } from 'node:fs/promises';
import { basename, dirname } from 'node:path';
import { i18nManager, Language } from '../../src/core/i18n-manager';
import { NodeHost } from '../../src/engine/host/node/node-host';
import { type AssetType, type AssetValues, bundles } from '../../src/engine/index';
import { appFolder, serverFolder } from '../content/paths';
import { currentBundleFolders } from '../content/write-bundles';

/** Reads every bundle as if it shipped with the app: pictures need no content server. */
export class PictureHost extends NodeHost {
  private readonly folders = new Map<string, string>();

  /** Opens all bundles of the last content build and readies the game's fonts and texts. */
  async openContent(): Promise<void> {
    const current = currentBundleFolders();
    for (const parent of [appFolder, serverFolder]) {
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

  override readPackaged(path: string): Promise<Uint8Array> {
    return readFile(`${this.folders.get(dirname(path))}/${basename(path)}`);
  }
}

/** Full paths of all assets of a type. */
export function assetPaths(type: AssetType): string[] {
  return bundles.all
    .flatMap((bundle) => bundle.paths(type).map((path) => `${bundle.folder}/${path}`))
    .sort();
}

/** `name` is the whole path of an asset or a unique end of it. */
export async function loadAsset<T extends AssetType>(
  type: T,
  name: string,
): Promise<AssetValues[T]> {
  const found = assetPaths(type).filter((path) => `/${path}`.endsWith(`/${name}`));
  const [path] = found;
  const bundle = path && bundles.of(path);
  if (!bundle) throw new Error(`There is no ${type} "${name}".`);
  if (found.length > 1) throw new Error(`"${name}" may be ${found.join(' or ')}.`);
  return (await bundle.load(path.slice(bundle.folder.length), type)).value;
}
