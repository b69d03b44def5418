import { parseJson } from './documents';

/** A key up to its last "!". */
export const folderOf = (key: string): string => key.slice(0, key.lastIndexOf('!') + 1);

/** The documents of one folder, in memory. The database tells it of every write. */
export class Mirror {
  /** Null marks a removed one, which a scan that began earlier must not bring back. */
  private readonly byKey = new Map<string, unknown>();
  private loaded: Promise<void> | null = null;

  constructor(private readonly scan: () => Promise<[string, Uint8Array][]>) {}

  get size(): number {
    return this.byKey.size;
  }

  async documents(): Promise<readonly unknown[]> {
    this.loaded ??= this.load().catch((error: unknown) => {
      this.loaded = null;
      throw error;
    });
    await this.loaded;
    return [...this.byKey.values()].filter((document) => document !== null);
  }

  update(key: string, bytes: Uint8Array | null): void {
    this.byKey.set(key, bytes && parseJson(bytes));
  }

  private async load(): Promise<void> {
    for (const [key, bytes] of await this.scan()) if (!this.byKey.has(key)) this.update(key, bytes);
  }
}
