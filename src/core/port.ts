import { faults } from '../engine';

/*
 * A port lets a lower layer call the layers above it, which it can't import. The lower layer
 * declares the port. Features of higher layers fill it through a `Scope`, which takes their values
 * out again when it is disposed.
 */

type Callable<Args extends unknown[], Result> = (...args: Args) => Result;

/**
 * A port with any number of listeners, which are called in the order in which they were added. If a
 * listener throws, the error is reported, and the listener counts as having returned nothing. A
 * listener that is added or removed during a call takes effect with the next call.
 */
export class Hook<Listener> {
  private listeners: readonly Listener[] = [];

  constructor(readonly name: string) {}

  /**
   * The listeners themselves. This is for hooks to which features add values, such as entrances,
   * instead of functions.
   */
  get all(): readonly Listener[] {
    return this.listeners;
  }

  emit<Args extends unknown[]>(this: Hook<Callable<Args, unknown>>, ...args: Args): void {
    for (const listener of this.listeners) this.call(listener, args);
  }

  /** Returns the first result that is neither null nor undefined. Later listeners aren't called. */
  first<Args extends unknown[], Result>(
    this: Hook<Callable<Args, Result>>,
    ...args: Args
  ): NonNullable<Result> | undefined {
    for (const listener of this.listeners) {
      const result = this.call(listener, args);
      if (result != null) return result;
    }
    return undefined;
  }

  /** Returns whether a listener returned true. The listeners after it aren't called. */
  some<Args extends unknown[]>(this: Hook<Callable<Args, boolean>>, ...args: Args): boolean {
    for (const listener of this.listeners) if (this.call(listener, args)) return true;
    return false;
  }

  /** Returns the items of all listeners in one list. */
  collect<Args extends unknown[], Item>(
    this: Hook<Callable<Args, readonly Item[]>>,
    ...args: Args
  ): Item[] {
    const items: Item[] = [];
    for (const listener of this.listeners) items.push(...(this.call(listener, args) ?? []));
    return items;
  }

  /** Returns a function that removes the listener. With `Scope.add`, that happens automatically. */
  attach(listener: Listener): () => void {
    this.listeners = [...this.listeners, listener];
    return () => {
      const index = this.listeners.indexOf(listener);
      this.listeners = this.listeners.filter((_, place) => place !== index);
    };
  }

  private call<Args extends unknown[], Result>(
    listener: Callable<Args, Result>,
    args: Args,
  ): Result | undefined {
    try {
      return listener(...args);
    } catch (error) {
      faults.report(error, `Hook "${this.name}"`);
      return undefined;
    }
  }
}

export function hook<Listener = () => void>(name: string): Hook<Listener> {
  return new Hook(name);
}

declare const members: unique symbol;

/**
 * A port whose members have one owner each. Until a member has an owner, it has a neutral value.
 */
export type Slot<T> = Readonly<T> & { readonly [members]?: T };

interface SlotState {
  readonly name: string;
  readonly owned: Set<string>;
  /**
   * The neutral values first, then all values that were set since. If several set the same member,
   * the last one counts.
   */
  layers: readonly object[];
}

const slots = new WeakMap<object, SlotState>();

/**
 * Creates a slot, which can be read like any plain object. `neutral` contains the values that apply
 * until a feature sets others.
 */
export function slot<T extends object>(name: string, neutral: T): Slot<T> {
  slots.set(neutral, { name, owned: new Set(), layers: [{ ...neutral }] });
  return neutral;
}

function slotStateOf(port: object): SlotState {
  const state = slots.get(port);
  if (!state) throw new Error("This object isn't a slot. Create it with `slot`.");
  return state;
}

/**
 * Overrides members of a slot, even if they have an owner. Returns a function that removes the
 * override.
 */
export function overrideSlot<T>(port: Slot<T>, values: Partial<NoInfer<T>>): () => void {
  const state = slotStateOf(port);
  const layer = { ...values };
  state.layers = [...state.layers, layer];
  Object.assign(port, layer);
  return () => {
    state.layers = state.layers.filter((other) => other !== layer);
    for (const key of Object.keys(layer)) {
      const top = state.layers.findLast((other) => key in other);
      if (top) Reflect.set(port, key, Reflect.get(top, key));
      else Reflect.deleteProperty(port, key);
    }
  };
}

/** Collects what a game, a service or a view has registered, and removes it all at the end. */
export class Scope {
  private readonly disposers: (() => void)[] = [];

  add<T>(port: Hook<T>, listener: NoInfer<T>): void {
    this.defer(port.attach(listener));
  }

  /**
   * Sets members of a slot until the scope ends. Throws without changing anything if one of these
   * members already has an owner.
   */
  provide<T extends object>(port: Slot<T>, values: Partial<NoInfer<T>>): void {
    const { name, owned } = slotStateOf(port);
    const keys = Object.keys(values);
    const taken = keys.find((key) => owned.has(key));
    if (taken)
      throw new Error(`${name}.${taken} has an owner already. If it needs several, use a hook.`);

    const restore = overrideSlot(port, values);
    for (const key of keys) owned.add(key);
    this.defer(() => {
      for (const key of keys) owned.delete(key);
      restore();
    });
  }

  defer(dispose: () => void): void {
    this.disposers.push(dispose);
  }

  /** Removes everything in reverse order. The scope can be used again afterwards. */
  dispose(): void {
    for (const dispose of this.disposers.splice(0).reverse()) {
      try {
        dispose();
      } catch (error) {
        faults.report(error, 'Disposing a scope');
      }
    }
  }
}
