interface Live {
  /** A live property has another value than before. */
  apply(): void;
}

/**
 * Gives a class properties that call `apply` when they change, with their first values; the class
 * itself only declares them. They stand on the prototype, so a new object costs nothing for those
 * that nobody sets.
 */
export function defineLiveProperties<T extends Live>(
  type: { readonly prototype: T },
  first: Partial<T>,
): void {
  for (const [name, value] of Object.entries(first)) {
    const key = `$${name}`;
    Object.defineProperty(type.prototype, key, { value, writable: true });
    Object.defineProperty(type.prototype, name, {
      get(this: Record<string, unknown>): unknown {
        return this[key];
      },
      set(this: Live & Record<string, unknown>, next: unknown): void {
        if (this[key] === next) return;
        this[key] = next;
        this.apply();
      },
    });
  }
}
