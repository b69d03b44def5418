import { AssetsManager } from './assets-manager';

/**
 * For assets that are loaded once and needed all the time: returns the cache of the present game. The
 * next game in the same page begins with an empty one, as the pictures of the last are gone.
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
