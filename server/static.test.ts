import { createHash } from 'node:crypto';
import { mkdir, mkdtemp, rm, writeFile } from 'node:fs/promises';
import { get, type IncomingMessage, type OutgoingHttpHeaders, type Server } from 'node:http';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { text } from 'node:stream/consumers';
import { brotliCompressSync } from 'node:zlib';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { createHttpServer, listen } from './http';
import { contentFiles, scriptFiles } from './immutable-files';
import { staticFiles } from './static';

let folder: string;
let server: Server;
let port: number;

beforeAll(async () => {
  folder = await mkdtemp(join(tmpdir(), 'static-'));
  await mkdir(join(folder, 'open/inner'), { recursive: true });
  await writeFile(join(folder, 'secret.txt'), 'secret');
  await writeFile(join(folder, 'open/a b.txt'), 'open');
  await writeFile(join(folder, 'open/inner/index.html'), 'inner');
  server = createHttpServer([
    staticFiles('/files/', join(folder, 'open')),
    staticFiles('/content/', join(folder, 'content'), contentFiles),
    staticFiles('/assets/', join(folder, 'assets'), scriptFiles),
  ]);
  port = await listen(server, 0);
});
afterAll(async () => {
  server.close();
  await rm(folder, { recursive: true, force: true });
});

/** Sends the path unchanged, whereas `fetch` would normalize it first. */
async function read(path: string, headers: OutgoingHttpHeaders = {}) {
  const response = await new Promise<IncomingMessage>((resolve, reject) => {
    get({ port, path, headers, agent: false }, resolve).once('error', reject);
  });
  return { status: response.statusCode, headers: response.headers, body: await text(response) };
}

test.each([
  ['/files/a%20b.txt?now', 200, 'open'],
  ['/files/inner/', 200, 'inner'],
  ['/files/inner', 404, 'no file'],
  ['/files/../secret.txt', 404, 'no file'],
  ['/files/%2e%2e%2fsecret.txt', 404, 'no file'],
  ['/files//../../secret.txt', 404, 'no file'],
  ['/files/a%00b', 400, 'not valid'],
  ['/files/%', 400, 'not valid'],
  ['/other', 404, 'Nothing'],
])('a request for %s gets status %i', async (path, status, body) => {
  const response = await read(path);
  expect(response.status).toBe(status);
  expect(response.body).toContain(body);
  // Phone apps load the game from another origin.
  expect(response.headers['access-control-allow-origin']).toBe('*');
});

test('a file is sent again only if it has changed', async () => {
  const { headers } = await read('/files/a%20b.txt');
  expect(headers['cache-control']).toBe('no-cache');
  const known = { 'If-None-Match': headers.etag };
  const unchanged = await read('/files/a%20b.txt', known);
  expect(unchanged).toMatchObject({ status: 304, body: '' });
  expect(unchanged.headers['access-control-allow-origin']).toBe('*');
  await writeFile(join(folder, 'open/a b.txt'), 'changed');
  expect(await read('/files/a%20b.txt', known)).toMatchObject({ status: 200, body: 'changed' });
});

const md5 = (body: string): string => createHash('md5').update(body).digest('hex');
const picture = 'the picture';
const bundle = JSON.stringify({ assets: [{ files: [{ name: 'a.webp', md5: md5(picture) }] }] });
const bundleFolder = `content/lane_${md5(bundle).slice(0, 5)}`;
const script = 'the script'.repeat(100);

// The index must be the first file, because it contains the hash by which the picture is checked.
test.each([
  [`${bundleFolder}/index.json`, bundle],
  [`${bundleFolder}/a.webp`, picture],
  [`content/bundle_infos_${md5('the list')}.txt`, 'the list'],
  ['assets/view-x1.js', script],
])('%s is sent only when it is complete, and may then be cached forever', async (name, body) => {
  const file = join(folder, name);
  await mkdir(dirname(file), { recursive: true });
  await writeFile(file, body.slice(0, -3));
  const half = await read(`/${name}`);
  expect(half.status).toBe(503);
  expect(half.headers['cache-control']).toBeUndefined();
  await writeFile(file, body);
  // A script is sent only when the list with its hash has arrived as well.
  if (name.endsWith('.js')) {
    expect((await read(`/${name}`)).status).toBe(503);
    await writeFile(join(folder, 'assets/b1.md5'), `${md5(script)}  view-x1.js\n`);
  }
  const whole = await read(`/${name}`);
  expect(whole).toMatchObject({ status: 200, body });
  expect(whole.headers['cache-control']).toContain('immutable');
});

test('a damaged .br file next to a file is not sent', async () => {
  const file = join(folder, 'open/long.txt');
  const body = 'a long text'.repeat(1000);
  await writeFile(file, body);
  await writeFile(`${file}.br`, brotliCompressSync(body).subarray(0, -5));
  const headers = { 'Accept-Encoding': 'br' };
  const reply = await fetch(`http://localhost:${port}/files/long.txt`, { headers });
  expect(reply.headers.get('content-encoding')).toBe('br');
  expect(await reply.text()).toBe(body);
});
