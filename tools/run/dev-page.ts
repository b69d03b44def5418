import type { Server } from 'node:http';
import { join } from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import { createServer, normalizePath, type Plugin } from 'vite';
import type { PageHandler } from '../../server/page';
import { isLoopback, projectFolder, type Settings } from '../../server/settings';
import { SetupError } from '../../server/setup-error';

/**
 * Everything that the page consists of. No other file of the project or of this machine is served.
 */
const sources = ['index.html', 'src', 'content/tables', 'node_modules'];

/**
 * Delays each update of the page. If the server uses the changed file as well, it restarts at the
 * same moment, and a page that reloads then would show the browser's error page. After the delay,
 * the page has lost its connection to the old server, and reloads as soon as the new one is open.
 */
const updateAfterRestart: Plugin = {
  name: 'update-after-restart',
  hotUpdate: () => sleep(500),
};

/**
 * Serves the page from the current sources, with the panel for testers. `cacheDir` stores the
 * packages after they were converted for browsers. It isn't in `node_modules`, because several
 * copies of the project may share that folder.
 */
export async function serveDevPage(
  server: Server,
  { host, dataDir }: Settings,
  cacheDir = join(projectFolder, 'build/cache/page'),
): Promise<PageHandler> {
  if (!isLoopback(host)) {
    throw new SetupError('"npm run dev" is for this machine only. Unset HOST, or use "npm start".');
  }
  const vite = await createServer({
    root: projectFolder,
    appType: 'mpa',
    cacheDir,
    plugins: [updateAfterRestart],
    // Without this list, Vite would also prepare the packages of the page that tests open.
    optimizeDeps: { entries: ['index.html'] },
    server: {
      middlewareMode: true,
      // Vite uses the game's own port to tell the page about changed sources.
      ws: { server },
      cors: false,
      fs: {
        allow: [...sources.map((path) => join(projectFolder, path)), cacheDir],
        deny: ['.env', '.env.*', '*.{crt,key,pem}', '**/.git/**', `${normalizePath(dataDir)}/**`],
      },
    },
  });
  return {
    handler: (request, response) =>
      new Promise((resolve, reject) => {
        response.once('close', () => resolve(true));
        vite.middlewares(request, response, (error: unknown) =>
          error ? reject(error) : resolve(false),
        );
      }),
    close: () => vite.close(),
  };
}
