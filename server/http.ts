import {
  createServer,
  type IncomingMessage,
  type OutgoingHttpHeaders,
  type RequestListener,
  type Server,
  type ServerResponse,
} from 'node:http';
import { createServer as createSecureServer } from 'node:https';
import { limits } from './limits';
import type { Tls } from './settings';
import { SetupError } from './setup-error';

/** Responds to a request and returns true, or leaves it to the next handler and returns false. */
export type Handler = (
  request: IncomingMessage,
  response: ServerResponse,
  path: string,
) => boolean | Promise<boolean>;

/** The first handler that responds ends the matter, so `handlers` may still grow after the call. */
export function createHttpServer(handlers: readonly Handler[], tls?: Tls): Server {
  const listener: RequestListener = (request, response) => {
    respond(handlers, request, response).catch((error: unknown) => {
      console.error(`${request.method} ${request.url} failed:`, error);
      if (response.headersSent) response.destroy();
      else send(response, 500, 'The server failed. Its log tells why.');
    });
  };
  const timeout = limits.requestSeconds * 1000;
  const options = {
    requestTimeout: timeout,
    headersTimeout: timeout,
    // Longer than a proxy or a busy client keeps its end: what is sent into a closing socket is lost.
    keepAliveTimeout: 75_000,
    connectionsCheckingInterval: timeout / 10,
  };
  return tls
    ? createSecureServer({ ...options, ...tls, handshakeTimeout: timeout }, listener)
    : createServer(options, listener);
}

async function respond(
  handlers: readonly Handler[],
  request: IncomingMessage,
  response: ServerResponse,
): Promise<void> {
  const path = readPath(request.url ?? '/');
  if (path === null) return send(response, 400, 'The address is not valid.');
  for (const handler of handlers) {
    if (await handler(request, response, path)) return;
  }
  send(response, 404, `Nothing is at ${path}.`);
}

/** The decoded path without its query, or null when it can't be decoded. */
function readPath(url: string): string | null {
  try {
    const path = decodeURIComponent(url.split('?', 1)[0] ?? '/');
    return path.includes('\0') ? null : path;
  } catch {
    return null;
  }
}

export function send(
  response: ServerResponse,
  status: number,
  body: string | Buffer,
  headers: OutgoingHttpHeaders = {},
): void {
  response.writeHead(status, {
    'Content-Type': 'text/plain; charset=utf-8',
    'Content-Length': Buffer.byteLength(body),
    'X-Content-Type-Options': 'nosniff',
    ...headers,
  });
  // Node leaves the body of a response to HEAD out by itself.
  response.end(body);
}

/** Resolves with the port taken. */
export function listen(server: Server, port: number, host = '127.0.0.1'): Promise<number> {
  const noSuchHost = `HOST is "${host}", which is no address of this machine.`;
  const reasons: Readonly<Record<string, string>> = {
    EADDRINUSE: `Port ${port} is taken. Set PORT to another one.`,
    EACCES: `Port ${port} is not open to this user. Set PORT to another one.`,
    EADDRNOTAVAIL: noSuchHost,
    ENOTFOUND: noSuchHost,
    EAI_AGAIN: noSuchHost,
  };
  return new Promise((resolve, reject) => {
    server.once('error', (error: NodeJS.ErrnoException) => {
      const reason = reasons[error.code ?? ''];
      reject(reason ? new SetupError(reason) : error);
    });
    server.listen(port, host, () => {
      const address = server.address();
      resolve(typeof address === 'object' && address ? address.port : port);
    });
  });
}
