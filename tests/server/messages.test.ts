/*
 * Runs the game's own network session against a server to check logins, saves and refusals. A test
 * usually registers a player, sends saves whose version numbers go up, and then logs in again to
 * read what the server has really stored, because the reply to a save doesn't show that. Some
 * tests lose or delay messages through `server.faults`, or restart the server between two
 * attempts. The last one kills a server that runs in a process of its own and reopens its data.
 */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { describe, expect, test } from 'vitest';
import { toBase64 } from '../../src/protocol/base64';
import { signOperations } from '../../src/protocol/envelope';
import { pbMsg } from '../../src/protocol/messages';
import { DefaultBaseURL } from '../../src/protocol/network-defines';
import type { NetworkSession } from '../../src/protocol/network-session';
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

describe('a player', () => {
  test('saves the areas that changed, and gets the whole record back after server and game have restarted', async () => {
    const device = await registerPlayer();
    const { response } = await createSaveRequest(device, 3, {
      playerData: { level: 4, userToken: 'secret' },
      boardData: { grids: [{ x: 1, item: { id: '10001' } }] },
    }).sendAsync();
    expect(response?.serverTime).toBe(1_700_000_000);
    // This save builds on version 3 and carries only the board and the room, so the level from the
    // first save has to survive without being sent again.
    await createSaveRequest(
      device,
      4,
      { boardData: { grids: [] }, roomData: { id: '2' } },
      3,
    ).sendAsync();

    await restart();
    const record = await logIn(openSession(device), EnMid.MID_NC_AUTO_LOGIN);
    expect(record.version).toBe(4);
    // `toMatchObject` compares the length of arrays, so a cell left over from version 3 would fail
    // here. The user token was saved as 'secret' but must come back empty.
    expect(record.data).toMatchObject({
      playerData: { level: 4, userToken: '' },
      roomData: { id: '2' },
      boardData: { grids: [] },
    });
  });

  test('who logs in as a guest is always a new player with an empty record', async () => {
    const device = await registerPlayer();
    await createSaveRequest(device, 1, { playerData: { level: 4 } }).sendAsync();
    const uid = device.configuration.getParameter('uid');
    const record = await logIn(device, EnMid.MID_NC_VISITOR_LOGIN);
    expect(device.configuration.getParameter('uid')).not.toBe(uid);
    expect(record).toEqual(pbMsg.NsUserData.fromObject({ data: {}, version: 0 }));
  });

  test('can only save on the device of the latest login, and can return to the other device by logging in there', async () => {
    const first = await registerPlayer();
    const second = openSession(first);
    await logIn(second, EnMid.MID_NC_AUTO_LOGIN);
    // The login on the second device has made the first one's token invalid. The refused save must
    // not use up version 1, which the second device saves next.
    expect(await sendAndGetErrorCode(createSaveRequest(first, 1, {}))).toBe(
      EnCode.CODE_INVALID_TOKEN,
    );
    expect(await sendAndGetErrorCode(createSaveRequest(second, 1, {}))).toBe(0);
    await logIn(first, EnMid.MID_NC_AUTO_LOGIN);
    expect(await sendAndGetErrorCode(createSaveRequest(first, 2, {}))).toBe(0);
  });
});

describe('the server refuses', () => {
  const operationData = { data: new Uint8Array([1]), sign: 'forged' };

  // Each row has a name, the expected code and a function that builds the request but doesn't send
  // it. The record is at version 5 by then. Most of the faulty saves therefore use version 6, so
  // that their version is not the reason for the refusal. The two rows with 301 are about the
  // version itself: 5 is not newer than the record, and 7 claims to build on 4.
  test.each<[string, number, (device: NetworkSession) => ReturnType<NetworkSession['POST']>]>([
    [
      'a forged signature',
      EnCode.CODE_INVALID_TOKEN,
      (device) => {
        device.configuration.addParamerter('token', 'forged');
        return createSaveRequest(device, 6, {}, 5);
      },
    ],
    [
      'a player who does not exist',
      EnCode.CODE_INVALID_USER,
      (device) => {
        device.configuration.addParamerter('uid', '1!account');
        return device.POST(EnMid.MID_NC_AUTO_LOGIN);
      },
    ],
    [
      'an older protocol',
      EnCode.CODE_INVALID_PB_VERSION,
      (device) => {
        device.configuration.addParamerter('vPb', 499);
        return device.POST(EnMid.MID_NC_VISITOR_LOGIN);
      },
    ],
    [
      'a message that no feature handles',
      EnCode.CODE_INVALID_PROTOCOL,
      (device) => device.POST(EnMid.MID_NC_WX_SUBSCRIBE_MESSAGE_DATA),
    ],
    [
      'a body that is cut off',
      EnCode.CODE_INVALID_REQUEST,
      (device) => {
        const request = device.POST(EnMid.MID_NC_USER_SAVE_DATA);
        // Only the inner body is replaced, after `POST` has built the message, so the head is
        // still the one that the session made.
        if (request.msgRawData.body) request.msgRawData.body.body = new Uint8Array([10, 9]);
        return request;
      },
    ],
    ['a save of an old record', 301, (device) => createSaveRequest(device, 5, {})],
    ['a save that builds on another version', 301, (device) => createSaveRequest(device, 7, {}, 4)],
    [
      'a save without an area that it names',
      EnCode.CODE_INVALID_PARAM,
      (device) => device.POST(EnMid.MID_NC_USER_SAVE_DATA, { version: 6, validData: [3] }),
    ],
    [
      'a record that is too large',
      EnCode.CODE_INVALID_PARAM,
      (device) => createSaveRequest(device, 6, { roomData: { id: 'x'.repeat(530_000) } }),
    ],
    [
      'a board of countless cells',
      EnCode.CODE_INVALID_REQUEST,
      (device) => createSaveRequest(device, 6, { boardData: { grids: Array(40_000).fill({}) } }),
    ],
    [
      'a forged log of gains',
      EnCode.CODE_DATA_VERIFY_FAIL,
      (device) => device.POST(EnMid.MID_NC_USER_SAVE_DATA, { version: 6, data: { operationData } }),
    ],
  ])('%s, and the record stays the same', async (_, code, request) => {
    const device = await registerPlayer();
    await createSaveRequest(device, 5, { roomData: { id: '2' } }).sendAsync();
    // The bad request goes through a second session of the same player. A row can thus overwrite
    // the token or uid there, while `device` keeps its own for the login that reads the record.
    expect(await sendAndGetErrorCode(request(openSession(device)))).toBe(code);
    const record = await logIn(device, EnMid.MID_NC_AUTO_LOGIN);
    expect(record).toMatchObject({ version: 5, data: { roomData: { id: '2' } } });
  });

  // These requests bypass the game's session and are judged by their HTTP status, not by an error
  // code. The GET row has no body because `fetch` rejects a GET that has one.
  test.each([
    ['GET', undefined, 405],
    ['POST', 'nonsense', 400],
    ['POST', 'data=%%%', 400],
    ['POST', `data=${'A'.repeat(1_100_000)}`, 413],
  ])('a %s request without a valid message', async (method, body, status) => {
    const response = await fetch(server.address + DefaultBaseURL, { method, body });
    expect(response.status).toBe(status);
  });
});

test('a log of gains is accepted if the player has signed it', async () => {
  const device = await registerPlayer();
  const operationData = { data: new Uint8Array([1, 2]), sign: '' };
  const body = pbMsg.NcUserSaveData.fromObject({
    version: 1,
    data: { operationData },
    validData: [25],
  });
  const request = device.POST(EnMid.MID_NC_USER_SAVE_DATA, body);
  const log = body.data?.operationData as pbMsg.UserOperationData;
  const { signingToken } = device.configuration;
  // The order matters. The signature covers the head, which exists only once `POST` has built the
  // request. By then the body has been encoded with an empty signature, so it must be encoded
  // again after `log`, which is part of `body`, has been signed.
  log.sign = signOperations(
    request.msgRawData.head as pbMsg.NcHead,
    signingToken,
    toBase64(log.data),
  );
  device.reencode(request);
  await request.sendAsync();
});

describe('when the network fails', () => {
  test.each(['request', 'reply'] as const)(
    'a lost %s does no harm if the request is repeated',
    async (lost) => {
      const device = openSession();
      const login = device.POST(EnMid.MID_NC_VISITOR_LOGIN);
      // If the request is lost, the server never sees it. If the reply is lost, the server has
      // already created the player, and the repeats must return that player instead of another.
      server.faults.planFault({ lost });
      await expect(login.sendAsync()).rejects.toThrow('problem');
      const players = new Set<string | undefined>();
      for (let i = 0; i < 2; i++) {
        const { response } = await login.sendAsync();
        players.add(response?.takeResponsePart(pbMsg.NsUserLogin)?.content.uid);
      }
      expect(players.size).toBe(1);

      await logIn(device, EnMid.MID_NC_VISITOR_LOGIN);
      const upload = createSaveRequest(device, 1, { roomData: { id: '2' } });
      server.faults.planFault({ lost });
      await expect(upload.sendAsync()).rejects.toThrow('problem');
      // The restart means that the server can recognise the repeat only by what it has stored.
      // With a lost reply the record is already at version 1, and the same upload must still get
      // 0, not the 301 of an old save.
      await restart();
      expect(await sendAndGetErrorCode(upload)).toBe(0);
      expect((await logIn(device, EnMid.MID_NC_AUTO_LOGIN)).version).toBe(1);
    },
  );

  test('a slow server still handles all requests, in their order', async () => {
    const device = await registerPlayer();
    const slow = createSaveRequest(device, 1, { roomData: { id: '2' } });
    slow.timeout = 1;
    server.faults.planFault({ delay: 2 });
    await expect(slow.sendAsync()).rejects.toThrow('Request timeout.');
    // This save builds on version 1, so it succeeds only if the server stored the slow save after
    // the game had given up waiting.
    expect(await sendAndGetErrorCode(createSaveRequest(device, 2, {}, 1))).toBe(0);
  });

  test('a test can make the server reply with any error code, to a certain kind of request', async () => {
    const device = await registerPlayer();
    // The fault is limited to saves, so the login below neither fails nor uses up one of the two
    // times.
    server.faults.planFault({
      id: EnMid.MID_NC_USER_SAVE_DATA,
      code: EnCode.CODE_NET_BUSY,
      times: 2,
    });
    await logIn(device, EnMid.MID_NC_AUTO_LOGIN);
    const codes = [];
    for (let i = 0; i < 3; i++)
      codes.push(await sendAndGetErrorCode(createSaveRequest(device, 1, {})));
    expect(codes).toEqual([98, 98, 0]);
  });
});

test('a killed server has stored every save that it had confirmed', async () => {
  const script = `
    const { startServer } = await import('./server/start-server.ts');
    const { address } = await startServer({ port: 0, dataDir: ${JSON.stringify(`${dataDir}/killed`)} });
    console.log(address);`;
  // Port 0 lets the system pick a free port, which the script prints as its only message. `tsx`
  // lets the child load TypeScript.
  const child = spawn(process.execPath, ['--import', 'tsx', '--input-type=module', '-e', script]);
  // The exit is awaited from the start, because the event fires once and would be missed by a
  // listener that is added later.
  const ended = once(child, 'exit');
  const [address] = await once(child.stdout, 'data');
  const device = openSession(undefined, String(address).trim());
  await logIn(device, EnMid.MID_NC_VISITOR_LOGIN);

  let acknowledged = 0;
  for (let version = 1; child.signalCode === null; version++) {
    const upload = createSaveRequest(device, version, {
      roomData: { id: `${version}` },
      resourceData: { onlineDay: version },
    });
    // Kills the server at an arbitrary moment of a save.
    if (version === 30) setImmediate(() => child.kill('SIGKILL'));
    // A failed save means that the server is gone. Waiting for the exit makes sure that
    // `signalCode` is set, which ends the loop.
    if ((await sendAndGetErrorCode(upload)) === 0) acknowledged = version;
    else await ended;
  }
  await restart({ dataDir: `${dataDir}/killed` });
  const { version, data } = await logIn(openSession(device), EnMid.MID_NC_AUTO_LOGIN);
  expect(acknowledged).toBeGreaterThanOrEqual(29);
  // The kill may fall between storing a save and confirming it. If save 30 was stored but its
  // reply never came, the record is at 30 and `acknowledged` at 29.
  expect(version - acknowledged).toBeOneOf([0, 1]);
  // Both areas carry the number of their save, so a save that was stored only in part would show
  // up here.
  expect(data).toMatchObject({
    roomData: { id: `${version}` },
    resourceData: { onlineDay: version },
  });
});
