import { AssetsManager } from './assets-manager';

/**
 * For assets that are loaded once and needed all the time. Returns a function that returns the
 * cache of the game that is running. If another game starts in the same page, it needs a new cache,
 * because the pictures of the previous game are destroyed.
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
