import type { Server } from 'node:http';
import { join } from 'node:path';
import { createServer, normalizePath } from 'vite';
import type { Page } from '../../server/page';
import { isLoopback, projectFolder, type Settings } from '../../server/settings';
import { SetupError } from '../../server/setup-error';

/** All that the page is made of. No other file of the project or the machine is handed out. */
const sources = ['index.html', 'src', 'node_modules'];

/**
 * The page as the sources are now, with the testers' panel. `cacheDir` keeps the packages as browsers
 * load them; several copies of the project may share `node_modules`.
 */
export async function devPage(
  server: Server,
  { host, dataDir }: Settings,
  cacheDir = join(projectFolder, 'build/cache/page'),
): Promise<Page> {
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
      // Its news of changed sources goes over the game's own port.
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
