import { faults, registered } from '../engine';
import { BaseManager } from './base-manager';

/** A number above 0; 0 stands for "no listener". */
export type ListenerHandle = number;

type Action = (argument: never) => void;

interface Listener {
  readonly handle: ListenerHandle;
  readonly target: unknown;
  action: Action | null;
}

/** Game-wide news by name: features tell each other what happened without knowing each other. */
@registered('EventManager')
export class EventManager extends BaseManager {
  private readonly listeners = new Map<string, Listener[]>();
  private lastHandle = 0;

  addListener(name: string, action: Action, target: unknown): ListenerHandle {
    const listener: Listener = { handle: ++this.lastHandle, action, target };
    // A new list each time, so that a dispatch under way keeps the one it began with.
    this.listeners.set(name, [...(this.listeners.get(name) ?? []), listener]);
    return listener.handle;
  }

  /** A handle that is empty or already removed changes nothing. */
  removeListener(name: string, handle: ListenerHandle | null | undefined): void {
    const list = this.listeners.get(name);
    const listener = list?.find((one) => one.handle === handle);
    if (!list || !listener) return;
    listener.action = null;
    this.listeners.set(
      name,
      list.filter((one) => one !== listener),
    );
  }

  /** One listener that throws doesn't keep the news from the others. */
  dispatchEvent(name: string, argument?: unknown): void {
    for (const listener of this.listeners.get(name) ?? []) {
      try {
        listener.action?.call(listener.target, argument as never);
      } catch (error) {
        faults.report(error, `listener of "${name}"`);
      }
    }
  }
}
