/*
 * Checks the server as its operator runs it: settings, secret, limits, network connections and the
 * page for development. Each test starts from the harness's server and often restarts it with
 * other options, such as a clock that reads a variable, so that hours and days pass at once. Where
 * timing matters, a test holds requests open or waits for an event before it goes on. Several
 * tests end with a login or a registration, which shows that the server still serves players.
 */
import { once } from 'node:events';
import { readFile, rm, stat, writeFile } from 'node:fs/promises';
import { request } from 'node:http';
import { connect as connectTo, createServer } from 'node:net';
import { join } from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import { expect, onTestFinished, test, vi } from 'vitest';
import { projectFolder, readSettings, requireUnexpiredCertificate } from '../../server/settings';
import { pbMsg } from '../../src/protocol/messages';
import { DefaultBaseURL } from '../../src/protocol/network-defines';
import { serveDevPage } from '../../tools/run/dev-page';
import { certificate, expiredCertificate } from '../support/certificates';
import {
  createSaveRequest,
  dataDir,
  logIn,
  openSession,
  registerPlayer,
  restart,
  sendAndGetErrorCode,
  server,
} from './harness';

const { EnCode, EnMid } = pbMsg;

test.each([
  [{ PORT: '80a' }, 'PORT is "80a"'],
  [{ PORT: '65536' }, 'from 0 to 65535'],
  [{ STAND_INS: 'no' }, 'must be 0 or 1'],
  [{ STORE_SECRET: 'short' }, 'at least 32'],
  [{ IN_REVIEW: 'ios:2.2.1,ios2.2.2' }, 'has "ios2.2.2"'],
  [{ TLS_KEY: 'key.pem' }, 'set together'],
  [{ TLS_CERT: 'README.md', TLS_KEY: 'README.md' }, 'a certificate and its key'],
])('the server refuses the setting %j', (env, reason) => {
  expect(() => readSettings(env)).toThrow(reason);
});

test('the server refuses a certificate that has expired', () => {
  // The valid certificate must pass without an error. Otherwise a function that refuses all of
  // them would satisfy the next line.
  requireUnexpiredCertificate(certificate);
  expect(() => requireUnexpiredCertificate(expiredCertificate)).toThrow('expired on Jan  1');
});

test('only the owner can read the store, which contains no readable token and opens only with its own secret', async () => {
  const device = await registerPlayer();
  // Latin-1 turns each byte into one character, so a token stored as plain text would be found
  // anywhere in the binary file.
  const stored = await readFile(join(dataDir, 'players/data.mdb'), 'latin1');
  expect(stored).not.toContain(device.configuration.signingToken);
  for (const name of ['players', 'secret']) {
    // The mask keeps the permissions of the group and of others: a mode of 0o600 gives 0, while
    // 0o640 would give 0o040.
    expect((await stat(join(dataDir, name))).mode & 0o077).toBe(0);
  }
  // Read before the file is removed, because the last restart needs this very secret to open the
  // store.
  const storeSecret = await readFile(join(dataDir, 'secret'), 'utf8');
  await rm(join(dataDir, 'secret'));
  await expect(restart()).rejects.toThrow('Set STORE_SECRET');
  await expect(restart({ storeSecret: 'another' })).rejects.toThrow('another STORE_SECRET');
  await restart({ storeSecret });
  await logIn(device, EnMid.MID_NC_AUTO_LOGIN);
});

test('only a limited number of new guests per hour can register from one IP address: the operator is warned, and known players can still log in', async () => {
  const log = vi.spyOn(console, 'warn').mockImplementation(() => {});
  onTestFinished(() => log.mockRestore());
  let now = 0;
  await restart({ guestsPerHour: 1, clock: () => now });
  const device = await registerPlayer();
  for (const _ of ['first', 'second']) {
    expect(await sendAndGetErrorCode(openSession().POST(EnMid.MID_NC_VISITOR_LOGIN))).toBe(
      EnCode.CODE_NET_BUSY,
    );
  }
  // Two guests were refused, but the operator gets a single warning, which names the setting to
  // change.
  expect(log.mock.calls).toEqual([[expect.stringContaining('GUESTS_PER_HOUR')]]);
  await logIn(device, EnMid.MID_NC_AUTO_LOGIN);
  // Exactly one hour later, the address may register a guest again.
  now += 3_600_000;
  await registerPlayer();
});

test('the allowed size of a record grows with the number of days on which it was played', async () => {
  let now = 1_700_000_000_000;
  await restart({ clock: () => now });
  const device = await registerPlayer();
  let version = 0;
  // The version rises with each call, even if the save is refused, so no two saves share a number.
  // The refused one below is version 2, and the next is 3.
  const saveBytes = (bytes: number) =>
    sendAndGetErrorCode(
      createSaveRequest(device, ++version, { playerData: { finishGuide: ['x'.repeat(bytes)] } }),
    );
  expect(await saveBytes(90_000)).toBe(EnCode.CODE_SUCCESS);
  expect(await saveBytes(400_000)).toBe(EnCode.CODE_INVALID_PARAM);
  for (let day = 0; day < 30; day++) {
    now += 86_400_000;
    // A small save on each of 30 days makes them count as played. After that, the same 400,000
    // characters that were refused on the first day are accepted.
    await saveBytes(1000);
  }
  expect(await saveBytes(400_000)).toBe(EnCode.CODE_SUCCESS);
});

test('an upload that breaks off leaves nothing in the log', async () => {
  const log = vi.spyOn(console, 'error');
  onTestFinished(() => log.mockRestore());
  // With this header the client waits for the server's go-ahead before it sends a body. The event
  // `continue` thus shows that the server has accepted the upload, of which none of the 100 bytes
  // ever arrive.
  const headers = { 'Content-Length': 100, Expect: '100-continue' };
  const upload = request(server.address + DefaultBaseURL, { method: 'POST', headers });
  await once(upload, 'continue');
  // The listener has to be there before `destroy()`, since an `error` event without a listener
  // would be thrown.
  upload.on('error', () => {}).destroy();
  await registerPlayer();
  // Gives the server time to notice the broken connection, as a late line in the log would
  // otherwise be missed.
  await sleep(20);
  expect(log).not.toHaveBeenCalled();
});

test('players can log in while many clients at the same IP address never finish their requests', async () => {
  const { port, hostname } = new URL(server.address);
  // Announces 9 bytes but sends only the 4 of `data`, so the server keeps waiting for the rest.
  const begun = (path: string) =>
    `POST ${path} HTTP/1.1\r\nHost: a\r\nContent-Length: 9\r\n\r\ndata`;
  const others = Array.from({ length: 200 }, (_, index) => {
    const other = connectTo(Number(port), hostname);
    other.write(begun(index % 2 ? DefaultBaseURL : '/paid/wechat'));
    return other;
  });
  onTestFinished(() => others.forEach((other) => void other.destroy()));
  await Promise.all(others.map((other) => once(other, 'connect')));
  await registerPlayer();
});

test('if too many large requests arrive at once, some of them are refused, but smaller ones succeed', async () => {
  const device = await registerPlayer();
  const id = EnMid.MID_NC_GET_CARD_MATCH;
  let handleAll = () => {};
  const isHandling = new Promise<undefined>((resolve) => {
    handleAll = () => resolve(undefined);
  });
  // Holds the large requests inside the server until `handleAll` is called, so that they pile up.
  // Messages with another id go on without delay.
  vi.spyOn(server.faults, 'takeAfterDelay').mockImplementation(async (mid) =>
    mid === id ? isHandling : undefined,
  );
  const large = pbMsg.NcGetCardMatch.create({ matchId: ['x'.repeat(500_000)] });
  // Together they carry 15 million characters, 500,000 in each of 30 requests.
  const requests = Array.from({ length: 30 }, () => device.POST(id, large).sendAsync());
  try {
    // This rejects at the first refusal, while all other requests are still waiting.
    await expect(Promise.all(requests)).rejects.toThrow('Response not valid.');
    await registerPlayer();
  } finally {
    // Runs even if an expectation fails, because the held requests would otherwise never get an
    // answer.
    handleAll();
  }
  const statuses = (await Promise.allSettled(requests)).map(({ status }) => status);
  expect(statuses).toContain('fulfilled');
});

test('a long reply is compressed', async () => {
  const device = await registerPlayer();
  const grids = Array.from({ length: 2000 }, (_, cell) => ({ x: cell, item: { id: `${cell}` } }));
  await createSaveRequest(device, 1, { boardData: { grids } }).sendAsync();
  // The spy has no implementation of its own, so requests still go out. It only records the
  // promise of the reply, whose headers are read below.
  const fetched = vi.spyOn(globalThis, 'fetch');
  onTestFinished(() => fetched.mockRestore());
  const { data } = await logIn(device, EnMid.MID_NC_AUTO_LOGIN);
  const reply = await fetched.mock.results[0]?.value;
  // Encoding the received record again gives its size without compression, and the whole reply has
  // to be less than half as long.
  const length = pbMsg.UserData.encode(data!).length;
  expect(Number(reply.headers.get('content-length'))).toBeLessThan(length / 2);
});

test('a restarting server waits until another program has freed its port', async () => {
  const { port } = new URL(server.address);
  await server.close();
  const other = createServer().listen(Number(port), '127.0.0.1');
  await once(other, 'listening');
  // Not awaited yet, because it can't finish while the other program holds the port. The 50 ms let
  // it find the port taken before it is freed.
  const restarted = restart();
  await sleep(50);
  other.close();
  await restarted;
  expect(new URL(server.address).port).toBe(port);
  await registerPlayer();
});

test('the development server sends the sources and their packages, but no other file', async () => {
  const cacheDir = join(dataDir, 'cache');
  // The cache lies in the test's data folder, so it is removed together with it.
  await restart({ servePage: (http) => serveDevPage(http, { port: 0, dataDir }, cacheDir) });
  const outside = join(dataDir, 'note.txt');
  await writeFile(outside, 'private');
  const statusOf = async (path: string) => (await fetch(server.address + path)).status;
  // The imports in a served source point to the prepared packages. The path is taken from there,
  // as a browser would do, instead of being assumed.
  const source = await (await fetch(`${server.address}/src/protocol/messages/wire.ts`)).text();
  const [, prepared = ''] = /from "(.+protobufjs.+)"/.exec(source) ?? [];
  // The reply to this request waits until the server has found all packages, as it would for a
  // browser.
  expect(await statusOf(prepared)).toBe(200);
  const paths = [
    '/package-lock.json',
    '/content/mails-and-codes.ts',
    `/@fs${projectFolder}/.ci/run`,
    `/@fs${outside}?raw`,
  ];
  // The path is passed as the message too, so that a failure tells which file was sent.
  for (const path of paths) expect(await statusOf(path), path).toBeOneOf([403, 404]);
});
