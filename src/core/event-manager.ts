import { faults, registered } from '../engine';
import { BaseManager } from './base-manager';
import { Entry } from './entry';
import type { EventArgs, GameEvent } from './event-name';

/** Always above 0, so that 0 can mean "no listener". */
export type ListenerHandle = number;

export type EventAction<Name extends GameEvent> = (...args: EventArgs<Name>) => void;

interface Listener {
  readonly handle: ListenerHandle;
  readonly target: unknown;
  action: ((...args: never) => void) | null;
}

/** Game-wide events by name. They let features react to each other without importing each other. */
@registered('EventManager')
export class EventManager extends BaseManager {
  private readonly listeners = new Map<GameEvent, Listener[]>();
  private lastHandle = 0;

  static get instance(): EventManager {
    return Entry.require(EventManager);
  }

  /** Sends an event. Does nothing if no game is running. */
  static dispatch<Name extends GameEvent>(name: Name, ...args: EventArgs<Name>): void {
    Entry.getManager(EventManager)?.dispatchEvent(name, ...args);
  }

  /** The listener stays until it is removed or the game ends. */
  addListener<Name extends GameEvent>(
    name: Name,
    action: EventAction<Name>,
    target?: unknown,
  ): ListenerHandle {
    const listener: Listener = { handle: ++this.lastHandle, action, target };
    // Creates a new list, so that an event that is being dispatched keeps the list with which it
    // began.
    this.listeners.set(name, [...(this.listeners.get(name) ?? []), listener]);
    return listener.handle;
  }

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

  /** If a listener throws, the others are still called. */
  dispatchEvent<Name extends GameEvent>(name: Name, ...args: EventArgs<Name>): void {
    for (const listener of this.listeners.get(name) ?? []) {
      try {
        if (listener.action) Reflect.apply(listener.action, listener.target, args);
      } catch (error) {
        faults.report(error, `A listener of the event "${name}"`);
      }
    }
  }
}
