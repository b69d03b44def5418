import { AssetsManager } from './assets-manager';

/**
 * For assets that are loaded once and needed all the time: gives the store of the present game. The
 * next game in the same page begins with an empty one, as the pictures of the last are gone.
 */
export function keptWithGame<T>(): () => Map<string, T> {
  const stores = new WeakMap<AssetsManager, Map<string, T>>();
  return () => {
    const { instance } = AssetsManager;
    const store = stores.get(instance) ?? new Map<string, T>();
    stores.set(instance, store);
    return store;
  };
}
