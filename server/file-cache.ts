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
  /** Changes whenever the file changes. */
  readonly tag: string;
}

export interface WantedFile extends FileState {
  /**
   * Resolves with the md5 hash that the file must have, or with the start of that hash. Left out
   * for files that may change.
   */
  readonly findDigest?: (path: string) => Promise<string | undefined>;
}

interface Entry {
  readonly tag: string;
  readonly size: number;
  readonly body: Promise<Buffer | null>;
}

/**
 * Keeps each file, and each compressed form of it, in memory only once, no matter how many peers
 * are reading it.
 */
export class FileCache {
  private readonly entries = new Lru<string, Entry>(limits.cachedFileBytes, ({ size }) => size);

  /**
   * Resolves with null if the file doesn't match its expected digest, for example because it is
   * still being copied.
   */
  async readIfWhole(file: WantedFile, encoding: Encoding | null = null): Promise<Buffer | null> {
    const { tag, size } = file;
    const key = `${encoding}:${file.path}`;
    const known = this.entries.peek(key);
    const body = known?.tag === tag ? known.body : this.loadEncodedIfWhole(file, encoding);
    // An entry that exists is set again, so that it counts as the most recently used one.
    this.entries.set(key, { tag, size, body });
    const found = await body.catch((error: unknown) => {
      this.entries.delete(key);
      throw error;
    });
    // A mismatch isn't cached: the file can become valid without a change when the list with its
    // digest arrives.
    if (!found) this.entries.delete(key);
    return found;
  }

  private async loadEncodedIfWhole(
    file: WantedFile,
    encoding: Encoding | null,
  ): Promise<Buffer | null> {
    if (!encoding) return readIfWhole(file);
    const body = await this.readIfWhole(file);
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

/**
 * Returns the .br file that the build may have left next to the file, if its content is the same.
 * The build has more time, so it compresses better.
 */
async function readPrecompressed({ path }: WantedFile, body: Buffer): Promise<Buffer | null> {
  try {
    const prepared = await readFile(`${path}.br`);
    return (await promisify(brotliDecompress)(prepared)).equals(body) ? prepared : null;
  } catch {
    return null;
  }
}
