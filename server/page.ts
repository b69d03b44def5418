import { existsSync } from 'node:fs';
import { join } from 'node:path';
import type { Handler } from './http';
import { scriptFiles } from './immutable-files';
import { projectFolder } from './settings';
import { SetupError } from './setup-error';
import { staticFiles } from './static';

/** Serves the web page in which players open the game. */
export interface PageHandler {
  readonly handler: Handler;
  close(): Promise<void>;
}

export async function createBuiltPageHandler(): Promise<PageHandler> {
  const folder = join(projectFolder, 'dist');
  if (!existsSync(join(folder, 'index.html'))) {
    throw new SetupError('There is no built page in dist/. Make it with "npm run build".');
  }
  // Without this folder the page would still open, but it would tell players to check their
  // network.
  if (!existsSync(join(projectFolder, 'build/content'))) {
    throw new SetupError(
      'There is no build/content. Make it with "npm run build", or copy it again.',
    );
  }
  return { handler: staticFiles('/', folder, scriptFiles), close: async () => {} };
}
