import { concatBytes } from '@noble/hashes/utils.js';
import { host } from '../host/host';
import { timers } from '../time/timers';

type Files = ReadonlyMap<string, Uint8Array>;

const FILE = 'start-files';
/**
 * Seconds between the end of the start and the saving of the files that it has read. Saving them at
 * once could delay the game's response to the player's first touches.
 */
const PAUSE = 1;
const none: Files = new Map();

/**
 * Keeps everything that a start has read in one file for the next start. A browser takes longer to
 * open fifty files than to read their contents. The files' paths contain versions, so the copies
 * are never out of date.
 */
class StartFiles {
  private kept: Promise<Files> = Promise.resolve(none);
  /** Files that the current start has read; null if they aren't recorded. */
  private read: Map<string, Uint8Array> | null = null;

  readSavedAndRecord(): void {
    // Files in a local package aren't recorded, because they can be read just as quickly one by
    // one.
    this.read = host().hasLocalPackage ? null : new Map();
    this.kept = this.read ? readSaved().catch(() => none) : Promise.resolve(none);
  }

  async getOrLoad(path: string, load: () => Promise<Uint8Array>): Promise<Uint8Array> {
    const { read } = this;
    if (!read) return load();
    const bytes = (await this.kept).get(path) ?? (await load());
    read.set(path, bytes);
    return bytes;
  }

  /**
   * Stores all files that this start has read, so that the next start can read them from one file.
   * Called at the end of a start.
   */
  async saveForNextStart(): Promise<void> {
    const { read } = this;
    const kept = await this.kept;
    this.read = null;
    this.kept = Promise.resolve(none);
    if (!read) return;
    // Waits for the files that were requested at the end of the start, so that they are included.
    await timers.sleep(PAUSE);
    const isSame = read.size === kept.size && [...read.keys()].every((path) => kept.has(path));
    if (!isSame) await host().files.write(FILE, await pack(read));
  }
}

export const startFiles = new StartFiles();

/** Uses the browser's own digest, which doesn't block the game's thread. */
const sha256 = async (bytes: Uint8Array<ArrayBuffer>): Promise<Uint8Array> =>
  new Uint8Array(await crypto.subtle.digest('SHA-256', bytes));

const DIGEST = 32;

/**
 * Returns the contents of the saved file. It begins with a digest of all the rest; then follow the
 * length of the list, the list of paths and lengths, and the files' contents.
 */
async function pack(files: Files): Promise<Uint8Array> {
  const list = new TextEncoder().encode(
    JSON.stringify([...files].map(([path, { byteLength }]) => [path, byteLength])),
  );
  const length = new Uint8Array(new Uint32Array([list.byteLength]).buffer);
  const rest = concatBytes(length, list, ...files.values());
  return concatBytes(await sha256(rest), rest);
}

/** Returns the files that an earlier start has saved. Throws if they are damaged. */
async function readSaved(): Promise<Files> {
  const packed = (await host().files.read(FILE)) as Uint8Array<ArrayBuffer> | null;
  if (!packed) return none;
  const digest = await sha256(packed.subarray(DIGEST));
  if (digest.some((byte, index) => byte !== packed[index]))
    throw new Error(`The file "${FILE}" is damaged.`);
  const [length = 0] = new Uint32Array(packed.slice(DIGEST, DIGEST + 4).buffer);
  let end = DIGEST + 4 + length;
  const list: [path: string, length: number][] = JSON.parse(
    new TextDecoder().decode(packed.subarray(DIGEST + 4, end)),
  );
  return new Map(
    list.map(([path, length]) => {
      const begin = end;
      end += length;
      return [path, packed.subarray(begin, end)];
    }),
  );
}
