import { expect, test } from 'vitest';
import { features } from '../../server/features';
import { limits } from '../../server/limits';
import { playerRoute } from '../../server/messages/feature';
import { Store } from '../../server/store/store';
import { pbMsg } from '../../src/protocol/messages';
import type { NetworkRequest } from '../../src/protocol/network-request';
import type { NetworkSession } from '../../src/protocol/network-session';
import {
  createSaveRequest,
  dataDir,
  openSession,
  registerPlayer,
  restart,
  sendAndGetErrorCode,
  server,
} from './harness';

const { EnCode, EnMid } = pbMsg;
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

test.each<[string, (device: NetworkSession) => NetworkRequest]>([
  ['a token', (device) => device.POST(EnMid.MID_NC_AUTO_LOGIN)],
  [
    "a channel's account",
    () => {
      const account = pbMsg.NcOppoAuthLogin.create({ token: 'stand-in:mei' });
      return openSession().POST(EnMid.MID_NC_OPPO_AUTH_LOGIN, account);
    },
  ],
])(
  "a repeated login with %s gets its stored reply, and doesn't end the session that it has opened",
  async (_, createLogin) => {
    await restart({ standIns: true });
    const device = await registerPlayer();
    const login = createLogin(device);
    const lateSave = createSaveRequest(device, 1, {});
    server.faults.planFault({ lost: 'reply' });
    await expect(login.sendAsync()).rejects.toThrow('problem');
    const replies = [];
    for (let attempt = 0; attempt < 2; attempt++) {
      const { response } = await login.sendAsync();
      replies.push(response!.takeResponsePart(pbMsg.NsUserLogin)!.content);
      // The game sent this save before it restarted, so it is signed with the earlier token.
      await sendAndGetErrorCode(lateSave);
    }
    expect(replies[1]).toEqual(replies[0]);

    device.configuration.addParamerter('uid', replies[0]?.uid);
    device.configuration.addParamerter('token', replies[0]?.token);
    for (let version = 2; version < limits.storedReplies + 3; version++) {
      expect(await sendAndGetErrorCode(createSaveRequest(device, version, {}))).toBe(0);
    }
    expect(await sendAndGetErrorCode(login)).toBe(EnCode.CODE_INVALID_REQUEST);
    expect(await sendAndGetErrorCode(createSaveRequest(device, 99, {}))).toBe(0);
  },
);
