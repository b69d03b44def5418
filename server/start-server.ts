import { randomInt } from 'node:crypto';
import type { Server } from 'node:http';
import { isIPv6 } from 'node:net';
import { join } from 'node:path';
import type { pbMsg } from '../src/protocol/messages';
import { Calendar } from './calendar';
import { paymentEndpoint } from './channels/payment-endpoint';
import type { Verifiers } from './channels/verifier';
import { Counters } from './counters';
import { features as allFeatures } from './features';
import { creditPayment } from './features/payment/channel-payments';
import { createHttpServer, type Handler, listen } from './http';
import { contentFiles } from './immutable-files';
import { limits } from './limits';
import { Dispatcher } from './messages/dispatcher';
import { messageEndpoint } from './messages/endpoint';
import { Faults } from './messages/faults';
import type { Feature } from './messages/feature';
import { GuestQuota } from './messages/guest-quota';
import { FIRST_ACCOUNT_UID, Players } from './messages/players';
import { createSigner } from './messages/sign';
import type { PageHandler } from './page';
import { RunBook } from './run-book';
import { projectFolder, type Settings } from './settings';
import { channelEndpoint } from './stand-ins/channel-endpoint';
import { standInVerifiers } from './stand-ins/verifiers';
import { staticFiles } from './static';
import { Store } from './store/store';
import { readBuiltTables } from './tables';

export interface ServerOptions extends Settings {
  /** Returns the time in milliseconds since 1970. */
  readonly clock?: () => number;
  /** Returns a number in [0, 1). Decides everything that is random for players. */
  readonly random?: () => number;
  /** Returns a random id for a new player. */
  readonly drawUid?: () => number;
  /**
   * Lets tests break requests through `faults`. The server then has no live events, unless
   * `calendar` is set.
   */
  readonly testing?: boolean;
  /** What the server can do. Tests may add features of their own. */
  readonly features?: readonly Feature[];
  /** Verifiers for real channels. They replace the stand-ins of the same channels. */
  readonly verifiers?: Verifiers;
  /** Design tables to use in place of those in `build/app`. */
  readonly tables?: pbMsg.ClientConfig;
  /** Opens the web page, which responds on all paths that the server doesn't use itself. */
  readonly servePage?: (server: Server) => Promise<PageHandler>;
}

export type GameOptions = Omit<ServerOptions, 'port' | 'dataDir'>;

export interface GameServer {
  /** URL of the server, without a path. */
  readonly address: string;
  /** Lets tests break requests. Throws unless the server was started with `testing`. */
  readonly faults: Faults;
  /** Stops the server. Resolves when all requests that have arrived are handled. */
  close(): Promise<void>;
}

/**
 * Starts a server for the game's messages and its content, and for its web page if `servePage` is
 * given, all on one port.
 */
export const startServer = async (options: ServerOptions): Promise<GameServer> =>
  startServerWithStore(await Store.open(options.dataDir, options.storeSecret), options);

/**
 * Like `startServer`, but with a store that is already open. The server closes the store when it
 * stops.
 */
export async function startServerWithStore(
  store: Store,
  options: Omit<ServerOptions, 'dataDir'>,
): Promise<GameServer> {
  const faults = options.testing ? new Faults() : null;
  const dispatcher = createDispatcher(store, options, faults);
  const content = staticFiles('/content/', join(projectFolder, 'build/content'), contentFiles);
  const handlers: Handler[] = [
    messageEndpoint(dispatcher, options.behindProxy ?? false),
    paymentEndpoint(dispatcher, verifiersOf(options)),
    // /app/ has the files that ship with the game, /content/ those that may be newer.
    staticFiles('/app/', join(projectFolder, 'build/app'), contentFiles),
    // The development page loads sources from /content/, too, so `.ts` files are left to its handler.
    (request, response, path) => !path.endsWith('.ts') && content(request, response, path),
  ];
  if (options.standIns) {
    const onPaid = (orderId: string, fen: number) =>
      dispatcher.runAsServer((context) =>
        creditPayment(context, 'kv', { id: orderId, fen, orderId }),
      );
    handlers.push(channelEndpoint({ onPaid }));
  }
  const server = createHttpServer(handlers, options);
  let page: PageHandler | undefined;
  const close = async () => {
    server.close();
    await page?.close();
    await dispatcher.shutDown();
    server.closeAllConnections();
    await store.close();
  };

  try {
    page = await options.servePage?.(server);
    if (page) handlers.push(page.handler);
    const port = await listen(server, options.port, options.host);
    return {
      address: `${options.tls ? 'https' : 'http'}://${urlHost(options.host)}:${port}`,
      get faults() {
        if (!faults) throw new Error('Faults need a server that was started with "testing".');
        return faults;
      },
      close,
    };
  } catch (error) {
    await close();
    throw error;
  }
}

/** Creates the part of the server that handles the game's messages, no matter how they arrive. */
export function createDispatcher(
  store: Store,
  options: GameOptions,
  faults: Faults | null = null,
): Dispatcher {
  let { tables } = options;
  // Tests must not depend on the day on which they run.
  const calendar = options.calendar ?? (options.testing ? Calendar.empty : Calendar.regular);
  return new Dispatcher({
    store,
    faults,
    features: options.features ?? allFeatures,
    clock: options.clock ?? Date.now,
    random: options.random ?? Math.random,
    players: new Players(options.drawUid ?? drawUid, createSigner(store.keyFor('recovery tokens'))),
    sign: createSigner(store.keyFor('goods')),
    standIns: options.standIns ?? false,
    verifiers: verifiersOf(options),
    inReview: options.inReview ?? [],
    calendar: new RunBook(store, calendar),
    seats: new Counters(store, 'rank-seats'),
    guests: new GuestQuota(options.guestsPerHour ?? limits.guestsPerHour),
    tables: () => (tables ??= readBuiltTables()),
  });
}

/**
 * Returns a random id of twelve digits. A store that was restored from a backup doesn't know which
 * ids were given out since then. Because only few of the possible ids are used, a new player
 * practically never gets one of those.
 */
const drawUid = (): number => randomInt(1e11, FIRST_ACCOUNT_UID);

const verifiersOf = ({ standIns, verifiers }: GameOptions): Verifiers => ({
  ...(standIns ? standInVerifiers : {}),
  ...verifiers,
});

/** Returns the host for a URL that reaches the server from this machine. */
function urlHost(host = '127.0.0.1'): string {
  if (['127.0.0.1', '0.0.0.0', '::'].includes(host)) return 'localhost';
  return isIPv6(host) ? `[${host}]` : host;
}
