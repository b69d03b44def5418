import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { Calendar } from '../../server/calendar';
import { startServer } from '../../server/start-server';
import { pbMsg } from '../../src/protocol/messages';
import { Client } from './client';
import { type Measurements, timeOf } from './measure';

const { EnActivityType: Type, EnMid: Mid } = pbMsg;

/**
 * For each race, the ids of the requests to join it and to poll it. All races accept the same two
 * messages, and only the space race also reads the level in them.
 */
const polls = [
  [
    'candy',
    Type.ACTIVITY_TYPE_CANDY,
    Mid.MID_NC_JOIN_CANDY_ADVENTURE,
    Mid.MID_NC_SEARCH_CANDY_ADVENTURE_DATA,
  ],
  [
    'firefly',
    Type.ACTIVITY_TYPE_FIREFLY,
    Mid.MID_NC_JOIN_FIREFLY_FOREST,
    Mid.MID_NC_SEARCH_FIREFLY_FOREST_DATA,
  ],
  [
    'halloween',
    Type.ACTIVITY_TYPE_HALLOWEEN,
    Mid.MID_NC_JOIN_HALLOWEEN,
    Mid.MID_NC_HALLOWEEN_SEARCH_PINATA,
  ],
  [
    'space',
    Type.ACTIVITY_TYPE_SPACE_TRAVEL,
    Mid.MID_NC_JOIN_FIVE_GROUP_RANK,
    Mid.MID_NC_GET_ACTIVITY_RANK,
  ],
] as const;

/**
 * Measures how long the server takes to answer the regular requests of each race, half a day after
 * the start of the match.
 */
async function timePolls(): Promise<readonly (readonly [string, number])[]> {
  let now = Date.now() / 1000;
  const calendar = Calendar.openingToday(['candy', 'firefly', 'halloween', 'spaceTravel'], now);
  const dataDir = await mkdtemp(join(tmpdir(), 'players-'));
  const server = await startServer({ port: 0, dataDir, calendar, clock: () => now * 1000 });
  try {
    const client = await new Client(server.address).logIn();
    const times: [string, number][] = [];
    for (const [name, type, joinId, pollId] of polls) {
      const activityId = calendar.shownRun(type, now)?.activityId ?? 0;
      await client.send(joinId, pbMsg.NcJoinFiveGroupRank.encode({ activityId, level: 1 }));
      now += 43_200;
      const body = pbMsg.NcGetActivityRank.encode({ activityId, activityParam: '1' });
      times.push([name, await timeOf(() => client.send(pollId, body), 100)]);
    }
    return times;
  } finally {
    await server.close();
    await rm(dataDir, { recursive: true, force: true });
  }
}

export const measurements: Measurements = {
  'the slowest poll of a race': async () => {
    const parts = await timePolls();
    return { value: Math.max(...parts.map(([, time]) => time)), unit: 'ms', goal: 10, parts };
  },
};
