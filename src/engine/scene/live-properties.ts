/**
 * Gives a class live properties: whenever one of them changes, the method with the name `onChange`
 * is called. `first` contains the initial values, and the class itself only declares the
 * properties. The initial values are stored on the prototype, so an object needs no memory for
 * properties that are never set.
 */
export function defineLiveProperties<M extends string, T extends Record<M, () => void>>(
  type: { readonly prototype: T },
  onChange: M,
  first: Partial<T>,
): void {
  for (const [name, value] of Object.entries(first)) {
    const key = `$${name}`;
    Object.defineProperty(type.prototype, key, { value, writable: true });
    Object.defineProperty(type.prototype, name, {
      get(this: Record<string, unknown>): unknown {
        return this[key];
      },
      set(this: Record<string, unknown>, next: unknown): void {
        if (this[key] === next) return;
        this[key] = next;
        (this as Record<M, () => void>)[onChange]();
      },
    });
  }
}
