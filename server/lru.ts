interface Entry<Key, Value> {
  readonly key: Key;
  readonly value: Value;
  readonly weight: number;
  /** The entries that were set just before and just after this one. */
  older: Entry<Key, Value> | null;
  newer: Entry<Key, Value> | null;
}

/**
 * A cache that drops the values that were set longest ago when the total weight exceeds its
 * capacity.
 */
export class Lru<Key, Value> {
  /**
   * Entries by key. Each entry also links to its neighbours in age, because the map's own order
   * can't be used to find the oldest one: a new iterator steps over all entries that were deleted
   * before it, and a stored iterator keeps deleted entries in memory.
   */
  private readonly entries = new Map<Key, Entry<Key, Value>>();
  private oldest: Entry<Key, Value> | null = null;
  private newest: Entry<Key, Value> | null = null;
  private weight = 0;

  constructor(
    private readonly capacity: number,
    private readonly weigh: (value: Value) => number,
  ) {}

  peek(key: Key): Value | undefined {
    return this.entries.get(key)?.value;
  }

  /**
   * Adds a value as the newest one. Set a value again if it has grown, so that its new weight
   * counts. The newest value always stays, however heavy it is.
   */
  set(key: Key, value: Value): void {
    this.delete(key);
    const weight = 1 + this.weigh(value);
    while (this.oldest && this.weight + weight > this.capacity) this.delete(this.oldest.key);
    const entry = { key, value, weight, older: this.newest, newer: null };
    if (this.newest) this.newest.newer = entry;
    else this.oldest = entry;
    this.newest = entry;
    this.entries.set(key, entry);
    this.weight += weight;
  }

  delete(key: Key): void {
    const entry = this.entries.get(key);
    if (!entry) return;
    const { older, newer, weight } = entry;
    if (older) older.newer = newer;
    else this.oldest = newer;
    if (newer) newer.older = older;
    else this.newest = older;
    this.entries.delete(key);
    this.weight -= weight;
  }
}
