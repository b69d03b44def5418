import { AssetsManager } from './assets-manager';

/**
 * Creates a cache for assets that are loaded once and needed all the time. The returned function
 * returns the cache of the running game. Each game in the same page needs its own cache, because
 * the pictures of the previous game are destroyed.
 */
export function cachePerGame<T>(): () => Map<string, T> {
  const caches = new WeakMap<AssetsManager, Map<string, T>>();
  return () => {
    const { instance } = AssetsManager;
    const cache = caches.get(instance) ?? new Map<string, T>();
    caches.set(instance, cache);
    return cache;
  };
}
