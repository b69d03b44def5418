import { mkdirSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { brotliCompressSync, brotliDecompressSync } from 'node:zlib';

const here = import.meta.dirname;

/** The last release's game and server, as `npm run release` left them. */
const file = join(here, 'last.js.br');
/** As deep in the project as where it was bundled: from there it finds the packages. */
const folder = join(here, '../../build/last-release');

/** What that release exported from `game.ts`; all of it that today's file has, too. */
export async function loadLastRelease(): Promise<typeof import('./game')> {
  mkdirSync(folder, { recursive: true });
  const script = join(folder, `last-${process.pid}.mjs`);
  writeFileSync(script, brotliDecompressSync(readFileSync(file)));
  try {
    return await import(pathToFileURL(script).href);
  } finally {
    rmSync(script);
  }
}

export const saveRelease = (script: string): void =>
  writeFileSync(file, brotliCompressSync(readFileSync(script)));

const records = join(here, 'records');

export const saveRecord = (release: number, record: Uint8Array): void =>
  writeFileSync(join(records, `${release}.bin`), record);

/** By its release: what a month of play had saved. */
export const readRecords = (): (readonly [release: string, record: Uint8Array])[] =>
  readdirSync(records).map((name) => [name.replace('.bin', ''), readFileSync(join(records, name))]);
