import type { IncomingMessage, OutgoingHttpHeaders, ServerResponse } from 'node:http';
import { Readable } from 'node:stream';
import { pipeline } from 'node:stream/promises';
import { type Connection, connectionOf } from './connections';

/** Memory that Node.js uses for each received chunk, besides the chunk's content. */
const CHUNK_BYTES = 256;
const STEP_BYTES = 16 * 1024;

/**
 * Lets pages of any origin read the response, because phone apps load the game from another origin.
 * That gives other pages no access to players, whose requests must be signed.
 */
export const allowAnyOrigin = { 'Access-Control-Allow-Origin': '*' };

/**
 * Returns the body of a request. If it is longer than `maxBytes`, the rest is still read and
 * dropped, because a sender that was cut off would not see the refusal.
 */
export async function readBody(
  request: IncomingMessage,
  maxBytes: number,
): Promise<Buffer | 'aborted' | 'too long'> {
  const connection = connectionOf(request);
  const chunks: Buffer[] = [];
  let length = 0;
  connection.restartWaitingTime();
  try {
    for await (const chunk of request) {
      length += chunk.length;
      if (length > maxBytes) {
        chunks.length = 0;
      } else {
        chunks.push(chunk);
        connection.countAndLimitTransferMemory(chunk.length + CHUNK_BYTES);
      }
    }
  } catch {
    return 'aborted';
  } finally {
    connection.stopCountingTransfer();
  }
  return length > maxBytes ? 'too long' : Buffer.concat(chunks);
}

export function send(
  response: ServerResponse,
  status: number,
  body: string | Buffer,
  headers: OutgoingHttpHeaders = {},
): void {
  const bytes = typeof body === 'string' ? Buffer.from(body) : body;
  connectionOf(response.req).countAndLimitTransferMemory(bytes.length);
  sendSharedBody(response, status, bytes, headers);
}

/**
 * Sends a body that all receivers share in memory, so its size isn't counted towards the memory
 * limit of this connection.
 */
export function sendSharedBody(
  response: ServerResponse,
  status: number,
  body: Buffer,
  headers: OutgoingHttpHeaders,
): void {
  response.writeHead(status, {
    ...allowAnyOrigin,
    'Content-Type': 'text/plain; charset=utf-8',
    'Content-Length': body.length,
    'X-Content-Type-Options': 'nosniff',
    ...headers,
  });
  const connection = connectionOf(response.req);
  connection.restartWaitingTime();
  // The body can be passed even for a HEAD request, because Node.js then omits it.
  if (body.length <= STEP_BYTES) response.end(body);
  else pipeline(Readable.from(bodyInSteps(body, connection)), response).catch(ignoreLostPeer);
}

/**
 * Yields the body in small parts. The connection gets the next part only when it has taken the
 * previous one, because TLS keeps its own copy of all bytes that wait to be sent.
 */
function* bodyInSteps(body: Buffer, connection: Connection): Generator<Buffer> {
  for (let start = 0; start < body.length; start += STEP_BYTES) {
    connection.restartWaitingTime();
    yield body.subarray(start, start + STEP_BYTES);
  }
}

const ignoreLostPeer = (): void => {};
