/*
 * Runs the HTTP server on a real port and checks how it treats peers that read or send too slowly.
 * Each test calls `open` first, which sets the shared `server` and `port`, and then connects raw
 * sockets through `stall`. The handler notes each path in `handled` before it reads the body, so a
 * test can see which requests have started. `afterEach` closes the sockets and the server, so that
 * nothing carries over.
 */
import { once } from 'node:events';
import type { Server } from 'node:http';
import { get } from 'node:https';
import { connect, type Socket } from 'node:net';
import { text } from 'node:stream/consumers';
import { setTimeout as sleep } from 'node:timers/promises';
import { afterEach, expect, test, vi } from 'vitest';
import { certificate } from '../tests/support/certificates';
import { createHttpServer, type Handler, type HttpOptions, listen } from './http';
import { readBody, sendSharedBody } from './transfer';

/** More bytes than the network can buffer between the server and a peer that doesn't read. */
const large = Buffer.alloc(12 * 1024 * 1024, 'x');

let server: Server;
let port: number;
const peers: Socket[] = [];
let handled: string[] = [];
const log = vi.spyOn(console, 'warn').mockImplementation(() => {});

const handler: Handler = async (request, response, path) => {
  handled.push(path);
  const sent = await readBody(request, 1000);
  if (sent !== 'aborted') {
    sendSharedBody(response, 200, path === '/large' ? large : Buffer.from(sent), {});
  }
  return true;
};

async function open(bounds: HttpOptions['bounds'] = {}, more: HttpOptions = {}): Promise<void> {
  handled = [];
  server = createHttpServer([handler], { ...more, bounds });
  port = await listen(server, 0);
}

/** Connects a peer that sends this text and reads nothing. */
async function stall(sent: string): Promise<Socket> {
  // While the socket is paused, replies pile up in the network buffers. A test calls `resume` or
  // `text` when it wants them to be read.
  const peer = connect(port, '127.0.0.1').pause();
  peers.push(peer);
  // Without a listener, a connection reset by the server would be thrown as an uncaught error.
  peer.on('error', () => {});
  await once(peer, 'connect');
  peer.write(sent);
  return peer;
}

afterEach(() => {
  log.mockClear();
  // `splice(0)` also empties the list for the next test.
  for (const peer of peers.splice(0)) peer.destroy();
  server.close();
  server.closeAllConnections();
});

const request = (path: string, more = '') => `GET ${path} HTTP/1.1\r\nHost: a\r\n${more}\r\n`;

test('a request waits until the client has read the reply to the previous one', async () => {
  await open();
  // All three requests arrive in one write. The last one asks the server to close the connection,
  // which lets `text` finish below.
  const peer = await stall(
    request('/large') + request('/2') + request('/3', 'Connection: close\r\n'),
  );
  await vi.waitUntil(() => handled.length > 0, { timeout: 10_000 });
  // Leaves time for the second request to start too early, if it could.
  await sleep(50);
  expect(handled).toEqual(['/large']);
  expect((await text(peer)).length).toBeGreaterThan(large.length);
  expect(handled).toEqual(['/large', '/2', '/3']);
});

test("the connection is closed if the client doesn't read its reply", async () => {
  await open({ unreadSeconds: 0.1 });
  // Listens before the peer connects, otherwise the event could be missed.
  const givenUp = once(server, 'connection').then(([socket]) => once(socket, 'close'));
  const peer = await stall(request('/large'));
  await givenUp;
  expect((await text(peer)).length).toBeLessThan(large.length);
});

test.each([
  [{ addressBytes: 200_000 }, 'from 127.0.0.1'],
  [{ addressConnections: 9 }, 'from 127.0.0.1'],
  [{ connections: 9 }, 'ulimit -n'],
])(
  'beyond the limit %j, the connections that have kept the server waiting longest are closed',
  async (bounds, hint) => {
    await open(bounds);
    const slow: Socket[] = [];
    for (let count = 0; count < 20; count++) {
      // The 9 promised bytes never come, so the handler keeps waiting in `readBody`.
      slow.push(await stall(request('/slow', 'Content-Length: 9\r\n')));
    }
    const reply = await fetch(`http://localhost:${port}`, { method: 'POST', body: 'quick' });
    expect(await reply.text()).toBe('quick');
    // A paused socket doesn't notice that the other side has closed it.
    for (const peer of slow) peer.resume();
    await vi.waitFor(() => expect(slow[0]?.closed).toBe(true));
    const cut = slow.map(({ closed }) => closed);
    // Sorted as text and reversed, every `true` precedes every `false`, so the closed peers must
    // be the oldest.
    expect(cut).toEqual(cut.toSorted().reverse());
    expect(cut).toEqual(expect.arrayContaining([true, false]));
    // Several connections are cut, but only one warning is logged.
    expect(log.mock.calls).toEqual([[expect.stringContaining(hint)]]);
  },
);

test('behind a proxy, a sender with too many connections loses only its own', async () => {
  await open({ addressConnections: 3 }, { behindProxy: true });
  const begin = async (sender: string) => {
    const headers = `X-Forwarded-For: ${sender}\r\nContent-Length: 9\r\n`;
    return (await stall(request(`/${sender}`, headers))).resume();
  };
  // These four already exceed the limit of 3 for their common real address, so they survive only
  // if the forwarded addresses are counted.
  const others = await Promise.all(['1.1.1.1', '2.2.2.2', '3.3.3.3', '4.4.4.4'].map(begin));
  const greedy: Socket[] = [];
  for (let count = 0; count < 8; count++) greedy.push(await begin('5.5.5.5'));
  // Of 8 connections, 5 must go.
  await vi.waitFor(() => expect(greedy.filter(({ closed }) => !closed).length).toBe(3));
  expect(others.every(({ closed }) => !closed)).toBe(true);
});

test('connections that never finish their TLS handshake are closed when their address uses too much memory', async () => {
  await open({ addressBytes: 200_000 }, { tls: certificate });
  const slow: Socket[] = [];
  // Sends nothing, so the handshake never begins.
  for (let count = 0; count < 20; count++) slow.push((await stall('')).resume());
  const asked = get({ port, rejectUnauthorized: false });
  const [reply] = await once(asked, 'response');
  expect(reply.statusCode).toBe(200);
  await vi.waitFor(() => expect(slow.filter(({ closed }) => !closed).length).toBeLessThan(4));
});
