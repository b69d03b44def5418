import { createHash } from 'node:crypto';
import { readFile } from 'node:fs/promises';
import { promisify } from 'node:util';
import { brotliDecompress } from 'node:zlib';
import { compress, type Encoding } from './compress';
import { limits } from './limits';
import { Lru } from './lru';

export interface FileState {
  readonly path: string;
  readonly size: number;
  /** Differs after each change. */
  readonly tag: string;
}

export interface WantedFile extends FileState {
  /** Finds the md5 that the file must have, or the beginning of that. Files that may change have none. */
  readonly findDigest?: (path: string) => Promise<string | undefined>;
}

interface Entry {
  readonly tag: string;
  readonly size: number;
  readonly body: Promise<Buffer | null>;
}

/** Holds each file, and each compressed form of it, once, however many peers are reading it. */
export class FileCache {
  private readonly entries = new Lru<string, Entry>(limits.cachedFileBytes, ({ size }) => size);

  /** Resolves with null when the file isn't what it must be, as while it is being copied. */
  async read(file: WantedFile, encoding: Encoding | null = null): Promise<Buffer | null> {
    const { tag, size } = file;
    const key = `${encoding}:${file.path}`;
    const known = this.entries.get(key);
    const body = known?.tag === tag ? known.body : this.load(file, encoding);
    // Also a known one, which so becomes the one that was used last.
    this.entries.set(key, { tag, size, body });
    const found = await body.catch((error: unknown) => {
      this.entries.delete(key);
      throw error;
    });
    // It may become whole without a change of its own, when the list of its digest arrives.
    if (!found) this.entries.delete(key);
    return found;
  }

  private async load(file: WantedFile, encoding: Encoding | null): Promise<Buffer | null> {
    if (!encoding) return readIfWhole(file);
    const body = await this.read(file);
    if (!body) return null;
    return (encoding === 'br' && (await readPrecompressed(file, body))) || compress(body, encoding);
  }
}

async function readIfWhole({ path, findDigest }: WantedFile): Promise<Buffer | null> {
  const body = await readFile(path);
  if (!findDigest) return body;
  const digest = await findDigest(path).catch(() => undefined);
  const isWhole = digest && createHash('md5').update(body).digest('hex').startsWith(digest);
  return isWhole ? body : null;
}

/** The build, which has more time, may have left a shorter form beside the file. */
async function readPrecompressed({ path }: WantedFile, body: Buffer): Promise<Buffer | null> {
  try {
    const prepared = await readFile(`${path}.br`);
    return (await promisify(brotliDecompress)(prepared)).equals(body) ? prepared : null;
  } catch {
    return null;
  }
}
