import type { FileStore, TextStore } from '../host/host';

/** Keeps texts until the app ends, for tests and for devices that store nothing. */
export class MemoryTexts implements TextStore {
  private readonly texts = new Map<string, string>();

  read(key: string): string | null {
    return this.texts.get(key) ?? null;
  }

  write(key: string, text: string): boolean {
    this.texts.set(key, text);
    return true;
  }

  remove(key: string): void {
    this.texts.delete(key);
  }

  keys(): string[] {
    return [...this.texts.keys()];
  }
}

export class MemoryFiles implements FileStore {
  private readonly contents = new Map<string, Uint8Array>();

  async read(path: string): Promise<Uint8Array | null> {
    return this.contents.get(path) ?? null;
  }

  async write(path: string, bytes: Uint8Array): Promise<void> {
    this.contents.set(path, bytes);
  }

  async remove(path: string): Promise<void> {
    this.contents.delete(path);
  }

  async list(prefix: string): Promise<string[]> {
    return [...this.contents.keys()].filter((path) => path.startsWith(prefix));
  }
}
