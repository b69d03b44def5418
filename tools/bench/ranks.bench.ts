import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { Calendar } from '../../server/calendar';
import { features } from '../../server/features';
import {
  settleAndUpdateCompetitor,
  updateCompetitorFromSave,
} from '../../server/features/ranks/settled-rankings';
import { playerRoute } from '../../server/messages/feature';
import { startServer } from '../../server/start-server';
import { pbMsg } from '../../src/protocol/messages';
import { Client } from './client';
import { type Measurements, ms, timeOf } from './measure';

const { EnActivityType, EnMid, EnRankType } = pbMsg;
const PLAYERS = 10_000;
const AT_ONCE = 500;

interface Crowd {
  /** Each list's name, and the milliseconds until its first page has arrived. */
  readonly pages: readonly (readonly [string, number])[];
  /**
   * Milliseconds of the slowest reply to a player while the server settles the run for all players.
   */
  readonly settling: number;
}

/** Measures a server on which all players take part in the league and in one live event. */
async function timeCrowd(): Promise<Crowd> {
  const now = Date.now() / 1000;
  const calendar = Calendar.openingToday(['rose', 'league'], now - 2 * 86_400);
  const idOf = (type: number) => calendar.shownRun(type, now)?.activityId ?? 0;
  const rose = idOf(EnActivityType.ACTIVITY_TYPE_MAIN_PASS_CARD);
  const league = idOf(EnActivityType.ACTIVITY_TYPE_NEW_RANK);
  const crowd = playerRoute(EnMid.MID_NC_GET_NORMAL_RANK, async (context) => {
    const join = async () => {
      const record = pbMsg.UserData.fromObject({
        playerData: { level: 20, totalBornStar: Math.ceil(context.random() * 20_000) },
        passCardData: {
          passCardDatas: [{ activityId: String(rose), exp: Math.ceil(context.random() * 1500) }],
        },
      });
      await settleAndUpdateCompetitor(context, await context.createPlayer(), (one) =>
        updateCompetitorFromSave(one, record),
      );
    };
    await Promise.all(Array.from({ length: AT_ONCE }, join));
    return [];
  });

  const dataDir = await mkdtemp(join(tmpdir(), 'players-'));
  let ahead = 0;
  let isSettled = false;
  const runDailyMaintenance = async () => {
    isSettled = ahead > 0;
  };
  const all = [...features, { routes: [crowd], runDailyMaintenance }];
  const options = {
    port: 0,
    dataDir,
    calendar,
    features: all,
    guestsPerHour: 2 * PLAYERS,
    clock: () => Date.now() + ahead,
  };
  const server = await startServer(options);
  try {
    const client = await new Client(server.address).logIn();
    for (let count = 0; count < PLAYERS; count += AT_ONCE) await client.send(crowd.id);
    const times: [string, number][] = [];
    for (const [name, activityId, rankType] of [
      ['total', rose, EnRankType.RANK_TYPE_TOTAL],
      ['day', rose, EnRankType.RANK_TYPE_DAY],
      ['group', rose, EnRankType.RANK_TYPE_GROUP],
      ['peak', league, EnRankType.RANK_TYPE_TOTAL],
    ] as const) {
      const body = pbMsg.NcGetActivityRank.encode({ activityId, rankType, pageCount: 30 });
      times.push([name, await timeOf(() => client.send(EnMid.MID_NC_GET_ACTIVITY_RANK, body), 40)]);
    }
    ahead = 20 * 86_400_000;
    let settling = 0;
    while (!isSettled) {
      const start = performance.now();
      await client.send(EnMid.MID_NC_ACTIVITY_DATA);
      settling = Math.max(settling, performance.now() - start);
    }
    return { pages: times, settling };
  } finally {
    await server.close();
    await rm(dataDir, { recursive: true, force: true });
  }
}

const { pages, settling } = await timeCrowd();

export const measurements: Measurements = {
  'a rank page among 10,000 players': () => {
    const value = Math.max(...pages.map(([, time]) => time));
    return { value, unit: 'ms', goal: 20, parts: pages };
  },
  'a reply while 10,000 are settled': () => ms(settling, 150),
};
