/**
 * Gives a class properties that call `refresh` when they change. `first` contains their initial
 * values, and the class itself only declares the properties. The initial values are stored on the
 * prototype, so an object needs no memory for properties that are never set.
 */
export function defineLiveProperties<T extends { refresh(): void }>(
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
      set(this: { refresh(): void } & Record<string, unknown>, next: unknown): void {
        if (this[key] === next) return;
        this[key] = next;
        this.refresh();
      },
    });
  }
}
