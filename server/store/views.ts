import { setImmediate } from 'node:timers/promises';
import { limits } from '../limits';
import { Lru } from '../lru';
import { parseJson } from './documents';
import { StoreError } from './store-error';

/** What is worked out of all documents of a folder, and follows their changes. */
export interface View<T> {
  /**
   * One document has changed; null stands for one that isn't there. The view may have seen the new one
   * already, and then stays as it is.
   */
  change(before: T | null, after: T | null): void;
  /** That it takes in memory. */
  readonly bytes: number;
}

type Value = Uint8Array | null;

interface Source {
  keys(prefix: string, limit: number, after: string): readonly string[];
  get(key: string): Value;
}

/**
 * Documents that are read between two chances for others to be served. One player is let in at each, and
 * after a start they all come.
 */
const DOCUMENTS_PER_TURN = 25;

/** The views of a database. Each reads its folder at the first need, while others go on. */
export class Views {
  private readonly readers = new Lru<string, Reader>(limits.viewBytes, ({ view }) => view.bytes);

  constructor(private readonly source: Source) {}

  /** `make` begins the folder's view, unless there is one that fits. */
  async open<V extends View<unknown>>(
    folder: string,
    make: () => V,
    fits: (view: V) => boolean,
  ): Promise<V> {
    const known = this.readers.get(folder);
    const reader = known && fits(known.view as V) ? known : new Reader(make(), folder, this.source);
    // Also weighs anew one that has grown.
    this.readers.set(folder, reader);
    await reader.isDone.catch((error: unknown) => {
      this.readers.delete(folder);
      throw error;
    });
    return reader.view as V;
  }

  /** To be called before these are written. The function that it returns tells the views, once they are. */
  prepareUpdate(writes: ReadonlyMap<string, Value>): () => void {
    const before = new Map<string, Value>();
    for (const key of writes.keys()) {
      if (!this.readers.get(folderOf(key))) continue;
      const [entry] = readableEntries([key], (one) => this.source.get(one));
      before.set(key, entry ? entry[1] : null);
    }
    return () => {
      for (const [key, value] of writes) {
        const folder = folderOf(key);
        const earlier = before.get(key);
        if (earlier !== undefined) this.readers.get(folder)?.change(key, earlier, value);
        // Begun meanwhile, it may have read either value.
        else this.readers.delete(folder);
      }
    };
  }
}

/** Reads a folder into a view. */
class Reader {
  readonly isDone: Promise<void>;
  /** Up to this one, all have been read. */
  private lastKey = '';

  constructor(
    readonly view: View<unknown>,
    folder: string,
    source: Source,
  ) {
    this.isDone = this.read(folder, source);
  }

  change(key: string, before: Value, after: Value): void {
    // Any other will be read as it is then.
    if (key > this.lastKey) return;
    this.view.change(before && parseJson(before), after && parseJson(after));
  }

  private async read(folder: string, source: Source): Promise<void> {
    for (;;) {
      const keys = source.keys(folder, DOCUMENTS_PER_TURN, this.lastKey);
      for (const [, value] of readableEntries(keys, (key) => source.get(key))) {
        this.view.change(null, parseJson(value));
      }
      if (keys.length < DOCUMENTS_PER_TURN) break;
      this.lastKey = keys.at(-1) as string;
      await setImmediate();
    }
    this.lastKey = `${folder}\uffff`;
  }
}

/** A key up to its last "!". */
const folderOf = (key: string): string => key.slice(0, key.lastIndexOf('!') + 1);

/** The entries with these keys. Damaged ones are left out: a ranking can do without them. */
export function* readableEntries(
  keys: Iterable<string>,
  get: (key: string) => Value,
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
