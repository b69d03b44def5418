import { parseJson } from './documents';
import { StoreError } from './store-error';

/** A key up to its last "!". */
export const folderOf = (key: string): string => key.slice(0, key.lastIndexOf('!') + 1);

/** The documents of one folder, in memory. The database tells it of every write. */
export class Mirror {
  private readonly byKey = new Map<string, unknown>();

  constructor(entries: Iterable<readonly [string, Uint8Array]>) {
    for (const [key, bytes] of entries) this.update(key, bytes);
  }

  get size(): number {
    return this.byKey.size;
  }

  documents(): readonly unknown[] {
    return [...this.byKey.values()];
  }

  update(key: string, bytes: Uint8Array | null): void {
    if (bytes) this.byKey.set(key, parseJson(bytes));
    else this.byKey.delete(key);
  }
}

/** The entries with these keys. Damaged ones are left out: a ranking can do without them. */
export function* readable(
  keys: Iterable<string>,
  get: (key: string) => Uint8Array | null,
): Iterable<[string, Uint8Array]> {
  for (const key of keys) {
    try {
      const value = get(key);
      if (value) yield [key, value];
    } catch (error) {
      if (!(error instanceof StoreError)) throw error;
    }
  }
}
