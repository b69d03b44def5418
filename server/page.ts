import { existsSync } from 'node:fs';
import type { Server } from 'node:http';
import { join } from 'node:path';
import type { Handler } from './http';
import { projectFolder, type Settings } from './settings';
import { staticFiles } from './static';

export interface Page {
  handler: Handler;
  close(): Promise<void>;
}

/** The page that players open: following the sources while developing, else as it was built. */
export async function openPage(settings: Settings, server: Server): Promise<Page> {
  const vite = settings.production ? null : await importVite();
  if (!vite) return builtPage();
  const development = await vite.createServer({
    root: projectFolder,
    appType: 'mpa',
    // Its news of changed sources goes over the game's own port.
    server: { middlewareMode: true, ws: { server } },
  });
  return {
    handler: (request, response) =>
      new Promise((resolve, reject) => {
        response.once('close', () => resolve(true));
        development.middlewares(request, response, (error: unknown) =>
          error ? reject(error) : resolve(false),
        );
      }),
    close: () => development.close(),
  };
}

/** Null where only what the running game needs is installed. */
function importVite(): Promise<typeof import('vite') | null> {
  return import('vite').catch((error: NodeJS.ErrnoException) => {
    if (error.code === 'ERR_MODULE_NOT_FOUND') return null;
    throw error;
  });
}

function builtPage(): Page {
  const folder = join(projectFolder, 'dist');
  if (!existsSync(join(folder, 'index.html'))) {
    throw new Error('There is no built page in dist/. Make it with "npm run build".');
  }
  return { handler: staticFiles('/', folder, /^\/assets\//), close: async () => {} };
}
