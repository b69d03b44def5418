import type { Plugin } from 'vite';

const HELPER = '\0vite/preload-helper.js';

const helper = `
import { preloadScript } from '/src/engine/assets/fetch-file.ts';
const fetched = new Map();
function fetchOnce(file) {
  const loading = fetched.get(file) ?? preloadScript(import.meta.env.BASE_URL + file);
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
 * Fetches the files of an `import()` into the HTTP cache before the import begins. This can be
 * retried, but a failed import can't: browsers let it fail again until the page is reloaded. So a
 * window can still open after a short loss of the connection. If the import fails nevertheless, the
 * cached files may be damaged, so they are fetched again for the next visit.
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

/** Whether the file is loaded after the entry script, which is already running. */
const isLoadedLater = (file: string): boolean => !file.startsWith('assets/index-');
