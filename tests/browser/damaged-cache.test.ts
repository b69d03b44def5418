/*
 * Puts a proxy between the browser and the game's server. The proxy writes each requested path
 * into `asked` and can cut the first reply for chosen files in half. The tests use `asked` to tell
 * where a file came from: a path that isn't in it was not requested from the server. They empty it
 * just before the step that they check.
 */
import { createServer, type IncomingMessage } from 'node:http';
import type { AddressInfo } from 'node:net';
import { expect, onTestFinished } from 'vitest';
import { startPhone, startServer, test } from './set-up';

/**
 * Starts a proxy for the server. For each file that matches `spoiled`, the first reply contains
 * only the first half.
 */
async function startDamagingProxy(server: string, spoiled: RegExp) {
  const asked: string[] = [];
  const proxy = createServer(async (request: IncomingMessage, response) => {
    const { url = '/', method, headers } = request;
    const chunks: Buffer[] = [];
    for await (const chunk of request) chunks.push(chunk);
    // `fetch` rejects a GET request that has a body, even an empty one, so the body is left out
    // when no chunks came.
    const reply = await fetch(server + url, {
      method,
      headers: { ...(headers as Record<string, string>), 'accept-encoding': 'identity' },
      body: chunks.length > 0 ? Buffer.concat(chunks) : undefined,
    });
    const body = Buffer.from(await reply.arrayBuffer());
    // Has to run before the path is added to `asked`, or no reply would be damaged. Emptying
    // `asked` makes each path count as new again.
    const isSpoiled = spoiled.test(url) && !asked.includes(url);
    asked.push(url);
    const sent = isSpoiled ? body.subarray(0, body.length / 2) : body;
    // The length is not passed on, so the browser takes half a file for a complete reply.
    const kept = ['content-type', 'cache-control', 'etag'].flatMap((name) => {
      const value = reply.headers.get(name);
      return value ? [[name, value]] : [];
    });
    response.writeHead(reply.status, Object.fromEntries(kept)).end(sent);
  });
  await new Promise<void>((resolve) => proxy.listen(0, '127.0.0.1', resolve));
  onTestFinished(() => void proxy.close());
  return { address: `http://localhost:${(proxy.address() as AddressInfo).port}`, asked };
}

test("the game replaces damaged files in the browser's cache, and loads them from there next time", async () => {
  const server = await startServer();
  const spoiled = /index-[^/]+\.js|gameassets_config_.*|gameassets_common5_.*\.webp/;
  const { address, asked } = await startDamagingProxy(server.address, spoiled);
  const game = await startPhone({ isRookie: true });
  await game.open(address);
  // This file loads while the story is shown: first damaged, then whole.
  await expect.poll(() => asked.filter((url) => url.endsWith('/common.webp')).length).toBe(2);
  const files = asked.filter((url) => spoiled.test(url));
  // A damaged file is requested twice, so the set counts files instead of requests.
  expect(new Set(files).size).toBeGreaterThan(3);

  // Browsers store a file in the cache a moment after the page has received it.
  await game.page.waitForTimeout(1500);
  // Emptied in place, because the proxy writes to this same array.
  asked.length = 0;
  await game.page.reload();
  await game.waitUntilReady();
  expect(asked.filter((url) => spoiled.test(url))).toEqual([]);
});

test('"back" opens the page that the server has now, not the one in the cache', async () => {
  const server = await startServer();
  // Each path has at least a slash, so this pattern matches none and the proxy only records.
  const { address, asked } = await startDamagingProxy(server.address, /^$/);
  const game = await startPhone({ isRookie: true });
  await game.open(address);
  await game.page.goto(`${address}/licenses.txt`);
  asked.length = 0;
  // Doesn't wait for the page to load. The request for `/` is the proof, as a page taken from the
  // cache would send none.
  await game.page.goBack({ waitUntil: 'commit' });
  await expect.poll(() => asked).toContain('/');
  await game.waitUntilReady();
});
