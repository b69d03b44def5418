type Constructor = abstract new (...args: never[]) => object;

const classes = new Map<string, Constructor>();
const names = new WeakMap<object, string>();

/**
 * Registers a class under a fixed name. Prefabs, saved data and paths contain these names. They
 * can't come from `constructor.name`, because a minifier changes that.
 */
export function registered(name: string) {
  return <T extends Constructor>(type: T, _context?: ClassDecoratorContext): void => {
    const present = classes.get(name);
    if (present && present !== type) throw new Error(`Two classes are registered as "${name}".`);
    classes.set(name, type);
    names.set(type, name);
  };
}

export const registeredClass = (name: string): Constructor | undefined => classes.get(name);

/**
 * Returns the registered name of a class, or of an object's class. Names of parent classes don't
 * count.
 */
export function registeredName(target: object): string | undefined {
  return names.get(typeof target === 'function' ? target : target.constructor);
}

export function createRegistered<T extends object>(name: string, ...args: unknown[]): T | null {
  const type = classes.get(name) as (new (...args: unknown[]) => T) | undefined;
  return type ? new type(...args) : null;
}
