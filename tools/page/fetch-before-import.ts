import type { Plugin } from 'vite';

const HELPER = '\0vite/preload-helper.js';

const helper = `
import { fetchScript } from '/src/engine/assets/fetch-file.ts';
const fetched = new Map();
function fetchOnce(file) {
  const loading = fetched.get(file) ?? fetchScript(import.meta.env.BASE_URL + file);
  fetched.set(file, loading);
  loading.catch(() => fetched.delete(file));
  return loading;
}
export async function __vitePreload(load, files = []) {
  await Promise.all(files.map(fetchOnce));
  try {
    return await load();
  } catch (error) {
    for (const file of files) fetch(import.meta.env.BASE_URL + file, { cache: 'reload' }).catch(() => {});
    throw error;
  }
}`;

/**
 * Browsers remember an `import()` that failed, and fail it again until the page is reloaded: one
 * tunnel would close a window for good. So its files are first fetched into the HTTP cache, by the road
 * of all files. A damaged copy there, which only the import finds, is replaced for the next visit.
 */
export const fetchBeforeImport: Plugin = {
  name: 'fetch-before-import',
  apply: 'build',
  enforce: 'pre',
  config: () => ({
    build: {
      modulePreload: {
        polyfill: false,
        resolveDependencies: (file, files, { hostType }) =>
          hostType === 'js' ? [...new Set([file, ...files])].filter(isLoadedLater) : files,
      },
    },
  }),
  load: (id) => (id === HELPER ? helper : null),
};

/** The entry is running already. */
const isLoadedLater = (file: string): boolean => !file.startsWith('assets/index-');
