import { mkdir, mkdtemp, rm, writeFile } from 'node:fs/promises';
import { get, type IncomingMessage, type OutgoingHttpHeaders, type Server } from 'node:http';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { text } from 'node:stream/consumers';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { createHttpServer, listen } from './http';
import { staticFiles } from './static';

let folder: string;
let server: Server;
let port: number;

beforeAll(async () => {
  folder = await mkdtemp(join(tmpdir(), 'static-'));
  await mkdir(join(folder, 'open/v1'), { recursive: true });
  await writeFile(join(folder, 'secret.txt'), 'secret');
  await writeFile(join(folder, 'open/a b.txt'), 'open');
  await writeFile(join(folder, 'open/v1/index.html'), 'lasting');
  server = createHttpServer([staticFiles('/files/', join(folder, 'open'), /\/v1\//)]);
  port = await listen(server, 0);
});
afterAll(async () => {
  server.close();
  await rm(folder, { recursive: true, force: true });
});

/** Sends the path as it stands: `fetch` would tidy it first. */
async function read(path: string, headers: OutgoingHttpHeaders = {}) {
  const response = await new Promise<IncomingMessage>((resolve, reject) => {
    get({ port, path, headers, agent: false }, resolve).once('error', reject);
  });
  return { status: response.statusCode, headers: response.headers, body: await text(response) };
}

test.each([
  ['/files/a%20b.txt?now', 200, 'open'],
  ['/files/v1/', 200, 'lasting'],
  ['/files/v1', 404, 'no file'],
  ['/files/../secret.txt', 404, 'no file'],
  ['/files/%2e%2e%2fsecret.txt', 404, 'no file'],
  ['/files//../../secret.txt', 404, 'no file'],
  ['/files/a%00b', 400, 'not valid'],
  ['/files/%', 400, 'not valid'],
  ['/other', 404, 'Nothing'],
])('%s gets %i', async (path, status, body) => {
  const response = await read(path);
  expect(response.status).toBe(status);
  expect(response.body).toContain(body);
});

test('sends a file again only when it changed, and asks nobody to keep one without a version', async () => {
  const { headers } = await read('/files/a%20b.txt');
  expect(headers['cache-control']).toBe('no-cache');
  expect((await read('/files/v1/')).headers['cache-control']).toContain('immutable');
  const known = { 'If-None-Match': headers.etag };
  expect(await read('/files/a%20b.txt', known)).toMatchObject({ status: 304, body: '' });
  await writeFile(join(folder, 'open/a b.txt'), 'changed');
  expect(await read('/files/a%20b.txt', known)).toMatchObject({ status: 200, body: 'changed' });
});
