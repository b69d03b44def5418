import { setImmediate } from 'node:timers/promises';
import { limits } from '../limits';
import { Lru } from '../lru';
import { parseJson } from './documents';
import { StoreError } from './store-error';

/** A value that is calculated from all documents of a folder, and updated when they change. */
export interface View<T> {
  /**
   * Called when a document has changed. `before` is null for a new document, `after` for a removed
   * one. If the view already contains the new state, it must stay as it is.
   */
  applyChange(before: T | null, after: T | null): void;
  /** Memory that the view uses. */
  readonly bytes: number;
}

type Value = Uint8Array | null;

interface Source {
  keys(prefix: string, limit: number, after: string): readonly string[];
  get(key: string): Value;
}

/**
 * Number of documents that a view reads before it pauses for other requests. It is small because
 * only one player's login gets through in each pause, and after a start all players arrive at once.
 */
const DOCUMENTS_PER_TURN = 25;

/**
 * The views of a database: values that are calculated from all documents of a folder. Each view
 * reads its folder when it is first needed, while other requests continue.
 */
export class Views {
  private readonly readers = new Lru<string, Reader>(limits.viewBytes, ({ view }) => view.bytes);

  constructor(private readonly source: Source) {}

  /**
   * Returns the view of a folder. `make` creates a new one if there is none yet, or if `fits`
   * returns false for it.
   */
  async open<V extends View<unknown>>(
    folder: string,
    make: () => V,
    fits: (view: V) => boolean,
  ): Promise<V> {
    const known = this.readers.peek(folder);
    const reader = known && fits(known.view as V) ? known : new Reader(make(), folder, this.source);
    // A view that exists is set again, so that the cache learns its new size.
    this.readers.set(folder, reader);
    await reader.finished.catch((error: unknown) => {
      this.readers.delete(folder);
      throw error;
    });
    return reader.view as V;
  }

  /**
   * Reads the old values, so call this before the writes are stored. Returns a function that
   * updates the views. Call that function after the writes are stored.
   */
  prepareUpdate(writes: ReadonlyMap<string, Value>): () => void {
    const before = new Map<string, Value>();
    for (const key of writes.keys()) {
      if (!this.readers.peek(folderOf(key))) continue;
      const [entry] = readableEntries([key], (one) => this.source.get(one));
      before.set(key, entry ? entry[1] : null);
    }
    return () => {
      for (const [key, value] of writes) {
        const folder = folderOf(key);
        const earlier = before.get(key);
        if (earlier !== undefined)
          this.readers.peek(folder)?.applyChangeIfRead(key, earlier, value);
        // This view was created after the old values were read, so it may contain the old or the
        // new value. It is dropped, and calculated again when it is needed.
        else this.readers.delete(folder);
      }
    };
  }
}

/** Reads all documents of a folder into a view. */
class Reader {
  readonly finished: Promise<void>;
  /** The documents up to this key have been read. */
  private lastKey = '';

  constructor(
    readonly view: View<unknown>,
    folder: string,
    source: Source,
  ) {
    this.finished = this.readIntoView(folder, source);
  }

  applyChangeIfRead(key: string, before: Value, after: Value): void {
    // Documents after `lastKey` will be read later, with their new value.
    if (key > this.lastKey) return;
    this.view.applyChange(before && parseJson(before), after && parseJson(after));
  }

  private async readIntoView(folder: string, source: Source): Promise<void> {
    for (;;) {
      const keys = source.keys(folder, DOCUMENTS_PER_TURN, this.lastKey);
      for (const [, value] of readableEntries(keys, (key) => source.get(key))) {
        this.view.applyChange(null, parseJson(value));
      }
      if (keys.length < DOCUMENTS_PER_TURN) break;
      this.lastKey = keys.at(-1) as string;
      await setImmediate();
    }
    this.lastKey = `${folder}\uffff`;
  }
}

const folderOf = (key: string): string => key.slice(0, key.lastIndexOf('!') + 1);

/**
 * Returns the entries with these keys, but leaves out damaged ones, because a ranking can do
 * without them.
 */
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
