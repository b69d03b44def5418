import { type FileStore, host } from '../host/host';
import { fetchRemote, type Parser } from './fetch-file';

type Folders = Map<string, Set<string>>;

/**
 * Files of the content server, cached on the device. Only what passed its check enters, and it is
 * checked again when it is read: devices lose and mix up bytes. Paths are
 * "{bundle}_{version}/{file}".
 */
class Downloads {
  /** Names of the files by their folder; read from the device at the first use. */
  private readonly folders: Folders = new Map();
  private reading: Promise<Folders> | null = null;
  private device: FileStore | null = null;

  async get(path: string, url: string, parse: Parser<Uint8Array>): Promise<Uint8Array> {
    const kept = await this.readCached(path, parse);
    if (kept) return kept;
    const bytes = await fetchRemote(url, parse);
    // Nobody waits for it. A device that is full, no fault of the game, costs another download later.
    void this.store(path, bytes).catch(() => {});
    return bytes;
  }

  /** Whether any file of that folder is here, as far as the device was read. */
  hasFolder(folder: string): boolean {
    return this.folders.has(folder);
  }

  async list(): Promise<string[]> {
    const folders = await this.readFolderList();
    return [...folders].flatMap(([folder, names]) => [...names].map((name) => `${folder}/${name}`));
  }

  async remove(path: string): Promise<void> {
    const folders = await this.readFolderList();
    const [folder, name] = splitPath(path);
    const names = folders.get(folder);
    names?.delete(name);
    if (names?.size === 0) folders.delete(folder);
    await host().files.remove(ROOT + path);
  }

  async clear(): Promise<void> {
    for (const path of await this.list()) await this.remove(path);
  }

  /** Reads from the device what is here. */
  readFolderList(): Promise<Folders> {
    const { files } = host();
    if (files !== this.device || !this.reading) {
      this.device = files;
      this.folders.clear();
      this.reading = this.readFolders(files);
    }
    return this.reading;
  }

  private async readFolders(device: FileStore): Promise<Folders> {
    const paths = await device.list(ROOT).catch(() => []);
    for (const path of paths) this.remember(path.slice(ROOT.length));
    return this.folders;
  }

  private remember(path: string): void {
    const [folder, name] = splitPath(path);
    const names = this.folders.get(folder);
    if (names) names.add(name);
    else this.folders.set(folder, new Set([name]));
  }

  private async readCached(path: string, parse: Parser<Uint8Array>): Promise<Uint8Array | null> {
    const [folder, name] = splitPath(path);
    if (!(await this.readFolderList()).get(folder)?.has(name)) return null;
    try {
      const bytes = await host().files.read(ROOT + path);
      return bytes && (await parse(bytes));
    } catch {
      return null;
    }
  }

  private async store(path: string, bytes: Uint8Array): Promise<void> {
    await host().files.write(ROOT + path, bytes);
    this.remember(path);
  }
}

/** Parts them from the game's other files. */
const ROOT = 'bundles/';

const splitPath = (path: string): [folder: string, name: string] => {
  const slash = path.indexOf('/');
  return [path.slice(0, slash), path.slice(slash + 1)];
};

export const downloads = new Downloads();
