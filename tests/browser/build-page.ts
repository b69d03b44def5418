import { buildRelease } from '../../tools/run/release';

/**
 * Vitest calls `setup` once before the browser tests. They play the page and the server as they are
 * released.
 */
export const setup = buildPageAndServer;

/** Builds the page, and the server that serves it. */
export async function buildPageAndServer(): Promise<void> {
  if (!(await buildRelease())) throw new Error('The release could not be built.');
}
