interface Watcher {
  /** A watched property has another value than before. */
  invalidate(): void;
}

/** Decorates `accessor` properties whose change calls the object's `invalidate`. */
export function watched<T extends Watcher, V>(
  own: ClassAccessorDecoratorTarget<T, V>,
  _context: ClassAccessorDecoratorContext<T, V>,
): ClassAccessorDecoratorResult<T, V> {
  return {
    set(value) {
      if (value === own.get.call(this)) return;
      own.set.call(this, value);
      this.invalidate();
    },
  };
}
