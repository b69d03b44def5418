import { mkdir } from 'node:fs/promises';
import { join } from 'node:path';
import { createHttpServer, type Handler, listen } from './http';
import { openPage } from './page';
import { projectFolder, readSettings } from './settings';
import { staticFiles } from './static';

const settings = readSettings(process.env);
await mkdir(settings.dataFolder, { recursive: true });

/** Downloaded bundles lie in folders, and bundle lists in files, that are named by their content. */
const versionedContent = /\/remote\/[^/]+_[0-9a-f]{5}\/|_[0-9a-f]{32}\.txt$/;

// In the order they are asked. The game's messages, POST /kesto/api/msg, belong before the page.
const handlers: Handler[] = [
  staticFiles('/content/', join(projectFolder, 'build/content'), versionedContent),
];
const server = createHttpServer(handlers);
const page = await openPage(settings, server);
handlers.push(page.handler);

const port = await listen(server, settings.port);
console.log(`The game is open at http://localhost:${port}`);

for (const signal of ['SIGINT', 'SIGTERM'] as const) {
  process.once(signal, async () => {
    await page.close();
    server.close();
    server.closeAllConnections();
  });
}
