import '../../src/engine/host/node/environment';
import { mkdtemp, rm } from 'node:fs/promises';
import { Agent } from 'node:http';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import { Calendar } from '../../server/calendar';
import { DAY } from '../../src/core/calendar-time';
import { pbMsg } from '../../src/protocol/messages';
import { buildPageAndServer } from '../../tests/browser/build-page';
import { GameServer } from '../../tests/browser/game-server';
import { Client } from './client';
import { BUTTERFLY_EVENT, storePlayers, WEEK_END } from './crowd';
import { type Measurements, ms } from './measure';
import { yearOldRecord } from './year-old';

const { EnActivityType, EnMid, EnRankType } = pbMsg;

const CROWD = 100_000;
/** Number of players on a second server, for comparison. */
const FEW_PLAYERS = 1000;
/** Number of players whose logins are kept, so that they can play. */
const KNOWN_LOGINS = 6000;
const AT_ONCE = 4800;

/** Milliseconds of CPU time per second up to which the server counts as idle. */
const IDLE_CPU_TIME = 50;
const SIDE_BY_SIDE = 20;
const ROUNDS = 50;

/** Milliseconds between two saves of a player. */
const SAVE_INTERVAL = 5000;
const board = pbMsg.UserData.encode({ boardData: yearOldRecord.boardData });
/** One in this number of saves brings a star. */
const SAVES_PER_STAR = 5;

const runOf = (type: number) => Calendar.regular.shownRun(type, WEEK_END)?.activityId;
const rankings = {
  event: { activityId: runOf(BUTTERFLY_EVENT), rankType: EnRankType.RANK_TYPE_TOTAL },
  peak: {
    activityId: runOf(EnActivityType.ACTIVITY_TYPE_NEW_RANK),
    rankType: EnRankType.RANK_TYPE_TOTAL,
  },
} as const;

/** A server on which many players are stored. Some of them can be made to play. */
class CrowdedServer {
  private readonly players: Client[];
  private next = 0;
  private stars = 20_000;

  private constructor(
    private readonly server: GameServer,
    logins: Awaited<ReturnType<typeof storePlayers>>,
    /** Seconds that the server needed to start. */
    readonly startTime: number,
  ) {
    const agent = new Agent({ keepAlive: true, maxSockets: 500 });
    this.players = logins.map((login) => new Client(server.address, login, 1, agent));
  }

  /** Starts the server half an hour before the week ends on its clock. */
  static async start(dataDir: string, count: number): Promise<CrowdedServer> {
    const logins = await storePlayers(dataDir, count, KNOWN_LOGINS);
    const CLOCK_AHEAD = String((WEEK_END - 1800) * 1000 - Date.now());
    const start = performance.now();
    const server = await GameServer.start({ DATA_DIR: dataDir, EVENTS: '', CLOCK_AHEAD });
    return new CrowdedServer(server, logins, (performance.now() - start) / 1000);
  }

  stop = () => this.server.stop();

  setClock(time: number): Promise<void> {
    return this.server.setClockOffset(time * 1000 - Date.now());
  }

  /**
   * Returns the milliseconds of CPU time that the server needs for each of these requests, if
   * several players send them at the same time.
   */
  async cpuTimePerRequest(request: (player: Client) => Promise<unknown>): Promise<number> {
    const run = async () => {
      for (let round = 0; round < ROUNDS; round++) {
        const players = Array.from({ length: SIDE_BY_SIDE }, () => this.nextPlayer());
        await Promise.all(players.map(request));
      }
    };
    await run();
    const before = await this.server.cpuTime();
    await run();
    return ((await this.server.cpuTime()) - before) / ROUNDS / SIDE_BY_SIDE;
  }

  private nextPlayer(): Client {
    return this.players[this.next++ % this.players.length]!;
  }

  cpuTimeOfRanking(name: keyof typeof rankings): Promise<number> {
    const body = pbMsg.NcGetActivityRank.encode({ ...rankings[name], pageCount: 30 });
    return this.cpuTimePerRequest((player) => player.send(EnMid.MID_NC_GET_ACTIVITY_RANK, body));
  }

  /**
   * Waits until the server has read all its lists. After a start, the server does that in the
   * background, while it already answers requests.
   */
  async waitUntilIdle(): Promise<void> {
    await this.nextPlayer().logIn();
    let used = 0;
    for (let before = -Infinity; used - before > IDLE_CPU_TIME; await sleep(1000)) {
      before = used;
      used = await this.server.cpuTime();
    }
  }

  /** Measures the server while this number of players play. */
  async measurePlay(playerCount: number, seconds: number): Promise<Play> {
    const times: number[] = [];
    let isOver = false;
    const playing = this.players.slice(0, playerCount).map(async (player, index) => {
      await sleep(Math.random() * SAVE_INTERVAL);
      for (let saves = index; !isOver; saves++) {
        const start = performance.now();
        await this.save(player, saves);
        const time = performance.now() - start;
        times.push(time);
        await sleep(SAVE_INTERVAL - time);
      }
    });
    await sleep(SAVE_INTERVAL);
    times.length = 0;
    const before = await this.server.cpuTime();
    await sleep(seconds * 1000);
    const cpuTime = (await this.server.cpuTime()) - before;
    isOver = true;
    await Promise.all(playing);
    times.sort((a, b) => a - b);
    return {
      p99: times[Math.floor(times.length * 0.99)]!,
      slowest: times.at(-1)!,
      cost: cpuTime / seconds / playerCount,
    };
  }

  private save(player: Client, savesBefore: number): Promise<number> {
    if (savesBefore % SAVES_PER_STAR) return player.save(board, [3]);
    this.stars++;
    const playerData = { level: 20, totalBornStar: this.stars };
    return player.save(Buffer.concat([board, pbMsg.UserData.encode({ playerData })]), [1, 3]);
  }
}

interface Play {
  /** Milliseconds within which 99 of 100 saves are answered. */
  readonly p99: number;
  readonly slowest: number;
  /** Milliseconds of CPU time that the server needs for one player in each second. */
  readonly cost: number;
}

/**
 * Number of comparisons between the two servers. The median is the result, so the first comparison,
 * in which players are still read from the disk, doesn't distort it.
 */
const COMPARISONS = 5;

/** Returns the milliseconds of CPU time that the server needs for each request. */
async function measureRequests(server: CrowdedServer) {
  await server.waitUntilIdle();
  const pages = [
    await server.cpuTimeOfRanking('event'),
    await server.cpuTimeOfRanking('peak'),
  ] as const;
  const login = await server.cpuTimePerRequest((player) => player.logIn());
  return { pages, login };
}

async function measure() {
  await buildPageAndServer();
  const dataDir = await mkdtemp(join(tmpdir(), 'players-'));
  const worlds: CrowdedServer[] = [];
  try {
    const few = await CrowdedServer.start(join(dataDir, 'few'), FEW_PLAYERS);
    worlds.push(few);
    const crowd = await CrowdedServer.start(join(dataDir, 'crowd'), CROWD);
    worlds.push(crowd);
    // The small server answers the same requests first. Otherwise the comparison would be unfair,
    // because a server that has run for a while is faster, but keeps more ranking pages in memory.
    await measureRequests(few);
    const { pages, login } = await measureRequests(crowd);
    const costs = [];
    for (let comparison = 0; comparison < COMPARISONS; comparison++) {
      // Both servers play at the same time, so that other work on the machine slows them equally.
      const [small, large] = await Promise.all([
        few.measurePlay(FEW_PLAYERS, 5),
        crowd.measurePlay(FEW_PLAYERS, 5),
      ]);
      costs.push(large.cost / small.cost);
    }
    const { p99 } = await crowd.measurePlay(AT_ONCE, 10);
    const online = crowd.measurePlay(FEW_PLAYERS, 20);
    await sleep(2 * SAVE_INTERVAL);
    await crowd.setClock(WEEK_END);
    const monday = (await online).slowest;
    await crowd.setClock(WEEK_END + 20 * DAY);
    const settling = (await crowd.measurePlay(100, 20)).slowest;
    const ratio = costs.sort((a, b) => a - b)[COMPARISONS >> 1]!;
    return { start: crowd.startTime, login, pages, ratio, p99, monday, settling };
  } finally {
    for (const world of worlds) await world.stop();
    await rm(dataDir, { recursive: true, force: true });
  }
}

const { start, login, pages, ratio, p99, monday, settling } = await measure();

/** All measurements with 100,000 stored players. */
export const measurements: Measurements = {
  'a server of 100,000 players starts': () => ({ value: start, unit: 's', goal: 3 }),
  "the server's CPU time for a login": () => ms(login, 2.5),
  "CPU time for opening an event's ranking": () => ms(pages[0], 2),
  'CPU time for opening the peak ranking': () => ms(pages[1], 2),
  // If the ratio rises to this goal, the server can serve a fifth fewer players at the same time.
  'CPU time per player, compared with 1,000 stored': () => ({
    value: ratio,
    unit: 'times',
    goal: 1.25,
  }),
  '4,800 players save, p99 of the replies': () => ms(p99, 200),
  'slowest reply to 1,000 players as the week ends': () => ms(monday, 1000),
  'slowest reply while 100,000 are settled': () => ms(settling, 1000),
};
