import { readFile } from 'node:fs/promises';
import { NetworkError } from '../../src/engine';
import type { HttpRequest } from '../../src/engine/host/host';

/** Bundles of the content server whose downloads fail, by a part of their names. */
export const lostBundles = new Set<string>();

/** Replies as the content server does, from the last build. */
export const contentServer = {
  async request({ url }: HttpRequest) {
    if ([...lostBundles].some((name) => url.includes(name))) throw new NetworkError('offline', url);
    const path = new URL(url, 'http://content').pathname;
    return { status: 200, bytes: new Uint8Array(await readFile(`build${path}`)) };
  },
};
