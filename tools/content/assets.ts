import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { basename } from 'node:path';
import { fileURLToPath, pathToFileURL } from 'node:url';
import type { FileEntry } from '../../src/engine/assets/format';
import { keyOf } from './cache';
import { allCharacters } from './characters';
import { type Faults, reasonOf } from './faults';
import { claimKitPictures, kitPicture } from './kit-atlases';
import type { Made, Maker } from './make/made';
import { cacheFolder, shown } from './paths';
import { counted } from './progress';
import { sourceHash } from './source-hash';
import { readValue } from './source-values';
import type { Kind, Source } from './sources';

/** An asset as its source alone gives it; what it refers to is not looked at yet. */
export interface Asset extends Source {
  data: unknown;
  readonly files: readonly FileEntry[];
  /** Where its files wait to be copied into the bundle. */
  readonly folder: string;
}

/** Makes all assets, or takes from the cache what was made of the same source before. */
export async function makeAssets(sources: readonly Source[], faults: Faults): Promise<Asset[]> {
  const found = faults.lines.length;
  const orReport = <T>(file: string, work: Promise<T>): Promise<T[]> =>
    work.then(
      (result) => [result],
      (error) => {
        if (error instanceof Reported) return [];
        faults.add(shown(file), whereIn(file, error), reasonOf(error));
        return [];
      },
    );
  const made = sources.map((source) => orReport(source.file, counted(makeAsset(source))));
  const assets = (await Promise.all(made)).flat();

  const packed = claimKitPictures(assets).map(({ wanted, ...atlas }) => {
    const key = keyOf(
      sourceHash(toolFile('kit-atlases'), toolFile('make/atlas')),
      ...wanted.keys(),
    );
    const pack = async (): Promise<Made> => {
      const draw = async (name: string) => [name, await kitPicture(name)] as const;
      const drawn = await Promise.all(
        [...wanted].map(([name, file]) => orReport(file, draw(name))),
      );
      if (drawn.some(([picture]) => !picture)) throw new Reported();
      return (await makerOf('atlas'))(Object.fromEntries(drawn.flat()));
    };
    return orReport(atlas.file, counted(cachedAsset(atlas, key, pack)));
  });
  assets.push(...(await Promise.all(packed)).flat());
  if (faults.lines.length === found) forgetOthers(assets);
  return assets;
}

/** Ends work whose faults are in the list already. */
class Reported extends Error {}

const toolFile = (name: string): string => fileURLToPath(new URL(`${name}.ts`, import.meta.url));

const makerOf = async (kind: Kind): Promise<Maker<unknown>> =>
  (await import(pathToFileURL(toolFile(`make/${kind}`)).href)).make;

async function makeAsset(source: Source): Promise<Asset> {
  const { file, member, kind, path } = source;
  // A font depends on all texts, not on its own source alone.
  const texts = kind === 'font' ? allCharacters() : '';
  const key = keyOf(sourceHash(file, toolFile(`make/${kind}`)), path, texts);
  return cachedAsset(source, key, async () => (await makerOf(kind))(await readValue(file, member)));
}

/** `key` stands for all that the asset depends on. */
async function cachedAsset(source: Source, key: string, make: () => Promise<Made>): Promise<Asset> {
  const folder = `${store}/${key}`;
  const memory = `${folder}/made.json`;
  if (!existsSync(memory)) {
    keep(folder, memory, source.place.inside.replaceAll('/', '.'), await make());
  }
  const { data, files } = JSON.parse(readFileSync(memory, 'utf8')) as Asset;
  return { ...source, data, files, folder };
}

const store = `${cacheFolder}/assets`;

function keep(folder: string, memory: string, name: string, { data, files = [] }: Made): void {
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

function forgetOthers(assets: readonly Asset[]): void {
  const used = new Set(assets.map(({ folder }) => basename(folder)));
  for (const name of existsSync(store) ? readdirSync(store) : []) {
    if (!used.has(name)) rmSync(`${store}/${name}`, { recursive: true });
  }
}

/** The line of the source from which the error came, as far as its stack tells. */
function whereIn(file: string, error: unknown): string {
  const stack = error instanceof Error ? (error.stack ?? '') : '';
  const line = stack.split(`${file}:`)[1]?.match(/^\d+/)?.[0];
  return line ? `line ${line}` : '';
}
