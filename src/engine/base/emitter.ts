import { faults } from './errors';

type Call = (...args: unknown[]) => void;

interface Listener {
  fn: Call | null;
  readonly owner: unknown;
  readonly once: boolean;
}

/**
 * Emits typed events: `Events` maps each event name to its arguments. Listeners may add or remove
 * listeners while an event is being emitted: removed ones aren't called any more, and new ones are
 * called from the next event on. If a listener throws, the error is reported and the others are
 * still called.
 */
export class Emitter<Events extends { [K in keyof Events]: unknown[] }> {
  private listeners: Map<keyof Events, Listener[]> | null = null;
  private emitting = 0;

  on<K extends keyof Events>(name: K, fn: (...args: Events[K]) => void, owner?: unknown): this {
    return this.add(name, { fn: fn as Call, owner, once: false });
  }

  once<K extends keyof Events>(name: K, fn: (...args: Events[K]) => void, owner?: unknown): this {
    return this.add(name, { fn: fn as Call, owner, once: true });
  }

  /**
   * Removes the listeners that match both `fn` and `owner`. If one of them is omitted, it matches
   * every listener.
   */
  off<K extends keyof Events>(
    name: K,
    fn?: ((...args: Events[K]) => void) | null,
    owner?: unknown,
  ): this {
    const list = this.listeners?.get(name);
    if (!list) return this;
    for (const listener of list) {
      if (fn && listener.fn !== (fn as Call)) continue;
      if (owner !== undefined && listener.owner !== owner) continue;
      listener.fn = null;
    }
    this.deleteRemoved(name, list);
    return this;
  }

  /** Removes every listener that was added with this owner. */
  offOwner(owner: unknown): this {
    for (const name of this.listeners?.keys() ?? []) this.off(name, null, owner);
    return this;
  }

  emit<K extends keyof Events>(name: K, ...args: Events[K]): void {
    const list = this.listeners?.get(name);
    if (!list) return;
    const count = list.length;
    this.emitting++;
    for (let i = 0; i < count; i++) {
      const listener = list[i] as Listener;
      const fn = listener.fn;
      if (!fn) continue;
      if (listener.once) listener.fn = null;
      try {
        fn.apply(listener.owner, args);
      } catch (error) {
        faults.report(error, this.describeEvent(String(name)));
      }
    }
    this.emitting--;
    this.deleteRemoved(name, list);
  }

  hasListener(name: keyof Events): boolean {
    return this.listeners?.get(name)?.some((listener) => listener.fn) ?? false;
  }

  removeAllListeners(): void {
    for (const list of this.listeners?.values() ?? []) {
      for (const listener of list) listener.fn = null;
    }
    this.listeners = null;
  }

  /** Describes the event for error reports. */
  protected describeEvent(event: string): string {
    return `Event "${event}"`;
  }

  private add(name: keyof Events, listener: Listener): this {
    this.listeners ??= new Map();
    const list = this.listeners.get(name);
    if (list) list.push(listener);
    else this.listeners.set(name, [listener]);
    return this;
  }

  /**
   * Takes removed listeners out of the list. While an event is being emitted, they stay in it,
   * because the list is being iterated.
   */
  private deleteRemoved(name: keyof Events, list: Listener[]): void {
    if (this.emitting > 0) return;
    let kept = 0;
    for (const listener of list) if (listener.fn) list[kept++] = listener;
    list.length = kept;
    if (kept === 0 && this.listeners?.get(name) === list) this.listeners.delete(name);
  }
}
