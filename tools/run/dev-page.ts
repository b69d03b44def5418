import type { Server } from 'node:http';
import { join } from 'node:path';
import { createServer, normalizePath } from 'vite';
import type { PageHandler } from '../../server/page';
import { isLoopback, projectFolder, type Settings } from '../../server/settings';
import { SetupError } from '../../server/setup-error';

/**
 * Everything that the page consists of. No other file of the project or of this machine is served.
 */
const sources = ['index.html', 'src', 'node_modules'];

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
