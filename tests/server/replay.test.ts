/*
 * Sends requests to a running server to check that an old request head can't be used again, and
 * that a device keeps working when the clock jumps. The tests move time by changing `seconds`,
 * which the replaced wall clock reads, and number their saves with `version`. Both are reset
 * before each test. Long play fills the server's log of requests, so that what follows can't rest
 * on that log.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { features } from '../../server/features';
import { limits } from '../../server/limits';
import { forPlayer } from '../../server/messages/feature';
import { Store } from '../../server/store/store';
import { clock } from '../../src/engine';
import { pbMsg } from '../../src/protocol/messages';
import { DefaultBaseURL } from '../../src/protocol/network-defines';
import type { NetworkRequest } from '../../src/protocol/network-request';
import type { NetworkSession } from '../../src/protocol/network-session';
import { codeOf, connect, dataDir, logIn, newPlayer, restart, save, server } from './harness';

const { EnCode, EnMid } = pbMsg;

const { wallTime } = clock;
let seconds = 0;
let version = 0;

beforeEach(() => {
  seconds = 1_700_000_000;
  version = 0;
  // Reads `seconds` at each call, so a test that changes it moves the clock at once. The result is
  // in milliseconds.
  clock.wallTime = () => seconds * 1000;
});
afterEach(() => {
  clock.wallTime = wallTime;
});

/** Enough saves to push all earlier requests out of the server's log. */
async function playLong(device: NetworkSession): Promise<void> {
  // Each save is awaited and comes one second after the one before, so the clock also advances by
  // the number of saves.
  for (let saves = 0; saves < limits.loggedRequests + 5; saves++) {
    seconds++;
    await save(device, ++version, {}).sendAsync();
  }
}

/** Sends an overheard head as an automatic login, and returns the code of the reply. */
async function replayAsLogin({ msgRawData: { head } }: NetworkRequest): Promise<number> {
  const message = pbMsg.NcMessage.encode({ head, body: { mid: EnMid.MID_NC_AUTO_LOGIN } });
  // `URLSearchParams` escapes the `+`, `/` and `=` of Base64, which a form body would otherwise
  // garble.
  const body = new URLSearchParams({ data: Buffer.from(message).toString('base64') });
  const response = await fetch(server.address + DefaultBaseURL, { method: 'POST', body });
  return pbMsg.NsMessage.decode(Buffer.from(await response.text(), 'base64')).bodies[0]!.code;
}

test.each<[string, (device: NetworkSession) => NetworkRequest]>([
  ['a save', (device) => save(device, ++version, {})],
  ['a refused save', (device) => save(device, 0, {})],
  ['a request that no feature handles', (device) => device.POST(EnMid.MID_NC_TT_AUTH_LOGIN)],
  ['a login', (device) => device.POST(EnMid.MID_NC_AUTO_LOGIN)],
])('the head of %s is no key to the account', async (_, make) => {
  const device = await newPlayer();
  const overheard = make(device);
  await codeOf(overheard);
  // This login makes the overheard head older than the device's latest request.
  await logIn(device, EnMid.MID_NC_AUTO_LOGIN);
  expect(await replayAsLogin(overheard)).toBe(EnCode.CODE_INVALID_REQUEST);
  await playLong(device);
  await restart();
  // The head has now left the log and the server has restarted, so the refusal can depend on
  // neither.
  expect(await replayAsLogin(overheard)).toBe(EnCode.CODE_INVALID_REQUEST);
  expect(await codeOf(save(device, ++version, {}))).toBe(0);
});

test('a player whose clock is set back goes on saving, and logs in again', async () => {
  const device = await newPlayer();
  await playLong(device);
  seconds -= 86_400;
  await playLong(device);
  const restarted = connect(device);
  // The version in the reply equals the last one sent, which shows that the saves made after the
  // clock went back were stored.
  expect((await logIn(restarted, EnMid.MID_NC_AUTO_LOGIN)).version).toBe(version);
  await playLong(restarted);
});

test('a clock that was once ahead locks nobody out, also not with the same token', async () => {
  const device = await newPlayer();
  seconds += 86_400;
  await playLong(device);
  seconds -= 86_400;
  const restarted = connect(device);
  // Saves without a login first, unlike the test above.
  await save(restarted, ++version, {}).sendAsync();
  await playLong(restarted);
});

test('a request that may have taken effect is never stamped anew', async () => {
  const device = await newPlayer();
  const lost = save(device, ++version, {});
  server.faults.next({ lost: 'reply' });
  expect(await codeOf(lost)).toBeUndefined();
  await playLong(device);
  // Sends the same request object again. With a new stamp it would pass as a new request, and a
  // save that was already stored could be carried out twice.
  expect(await codeOf(lost)).toBe(EnCode.CODE_INVALID_REQUEST);
});

test('only the replies to the newest requests stay in the store', async () => {
  const id = EnMid.MID_NC_AUTHENTICATION;
  const route = forPlayer(id, ({ transaction }) => {
    transaction.remove('anything');
    return [pbMsg.NsAccountUnregister.create()];
  });
  await restart({ features: [...features, { routes: [route] }] });
  const device = await newPlayer();
  // Sends one request per second, twice as many as the log holds. With a limit of 10, it would
  // send 20 and 10 replies would have to remain.
  for (const end = seconds + 2 * limits.loggedRequests; seconds < end; seconds++) {
    await device.POST(id).sendAsync();
  }
  // The server has to release the folder first, as a store can't be opened while another server
  // uses it.
  await server.close();
  const store = await Store.open(dataDir);
  const replies = await store.transact((transaction) => transaction.readAll('reply!'));
  await store.close();
  expect(replies.size).toBe(limits.loggedRequests);
});
