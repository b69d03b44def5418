import { buildRelease } from '../../tools/run/release';

/**
 * Vitest calls `setup` once before the browser tests, because they use the page and the server in
 * their released form.
 */
export const setup = buildPageAndServer;

export async function buildPageAndServer(): Promise<void> {
  if (!(await buildRelease())) throw new Error('The release could not be built.');
}
