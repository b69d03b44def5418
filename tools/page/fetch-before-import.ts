import type { Plugin } from 'vite';

const HELPER = '\0vite/preload-helper.js';

const helper = `
const fetched = new Set();
async function fetchOnce(file) {
  if (fetched.has(file)) return;
  const reply = await fetch(import.meta.env.BASE_URL + file);
  await reply.arrayBuffer();
  if (!reply.ok) throw Object.assign(new Error(file + ': ' + reply.status), { status: reply.status });
  fetched.add(file);
}
export async function __vitePreload(load, files = []) {
  await Promise.all(files.map(fetchOnce));
  return load();
}`;

/**
 * Browsers remember an `import()` that failed, and fail it again until the page is reloaded: one
 * tunnel would close a window for good. So its files are first fetched into the HTTP cache, which
 * may fail and be retried as often as need be.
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
          hostType === 'js' ? [...new Set([file, ...files])].filter(isLate) : files,
      },
    },
  }),
  load: (id) => (id === HELPER ? helper : null),
};

/** The entry is running already. */
const isLate = (file: string): boolean => !file.startsWith('assets/index-');
