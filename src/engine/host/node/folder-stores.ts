import { mkdirSync, readdirSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { mkdir, readdir, readFile, rename, rm, writeFile } from 'node:fs/promises';
import { dirname, join, relative, sep } from 'node:path';
import type { FileStore, TextStore } from '../host';

/**
 * Stores each text in a file of its own. A new text is first written to a temporary file, so that a
 * complete text remains if the process is killed.
 */
export class FolderTexts implements TextStore {
  constructor(private readonly folder: string) {
    mkdirSync(folder, { recursive: true });
  }

  read(key: string): string | null {
    try {
      return readFileSync(this.filePath(key), 'utf8');
    } catch {
      return null;
    }
  }

  write(key: string, text: string): boolean {
    const place = this.filePath(key);
    try {
      writeFileSync(place + UNFINISHED, text);
      renameSync(place + UNFINISHED, place);
      return true;
    } catch {
      return false;
    }
  }

  remove(key: string): void {
    rmSync(this.filePath(key), { force: true });
  }

  keys(): string[] {
    const names = readdirSync(this.folder).filter((name) => !name.endsWith(UNFINISHED));
    return names.map(decodeURIComponent);
  }

  private filePath(key: string): string {
    return join(this.folder, encodeURIComponent(key));
  }
}

export class FolderFiles implements FileStore {
  constructor(private readonly folder: string) {}

  async read(path: string): Promise<Uint8Array | null> {
    return readFile(join(this.folder, path)).catch(() => null);
  }

  async write(path: string, bytes: Uint8Array): Promise<void> {
    const place = join(this.folder, path);
    await mkdir(dirname(place), { recursive: true });
    await writeFile(place + UNFINISHED, bytes);
    await rename(place + UNFINISHED, place);
  }

  async remove(path: string): Promise<void> {
    await rm(join(this.folder, path), { force: true });
  }

  async list(prefix: string): Promise<string[]> {
    const entries = await readdir(this.folder, { recursive: true, withFileTypes: true }).catch(
      () => [],
    );
    return entries
      .filter((entry) => entry.isFile() && !entry.name.endsWith(UNFINISHED))
      .map((entry) => relative(this.folder, join(entry.parentPath, entry.name)))
      .map((path) => path.split(sep).join('/'))
      .filter((path) => path.startsWith(prefix));
  }
}

const UNFINISHED = '.part~';
