import { onTestFinished } from 'vitest';
import { schedules } from '../../content/calendar';
import { fetchNetwork } from '../../src/engine/host/fetch';
import { LOGIN_KEY } from '../../src/player/stored-login';
import type { pbMsg } from '../../src/protocol/messages';
import { Client } from '../../tools/bot/client';
import type { SessionServer } from '../../tools/bot/servers';
import { ReleasedGame, startServer } from './game';

/**
 * Starts a server whose clock shows the time of the record, and saves the record there. Returns the
 * player's game on a new phone, and a function that reads the record from the server.
 */
export async function prepareGameWithRecord(record: pbMsg.UserData) {
  const { version = 0, lastLoginTs = 0 } = record.playerData ?? {};
  const now = lastLoginTs * 1000;
  // A new server could open another card season than the record's, so the calendar contains only
  // the record's season here.
  const { param } = schedules.cards;
  Object.assign(schedules.cards, { param: record.cardData?.matchId });
  onTestFinished(() => void Object.assign(schedules.cards, { param }));
  const server = await startServer(new Map(), 0, now);
  onTestFinished(() => server.close());
  const client = new Client({ ...fetchNetwork, address: server.address } as SessionServer);
  const login = await client.registerPlayer();
  await client.save(record, version);
  const game = new ReleasedGame(server.address, new Map([[LOGIN_KEY, login]]), now);
  return { game, savedRecord: async () => (await client.logIn(login)).data };
}
