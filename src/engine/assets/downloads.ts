import { type FileStore, host } from '../host/host';
import { fetchRemote, type Parser } from './fetch-file';

type Folders = Map<string, Set<string>>;

/**
 * Files of the content server, cached on the device. Only a file that has passed its check is
 * stored. It is checked again when it is read, because devices lose and mix up bytes. Paths have
 * the form "{bundle}_{version}/{file}".
 */
class DownloadCache {
  /** Maps each folder to the names of its files. Read from the device at the first use. */
  private readonly folders: Folders = new Map();
  private reading: Promise<Folders> | null = null;
  private device: FileStore | null = null;

  async get(path: string, url: string, parse: Parser<Uint8Array>): Promise<Uint8Array> {
    const kept = await this.readCached(path, parse);
    if (kept) return kept;
    const bytes = await fetchRemote(url, parse);
    // Nobody waits for the file to be stored. If the device is full, the file is only downloaded
    // again later. This isn't reported, because it is no fault of the game.
    void this.store(path, bytes).catch(() => {});
    return bytes;
  }

  /**
   * Whether the device has a file of this folder. Always false until the list of stored files has
   * been read.
   */
  hasFilesIn(folder: string): boolean {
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

  /** Reads the list of stored files from the device, unless that has happened already. */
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
    for (const path of paths) this.addToFolderList(path.slice(ROOT.length));
    return this.folders;
  }

  private addToFolderList(path: string): void {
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
    this.addToFolderList(path);
  }
}

/** Folder on the device that separates the downloads from the game's other files. */
const ROOT = 'bundles/';

const splitPath = (path: string): [folder: string, name: string] => {
  const slash = path.indexOf('/');
  return [path.slice(0, slash), path.slice(slash + 1)];
};

export const downloadCache = new DownloadCache();
