import { readdirSync } from 'node:fs';
import { pathToFileURL } from 'node:url';
import { type BundlePath, bundlePath } from '../../src/core/assets/bundle-path';
import type { AssetType } from '../../src/engine/assets/format';
import type { Faults } from './faults';
import { assetFolder, relativeToProject } from './paths';

/**
 * For each kind of source, the type of asset that is made from it. The kind is the last part of the
 * file name before ".ts".
 */
export const kinds = {
  atlas: 'atlas',
  picture: 'frame',
  prefab: 'prefab',
  skeleton: 'skeleton',
  sound: 'audio',
  font: 'font',
  json: 'json',
  text: 'text',
  bytes: 'bytes',
} as const satisfies Record<string, AssetType>;

export type Kind = keyof typeof kinds;

/**
 * A file in content/assets/ from which an asset is made. The file's path in that folder is also the
 * path of the asset.
 */
export interface Source {
  readonly file: string;
  /** Name of the asset in the file, if the file contains all assets of a folder. */
  readonly member?: string;
  readonly kind: Kind;
  readonly type: AssetType;
  /** Full path by which the game requests the asset. */
  readonly path: string;
  readonly place: BundlePath;
}

interface Entry extends Pick<Source, 'file' | 'member'> {
  /** Path in content/assets/, without ".ts". */
  readonly name: string;
}

/** Returns the one value that the file exports, or its property `member`. */
export async function importAssetValue(file: string, member?: string): Promise<unknown> {
  const values = Object.values((await import(pathToFileURL(file).href)) as object);
  if (values.length !== 1) {
    throw new Error(`it exports ${values.length} values, but must export only the asset`);
  }
  return member === undefined ? values[0] : (values[0] as Record<string, unknown>)[member];
}

/**
 * Lists the assets in content/assets/. Each file is one asset, except "name.folder.ts", which
 * exports all assets of the folder "name".
 */
async function listEntries(faults: Faults): Promise<Entry[]> {
  const entries: Entry[] = [];
  const names = readdirSync(assetFolder, { recursive: true, encoding: 'utf8' })
    .map((name) => name.replaceAll('\\', '/'))
    .filter((name) => name.endsWith('.ts') && !name.endsWith('.test.ts'))
    .sort();
  for (const name of names) {
    const file = `${assetFolder}/${name}`;
    const [, folder] = /^(.+)\.folder\.ts$/.exec(name) ?? [];
    if (!folder) {
      entries.push({ file, name: name.replace(/\.ts$/, '') });
      continue;
    }
    try {
      for (const member of Object.keys((await importAssetValue(file)) as object)) {
        entries.push({ file, member, name: `${folder}/${member}` });
      }
    } catch (error) {
      faults.addErrorOnce(relativeToProject(file), error);
      faults.unknownFolders.push(folder);
    }
  }
  return entries;
}

export async function findSources(faults: Faults): Promise<Source[]> {
  const sources: Source[] = [];
  for (const { name, ...entry } of await listEntries(faults)) {
    const { file } = entry;
    const [, plain = '', kind = ''] = /^(.+)\.(\w+)$/.exec(name) ?? [];
    if (!(kind in kinds)) {
      const advice = `Name it like "title.prefab.ts". The kinds are ${Object.keys(kinds).join(', ')}`;
      faults.add(
        relativeToProject(file),
        '',
        "its name doesn't say what kind of asset it is",
        advice,
      );
      continue;
    }
    const path = kind === 'picture' ? `${plain}/spriteFrame` : plain;
    const place = bundlePath(path);
    if (!place) {
      const advice =
        'Move it into a folder of gameassets/, remote/ or i18n/ whose name has no "-" at the start';
      faults.add(relativeToProject(file), '', 'it belongs to no bundle', advice);
      continue;
    }
    sources.push({ ...entry, kind: kind as Kind, type: kinds[kind as Kind], path, place });
  }
  return sources;
}
