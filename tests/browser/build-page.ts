import { buildRelease } from '../../tools/run/release';

/** Runs once before the browser tests, so that they get page and server as they are hosted. */
export const setup = buildPage;

/** With the server that serves it. */
export async function buildPage(): Promise<void> {
  if (!(await buildRelease())) throw new Error('The release could not be built.');
}
