import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { basename } from 'node:path';
import type { FileEntry } from '../../src/engine/assets/format';
import { cacheKey } from './cache';
import { characterShards } from './characters';
import { hashCodeFolder } from './code-hash';
import type { Faults } from './faults';
import { findKitPicture, redirectToKitAtlases } from './kit-atlases';
import type { Made, Maker } from './make/made';
import { cacheFolder, relativeToProject } from './paths';
import { countTowardsProgress } from './progress';
import { importAssetValue, type Kind, type Source } from './sources';

/**
 * An asset as it is made from its source alone. Its references to other assets aren't checked yet.
 */
export interface Asset extends Source {
  data: unknown;
  readonly files: readonly FileEntry[];
  /** Cache folder that contains the asset's files until they are copied into its bundle. */
  readonly folder: string;
}

export async function makeAssets(sources: readonly Source[], faults: Faults): Promise<Asset[]> {
  const orReport = <T>(file: string, work: Promise<T>): Promise<T[]> =>
    work.then(
      (result) => [result],
      (error) => {
        if (!(error instanceof ReportedError)) faults.addErrorOnce(relativeToProject(file), error);
        return [];
      },
    );
  const make = async (source: Source) =>
    cachedAsset(source, await importAssetValue(source.file, source.member));
  const made = sources.map((source) => orReport(source.file, countTowardsProgress(make(source))));
  const assets = (await Promise.all(made)).flat();

  const packed = redirectToKitAtlases(assets).map(({ wanted, ...atlas }) => {
    const draw = async (name: string) => [name, await findKitPicture(name)] as const;
    const pack = async () => {
      const drawn = await Promise.all(
        [...wanted].map(([name, file]) => orReport(file, draw(name))),
      );
      if (drawn.some(([picture]) => !picture)) throw new ReportedError();
      return cachedAsset(atlas, Object.fromEntries(drawn.flat()));
    };
    return orReport(atlas.file, countTowardsProgress(pack()));
  });
  assets.push(...(await Promise.all(packed)).flat());
  if (faults.lines.length === 0) removeUnusedAssets(assets);
  return assets;
}

/** Stops work that has failed for a reason that is reported already. */
class ReportedError extends Error {}

/**
 * For each kind of asset, the folder with the code that makes it, in addition to make/. Kinds that
 * aren't listed need only make/.
 */
const codeFolders: Partial<Readonly<Record<Kind, string>>> = {
  atlas: 'pictures',
  picture: 'pictures',
  sound: 'sounds',
  font: 'fonts',
};

/**
 * Returns the asset from the cache, or makes it if its value or the code that makes it has changed.
 */
async function cachedAsset(source: Source, value: unknown): Promise<Asset> {
  const { kind, path, place } = source;
  // The value of a font is only its name. Its characters come from all texts, so the cache key
  // needs them, too.
  const shards = kind === 'font' ? characterShards(value as string) : [];
  const key = cacheKey(
    hashCodeFolder('make'),
    hashCodeFolder(codeFolders[kind] ?? 'make'),
    path,
    value,
    shards,
  );
  const folder = `${assetCache}/${key}`;
  const memory = `${folder}/made.json`;
  if (!existsSync(memory)) {
    const { make }: { make: Maker<unknown> } = await import(`./make/${kind}.ts`);
    storeAsset(folder, memory, place.inside.replaceAll('/', '.'), await make(value));
  }
  const { data, files } = JSON.parse(readFileSync(memory, 'utf8')) as Asset;
  return { ...source, data, files, folder };
}

const assetCache = `${cacheFolder}/assets`;

function storeAsset(
  folder: string,
  memory: string,
  name: string,
  { data, files = [] }: Made,
): void {
  mkdirSync(folder, { recursive: true });
  const entries = files.map(({ ending, bytes }, index): FileEntry => {
    const file = `${name}${files.length > 1 ? `-${index}` : ''}${ending}`;
    writeFileSync(`${folder}/${file}`, bytes);
    return {
      name: file,
      size: bytes.byteLength,
      md5: createHash('md5').update(bytes).digest('hex'),
    };
  });
  writeFileSync(memory, JSON.stringify({ data, files: entries }));
}

function removeUnusedAssets(assets: readonly Asset[]): void {
  const used = new Set(assets.map(({ folder }) => basename(folder)));
  for (const name of existsSync(assetCache) ? readdirSync(assetCache) : []) {
    if (!used.has(name)) rmSync(`${assetCache}/${name}`, { recursive: true });
  }
}
