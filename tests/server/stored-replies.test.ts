import { expect, test } from 'vitest';
import { features } from '../../server/features';
import { limits } from '../../server/limits';
import { playerRoute } from '../../server/messages/feature';
import { Store } from '../../server/store/store';
import { pbMsg } from '../../src/protocol/messages';
import type { NetworkRequest } from '../../src/protocol/network-request';
import { dataDir, registerPlayer, restart, server } from './harness';

const { EnMid } = pbMsg;
const id = EnMid.MID_NC_AUTHENTICATION;

async function countStoredReplies(): Promise<number> {
  await server.close();
  const store = await Store.open(dataDir);
  const replies = await store.transact((transaction) => transaction.readAll('reply!'));
  await store.close();
  return replies.size;
}

test('a repeated request gets its first reply and takes effect once, also after 31 others', async () => {
  let effects = 0;
  const route = playerRoute(id, ({ transaction }) => {
    transaction.remove('anything');
    return [pbMsg.NsUserData.create({ version: ++effects })];
  });
  const options = { features: [...features, { routes: [route] }] };
  await restart(options);
  const device = await registerPlayer();
  const effectOf = async (request: NetworkRequest) => {
    const { response } = await request.sendAsync();
    return response?.takeResponsePart(pbMsg.NsUserData)?.content.version;
  };
  const first = device.POST(id);
  expect(await effectOf(first)).toBe(1);
  for (let count = 1; count < limits.storedReplies; count++) {
    await effectOf(device.POST(id));
    await device.POST(EnMid.MID_NC_EMAIL_LIST).sendAsync();
  }
  await restart(options);
  expect(await effectOf(first)).toBe(1);
  expect(await effectOf(device.POST(id))).toBe(limits.storedReplies + 1);
  expect(await countStoredReplies()).toBe(limits.storedReplies);
});

test("a login's reply, which contains a token, is stored only until the next request", async () => {
  const device = await registerPlayer();
  expect(await countStoredReplies()).toBe(1);
  await restart();
  await device.POST(EnMid.MID_NC_EMAIL_LIST).sendAsync();
  expect(await countStoredReplies()).toBe(0);
});
