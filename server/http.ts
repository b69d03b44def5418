import {
  createServer,
  type IncomingMessage,
  type RequestListener,
  type Server,
  type ServerResponse,
} from 'node:http';
import { createServer as createSecureServer } from 'node:https';
import type { Socket } from 'node:net';
import { Connections, connectionOf } from './connections';
import { type Limits, limits } from './limits';
import { senderNetwork } from './sender-address';
import type { Tls } from './settings';
import { SetupError } from './setup-error';
import { send } from './transfer';

/** Responds to a request and returns true, or leaves it to the next handler and returns false. */
export type Handler = (
  request: IncomingMessage,
  response: ServerResponse,
  path: string,
) => boolean | Promise<boolean>;

export interface HttpOptions {
  readonly tls?: Tls;
  readonly behindProxy?: boolean;
  /** Replaces some of the limits in `limits.ts`. */
  readonly bounds?: Partial<Limits>;
}

/**
 * Passes each request to the handlers in order, until one of them responds. Handlers can still be
 * added to the list after this call.
 */
export function createHttpServer(
  handlers: readonly Handler[],
  { tls, behindProxy = false, bounds }: HttpOptions = {},
): Server {
  const { requestSeconds, unreadSeconds, ...shares } = { ...limits, ...bounds };
  const listener: RequestListener = (request, response) => {
    const connection = connectionOf(request);
    connection.enqueue(async () => {
      connection.switchToAddressLimits(senderNetwork(request, behindProxy));
      const left = new Promise((resolve) => response.once('close', resolve));
      await respond(handlers, request, response).catch((error: unknown) => {
        console.error(`${request.method} ${request.url?.split('?', 1)[0]} failed:`, error);
        if (response.headersSent) response.destroy();
        else send(response, 500, 'The server has failed. The reason is in its log.');
      });
      await left;
    });
  };
  const timeout = requestSeconds * 1000;
  const options = {
    requestTimeout: timeout,
    headersTimeout: timeout,
    // The server keeps idle connections open longer than proxies and busy clients do, so that the
    // other side closes them first. Otherwise, a request that is sent into a closing connection
    // would be lost.
    keepAliveTimeout: 75_000,
    connectionsCheckingInterval: timeout / 10,
  };
  const server = tls
    ? createSecureServer({ ...options, ...tls, handshakeTimeout: timeout }, listener)
    : createServer(options, listener);
  server.timeout = unreadSeconds * 1000;
  const connections = new Connections(shares, behindProxy);
  server.on('connection', (socket: Socket) =>
    connections.addAndEnforceLimits(socket, tls !== undefined),
  );
  server.on('secureConnection', (socket: Socket) => connections.attachTlsSocket(socket));
  return server;
}

async function respond(
  handlers: readonly Handler[],
  request: IncomingMessage,
  response: ServerResponse,
): Promise<void> {
  const path = decodePath(request.url ?? '/');
  if (path === null) return send(response, 400, 'The address is not valid.');
  for (const handler of handlers) {
    if (await handler(request, response, path)) return;
  }
  send(response, 404, `Nothing is at ${path}.`);
}

/** Returns the decoded path without the query, or null if it is invalid. */
function decodePath(url: string): string | null {
  try {
    const path = decodeURIComponent(url.split('?', 1)[0] ?? '/');
    return path.includes('\0') ? null : path;
  } catch {
    return null;
  }
}

/** Resolves with the port that the server listens on. The system chooses it if `port` is 0. */
export function listen(server: Server, port: number, host = '127.0.0.1'): Promise<number> {
  const noSuchHost = `HOST is "${host}", which is no address of this machine.`;
  const reasons: Readonly<Record<string, string>> = {
    EADDRINUSE: `Port ${port} is taken. Set PORT to another one.`,
    EACCES:
      `Port ${port} is not open to this user. Open it as in step 4 of "Hosting" in the README. ` +
      'Or run a reverse proxy on it, and set BEHIND_PROXY=1 and PORT to 1024 or higher.',
    EADDRNOTAVAIL: noSuchHost,
    ENOTFOUND: noSuchHost,
    EAI_AGAIN: noSuchHost,
  };
  return new Promise((resolve, reject) => {
    server.once('error', (error: NodeJS.ErrnoException) => {
      const reason = reasons[error.code ?? ''];
      reject(reason ? new SetupError(reason, { cause: error }) : error);
    });
    server.listen(port, host, () => {
      const address = server.address();
      resolve(typeof address === 'object' && address ? address.port : port);
    });
  });
}
