import { faults, registered } from '../engine';
import { BaseManager } from './base-manager';
import { Entry } from './entry';
import type { EventArgs, GameEvent } from './event-name';

/** A number above 0; 0 stands for "no listener". */
export type ListenerHandle = number;

export type EventAction<Name extends GameEvent> = (...args: EventArgs<Name>) => void;

interface Listener {
  readonly handle: ListenerHandle;
  readonly target: unknown;
  action: ((...args: never) => void) | null;
}

/** Game-wide events by name: features tell each other what happened without knowing each other. */
@registered('EventManager')
export class EventManager extends BaseManager {
  private readonly listeners = new Map<GameEvent, Listener[]>();
  private lastHandle = 0;

  static get instance(): EventManager {
    return Entry.require(EventManager);
  }

  /** Sends an event. Where no game runs there is nobody to hear it. */
  static dispatch<Name extends GameEvent>(name: Name, ...args: EventArgs<Name>): void {
    Entry.getManager(EventManager)?.dispatchEvent(name, ...args);
  }

  /** It lasts until it is removed, or the game ends. */
  addListener<Name extends GameEvent>(
    name: Name,
    action: EventAction<Name>,
    target?: unknown,
  ): ListenerHandle {
    const listener: Listener = { handle: ++this.lastHandle, action, target };
    // A new list each time, so that a dispatch under way keeps the one it began with.
    this.listeners.set(name, [...(this.listeners.get(name) ?? []), listener]);
    return listener.handle;
  }

  /** A handle that is empty or already removed changes nothing. */
  removeListener(name: GameEvent, handle: ListenerHandle | null | undefined): void {
    const list = this.listeners.get(name);
    const listener = list?.find((one) => one.handle === handle);
    if (!list || !listener) return;
    listener.action = null;
    this.listeners.set(
      name,
      list.filter((one) => one !== listener),
    );
  }

  /** A listener that throws doesn't keep the event from the others. */
  dispatchEvent<Name extends GameEvent>(name: Name, ...args: EventArgs<Name>): void {
    for (const listener of this.listeners.get(name) ?? []) {
      try {
        if (listener.action) Reflect.apply(listener.action, listener.target, args);
      } catch (error) {
        faults.report(error, `listener of "${name}"`);
      }
    }
  }
}
