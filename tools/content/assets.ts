import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { basename } from 'node:path';
import { fileURLToPath, pathToFileURL } from 'node:url';
import type { FileEntry } from '../../src/engine/assets/format';
import { usedCharacters } from './characters';
import { type Faults, reasonOf } from './faults';
import type { Made, Maker } from './make/made';
import { cacheFolder, shown } from './paths';
import { sourceHash } from './source-hash';
import { readValue } from './source-values';
import type { Source } from './sources';

/** An asset as its source alone gives it; what it refers to is not looked at yet. */
export interface Asset extends Source {
  data: unknown;
  readonly files: readonly FileEntry[];
  /** Where its files wait to be copied into the bundle. */
  readonly folder: string;
}

/** Makes all assets, or takes what was made of the same source before. */
export async function makeAssets(sources: readonly Source[], faults: Faults): Promise<Asset[]> {
  const made = await Promise.all(
    sources.map(async (source) => {
      try {
        return await makeAsset(source);
      } catch (error) {
        faults.add(shown(source.file), whereIn(source.file, error), reasonOf(error), 'Correct it');
        return null;
      }
    }),
  );
  const assets = made.filter((asset) => asset !== null);
  if (assets.length === sources.length) forgetOthers(assets);
  return assets;
}

async function makeAsset(source: Source): Promise<Asset> {
  const maker = fileURLToPath(new URL(`make/${source.kind}.ts`, import.meta.url));
  const folder = `${store}/${sourceHash(source.file, maker)}${tagOf(source)}`;
  const memory = `${folder}/made.json`;
  if (!existsSync(memory)) {
    const { make } = (await import(pathToFileURL(maker).href)) as { make: Maker<unknown> };
    const made = await make(await readValue(source.file, source.member), source.file);
    keep(folder, memory, source.place.inside.replaceAll('/', '.'), made);
  }
  const { data, files } = JSON.parse(readFileSync(memory, 'utf8')) as Asset;
  return { ...source, data, files, folder };
}

function tagOf({ kind, member }: Source): string {
  if (kind === 'font') return fontTag();
  return member ? `-${member.replaceAll('/', '.')}` : '';
}

/** A font depends on all texts, not on its own source alone. */
const fontTag = (): string =>
  `-${createHash('md5').update(usedCharacters()).digest('hex').slice(0, 8)}`;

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
