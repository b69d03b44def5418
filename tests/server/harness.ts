// Gives each test of an importing file a new server, and functions that talk to it as the game
// does.
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect } from 'vitest';
import { type GameServer, type ServerOptions, startServer } from '../../server/start-server';
import { openLmdb } from '../../server/store/database';
import { Logger } from '../../src/core/logger';
import { setHost } from '../../src/engine';
import { NodeHost } from '../../src/engine/host/node/node-host';
import { areaNumbersIn } from '../../src/player/record-areas';
import { type Plain, pbMsg } from '../../src/protocol/messages';
import { NetworkConfiguration } from '../../src/protocol/network-configuration';
import { DefaultBaseURL } from '../../src/protocol/network-defines';
import type { NetworkRequest } from '../../src/protocol/network-request';
import { NetworkSession } from '../../src/protocol/network-session';
import { restartAtAddress } from '../support/restart-at-address';

const { EnMid } = pbMsg;

export let dataDir: string;
export let server: GameServer;

const start = (options: Partial<ServerOptions> = {}) =>
  startServer({ port: 0, dataDir, clock: () => 1_700_000_000_500, testing: true, ...options });

beforeEach(async () => {
  Logger.divert(() => {});
  setHost(new NodeHost());
  dataDir = await mkdtemp(join(tmpdir(), 'players-'));
  server = await start();
});
afterEach(async () => {
  await server.close();
  await rm(dataDir, { recursive: true, force: true });
});

export async function restart(options: Partial<ServerOptions> = {}): Promise<void> {
  await server.close();
  server = await restartAtAddress(server.address, (port) => start({ port, ...options }));
}

/** Stops the server and changes one bit of the value that is stored under `key`. */
export async function stopServerAndDamageValue(key: string): Promise<void> {
  await server.close();
  const lmdb = openLmdb(join(dataDir, 'players'));
  const value = lmdb.get(key) as Uint8Array;
  value[value.length >> 1]! ^= 1;
  await lmdb.put(key, value);
  await lmdb.close();
}

/** Opens a session of the game's network code, on a new device or with the login of `device`. */
export function openSession(device?: NetworkSession, address = server.address): NetworkSession {
  const configuration = new NetworkConfiguration(address + DefaultBaseURL);
  for (const key of ['uid', 'token']) {
    configuration.addParamerter(key, device?.configuration.getParameter(key));
  }
  return new NetworkSession(configuration);
}

/** Logs in and returns the record that the server has stored. */
export async function logIn(
  device: NetworkSession,
  loginMessage: pbMsg.EnMid,
): Promise<pbMsg.NsUserData> {
  const { response } = await device.POST(loginMessage).sendAsync();
  const login = response?.takeResponsePart(pbMsg.NsUserLogin)?.content as pbMsg.NsUserLogin;
  expect(login.isNew).toBe(loginMessage === EnMid.MID_NC_VISITOR_LOGIN);
  device.configuration.addParamerter('uid', login.uid);
  device.configuration.addParamerter('token', login.token);
  return response?.takeResponsePart(pbMsg.NsUserData)?.content as pbMsg.NsUserData;
}

export async function registerPlayer(): Promise<NetworkSession> {
  const device = openSession();
  await logIn(device, EnMid.MID_NC_VISITOR_LOGIN);
  return device;
}

/**
 * Creates a request that saves the areas of the record that `data` contains. The caller sends it.
 */
export function createSaveRequest(
  device: NetworkSession,
  version: number,
  data: Plain<pbMsg.UserData>,
  preVersion?: number,
): NetworkRequest {
  const body = { data, version, preVersion, validData: areaNumbersIn(data) };
  return device.POST(EnMid.MID_NC_USER_SAVE_DATA, pbMsg.NcUserSaveData.fromObject(body));
}

/**
 * Sends the request and returns its error code, or 0 if it succeeded. Returns undefined if the
 * server sent no reply.
 */
export async function sendAndGetErrorCode(request: NetworkRequest): Promise<number | undefined> {
  await request.sendAsync().catch(() => {});
  return request.response?.errorCode;
}
