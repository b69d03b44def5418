import type { IncomingMessage, OutgoingHttpHeaders, ServerResponse } from 'node:http';
import { Readable } from 'node:stream';
import { pipeline } from 'node:stream/promises';
import { type Connection, connectionOf } from './connections';

/** What Node takes for each piece in which a body arrives. */
const CHUNK_BYTES = 256;
const STEP_BYTES = 16 * 1024;

/** Phones run the game from a page of their own, and no page is trusted for where it comes from. */
export const allowAnyOrigin = { 'Access-Control-Allow-Origin': '*' };

/** What is too much is read and dropped: a sender that is cut off would not see the refusal. */
export async function readBody(
  request: IncomingMessage,
  maxBytes: number,
): Promise<Buffer | 'aborted' | 'too long'> {
  const connection = connectionOf(request);
  const chunks: Buffer[] = [];
  let length = 0;
  connection.startWaiting();
  try {
    for await (const chunk of request) {
      length += chunk.length;
      if (length > maxBytes) {
        chunks.length = 0;
      } else {
        chunks.push(chunk);
        connection.addHeldBytes(chunk.length + CHUNK_BYTES);
      }
    }
  } catch {
    return 'aborted';
  } finally {
    connection.stopWaiting();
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
  connectionOf(response.req).addHeldBytes(bytes.length);
  sendShared(response, status, bytes, headers);
}

/** For a body that is in memory only once, however many it is sent to. */
export function sendShared(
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
  connection.startWaiting();
  // Node leaves the body of a response to HEAD out by itself.
  if (body.length <= STEP_BYTES) response.end(body);
  else pipeline(Readable.from(bodyInSteps(body, connection)), response).catch(ignoreLostPeer);
}

/** TLS copies what it is given: so a peer gets the next step when it has taken the one before. */
function* bodyInSteps(body: Buffer, connection: Connection): Generator<Buffer> {
  for (let start = 0; start < body.length; start += STEP_BYTES) {
    connection.startWaiting();
    yield body.subarray(start, start + STEP_BYTES);
  }
}

const ignoreLostPeer = (): void => {};
