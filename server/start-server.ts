import { mkdir } from 'node:fs/promises';
import type { Server } from 'node:http';
import { join } from 'node:path';
import { features as allFeatures } from './features';
import { createHttpServer, type Handler, listen } from './http';
import { Dispatcher } from './messages/dispatcher';
import { messageEndpoint } from './messages/endpoint';
import { Faults } from './messages/faults';
import type { Feature } from './messages/feature';
import { Store } from './messages/store';
import type { Page } from './page';
import { projectFolder } from './settings';
import { staticFiles } from './static';

export interface ServerOptions {
  /** 0 takes any free port. */
  readonly port: number;
  /** Where the players are kept. */
  readonly dataDir: string;
  /** Milliseconds since 1970. */
  readonly clock?: () => number;
  /** Chance in [0, 1) for all that the players meet. */
  readonly random?: () => number;
  /** Lets `faults` break requests on purpose. */
  readonly testing?: boolean;
  /** What the server can do; tests add their own. */
  readonly features?: readonly Feature[];
  /** What is open at all other addresses. */
  readonly openPage?: (server: Server) => Promise<Page>;
}

export interface GameServer {
  /** Without a path. */
  readonly address: string;
  /** Only there for tests. */
  readonly faults: Faults;
  /** Ends when all requests that came are answered. */
  close(): Promise<void>;
}

/** Bundles lie in folders, and bundle lists in files, that are named by their content. */
const versionedContent = /\/[^/]+_[0-9a-f]{5}\/|_[0-9a-f]{32}\.txt$/;

/** The game's messages, its content and, if wanted, its page, on one port. */
export async function startServer(options: ServerOptions): Promise<GameServer> {
  const { port, dataDir, clock = Date.now, random = Math.random, testing, openPage } = options;
  const { features = allFeatures } = options;
  await mkdir(dataDir, { recursive: true });
  const store = await Store.open(join(dataDir, 'players'));
  const faults = testing ? new Faults() : null;
  const dispatcher = new Dispatcher({ store, features, clock, random, faults });
  const handlers: Handler[] = [
    messageEndpoint(dispatcher),
    // What ships with the game, and what can be newer.
    staticFiles('/app/', join(projectFolder, 'build/app'), versionedContent),
    staticFiles('/content/', join(projectFolder, 'build/content'), versionedContent),
  ];
  const server = createHttpServer(handlers);
  const page = await openPage?.(server);
  if (page) handlers.push(page.handler);
  const close = async () => {
    server.close();
    await page?.close();
    await dispatcher.ended();
    server.closeAllConnections();
    await store.close();
  };
  const taken = await listen(server, port).catch(async (error) => {
    await close();
    throw error;
  });

  return {
    address: `http://localhost:${taken}`,
    get faults() {
      if (!faults) throw new Error('Faults can only be forced on a server started with "testing".');
      return faults;
    },
    close,
  };
}
