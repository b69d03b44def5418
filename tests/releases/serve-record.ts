import { onTestFinished } from 'vitest';
import { CALENDAR_START, schedules } from '../../content/calendar';
import { activityTypeOfRun, RUN_IDS_PER_DAY } from '../../server/calendar';
import { DAY } from '../../src/core/calendar-time';
import { fetchNetwork } from '../../src/engine/host/fetch';
import { LOGIN_KEY } from '../../src/player/stored-login';
import type { pbMsg } from '../../src/protocol/messages';
import { Client } from '../../tools/bot/client';
import type { SessionServer } from '../../tools/bot/servers';
import { ReleasedGame, startServer } from './game';

/**
 * Moves each live event to the day on which it last opened for the record's player. A server that
 * has stored the record also remembers the runs in it, wherever the calendar has them today. Lasts
 * until the test ends.
 */
function restoreCalendarOf(record: pbMsg.UserData): void {
  const runIds: number[] = [];
  JSON.stringify(record, (name, value) => {
    if (name === 'activityId') runIds.push(Number(value));
    return value;
  });
  for (const schedule of Object.values(schedules)) {
    const lastRun = Math.max(...runIds.filter((id) => activityTypeOfRun(id) === schedule.type));
    if (lastRun < 0) continue;
    const { opens } = schedule;
    const day = Math.floor(lastRun / RUN_IDS_PER_DAY) - Math.floor(CALENDAR_START / DAY);
    Object.assign(schedule, { opens: day });
    onTestFinished(() => void Object.assign(schedule, { opens }));
  }
}

/**
 * Starts a server whose clock shows the time of the record, and saves the record there. Returns the
 * player's game on a new phone, and a function that reads the record from the server.
 */
export async function prepareGameWithRecord(record: pbMsg.UserData) {
  const { version = 0, lastLoginTs = 0 } = record.playerData ?? {};
  const now = lastLoginTs * 1000;
  restoreCalendarOf(record);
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
