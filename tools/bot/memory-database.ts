import type { Storage, Writes } from '../../server/store/database';
import { type View, Views } from '../../server/store/views';

/** The database of one run of the server. Its data is in `values`, which outlives that run. */
export class MemoryDatabase implements Storage {
  private views = new Views(this);

  constructor(private readonly values: Map<string, Uint8Array>) {}

  get(key: string): Uint8Array | null {
    return this.values.get(key) ?? null;
  }

  keys(prefix: string, limit?: number, after = ''): string[] {
    const keys = [...this.values.keys()].filter((key) => key.startsWith(prefix) && key > after);
    return keys.sort().slice(0, limit);
  }

  view<V extends View<unknown>>(
    folder: string,
    make: () => V,
    fits: (view: V) => boolean,
  ): Promise<V> {
    return this.views.open(folder, make, fits);
  }

  async write(writes: Writes): Promise<void> {
    const tellViews = this.views.prepareUpdate(writes);
    for (const [key, value] of writes) {
      if (value) this.values.set(key, value);
      else this.values.delete(key);
    }
    tellViews();
  }

  /**
   * Returns a backup. A copy of the map is enough, because stored values are replaced, but never
   * changed.
   */
  snapshot(): ReadonlyMap<string, Uint8Array> {
    return new Map(this.values);
  }

  /** Restores a backup. Everything that was written since is lost, as on a real server. */
  restore(snapshot: ReadonlyMap<string, Uint8Array>): void {
    this.values.clear();
    for (const [key, value] of snapshot) this.values.set(key, value);
    this.views = new Views(this);
  }

  keyFor(purpose: string): Buffer {
    return Buffer.from(purpose);
  }

  async close(): Promise<void> {}
}
