import type { Storage, Writes } from '../../server/store/database';
import { folderOf, Mirror, readable } from '../../server/store/mirror';

/** A database for one run of a server. What is to outlive that run lies in `values`. */
export class MemoryDatabase implements Storage {
  private readonly mirrors = new Map<string, Mirror>();

  constructor(private readonly values: Map<string, Uint8Array>) {}

  get(key: string): Uint8Array | null {
    return this.values.get(key) ?? null;
  }

  keys(prefix: string, limit?: number): string[] {
    const keys = [...this.values.keys()].filter((key) => key.startsWith(prefix));
    return keys.sort().slice(0, limit);
  }

  mirror(folder: string): readonly unknown[] {
    const entries = () => readable(this.keys(folder), (key) => this.get(key));
    const mirror = this.mirrors.get(folder) ?? new Mirror(entries());
    this.mirrors.set(folder, mirror);
    return mirror.documents();
  }

  async write(writes: Writes): Promise<void> {
    for (const [key, value] of writes) {
      if (value) this.values.set(key, value);
      else this.values.delete(key);
      this.mirrors.get(folderOf(key))?.update(key, value);
    }
  }

  /** A backup, as an operator makes one. Stored values are replaced and never changed. */
  snapshot(): ReadonlyMap<string, Uint8Array> {
    return new Map(this.values);
  }

  /** Brings back a backup. Whatever was written since is lost, as on a real server. */
  restore(snapshot: ReadonlyMap<string, Uint8Array>): void {
    this.values.clear();
    for (const [key, value] of snapshot) this.values.set(key, value);
    this.mirrors.clear();
  }

  keyFor(purpose: string): Buffer {
    return Buffer.from(purpose);
  }

  async close(): Promise<void> {}
}
