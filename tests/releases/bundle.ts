import { mkdirSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { brotliCompressSync, brotliDecompressSync } from 'node:zlib';

const here = import.meta.dirname;

/** The game and server of the last release, as one script that `npm run release` has saved. */
const file = join(here, 'last.js.br');
/**
 * The script has to run in a folder as deep as the one where it was built, so that it finds the
 * installed packages.
 */
const folder = join(here, '../../build/last-release');

/**
 * Returns the exports that `game.ts` had in the last release. Newer exports of the current file are
 * missing there.
 */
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

/**
 * Returns the saved records of players who had played for a month, each with the release that saved
 * it.
 */
export const readRecords = (): (readonly [release: string, record: Uint8Array])[] =>
  readdirSync(records).map((name) => [name.replace('.bin', ''), readFileSync(join(records, name))]);
