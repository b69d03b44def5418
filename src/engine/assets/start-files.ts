import { concatBytes } from '@noble/hashes/utils.js';
import { host } from '../host/host';
import { timers } from '../time/timers';

type Files = ReadonlyMap<string, Uint8Array>;

const FILE = 'start-files';
/** Seconds after a start in which the player's first touches come before it. */
const PAUSE = 1;
const none: Files = new Map();

/**
 * What the last start read, in one file: a browser takes longer over each of fifty files than over
 * what is in them. Their paths name their contents, so that none is ever out of date.
 */
class StartFiles {
  private kept: Promise<Files> = Promise.resolve(none);
  /** Null while no start runs. */
  private read: Map<string, Uint8Array> | null = null;

  /** A start begins. */
  beginStart(): void {
    // What lies on the device is read as quickly one by one.
    this.read = host().hasLocalPackage ? null : new Map();
    this.kept = this.read ? readSaved().catch(() => none) : Promise.resolve(none);
  }

  async get(path: string, load: () => Promise<Uint8Array>): Promise<Uint8Array> {
    const { read } = this;
    if (!read) return load();
    const bytes = (await this.kept).get(path) ?? (await load());
    read.set(path, bytes);
    return bytes;
  }

  /** The start is over. The next one finds all that this one has read. */
  async saveForNextStart(): Promise<void> {
    const { read } = this;
    const kept = await this.kept;
    this.read = null;
    this.kept = Promise.resolve(none);
    if (!read) return;
    // What the end of the start asked for arrives meanwhile.
    await timers.sleep(PAUSE);
    const isSame = read.size === kept.size && [...read.keys()].every((path) => kept.has(path));
    if (!isSame) await host().files.write(FILE, await pack(read));
  }
}

export const startFiles = new StartFiles();

/** The browser's own digest takes no time of the game's thread. */
const sha256 = async (bytes: Uint8Array<ArrayBuffer>): Promise<Uint8Array> =>
  new Uint8Array(await crypto.subtle.digest('SHA-256', bytes));

const DIGEST = 32;

/** The digest of the rest, the length of the list, the list of paths and lengths, and the files. */
async function pack(files: Files): Promise<Uint8Array> {
  const list = new TextEncoder().encode(
    JSON.stringify([...files].map(([path, { byteLength }]) => [path, byteLength])),
  );
  const length = new Uint8Array(new Uint32Array([list.byteLength]).buffer);
  const rest = concatBytes(length, list, ...files.values());
  return concatBytes(await sha256(rest), rest);
}

/** Throws when it is damaged. */
async function readSaved(): Promise<Files> {
  const packed = (await host().files.read(FILE)) as Uint8Array<ArrayBuffer> | null;
  if (!packed) return none;
  const digest = await sha256(packed.subarray(DIGEST));
  if (digest.some((byte, index) => byte !== packed[index])) throw new Error('It is damaged.');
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
