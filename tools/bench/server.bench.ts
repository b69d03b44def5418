import { limits } from '../../server/limits';
import { pbMsg } from '../../src/protocol/messages';
import { buildPageAndServer } from '../../tests/browser/build-page';
import { GameServer } from '../../tests/browser/game-server';
import { Client } from './client';
import { growGuestOverDays } from './grown-guest';
import { type Measurements, ms } from './measure';

const PLAYERS = 100;
/** Number of rounds. In each of them, all players save at the same moment. */
const ROUNDS = 40;
/** Rounds until the server keeps as many replies of each player as it does in real play. */
const WARM_UP_ROUNDS = limits.storedReplies;

/** The part of a record that a merge changes. */
const step = pbMsg.UserData.encode({
  playerData: { level: 12 },
  boardData: {
    grids: Array.from({ length: 63 }, (_, cell) => ({
      x: cell % 7,
      y: Math.floor(cell / 7),
      item: { id: String(10_001 + cell), produceCount: 20, produceSeed: 1_103_527_590 + cell },
    })),
  },
});

const cells = limits.requestMessages - 10;

/**
 * The record that causes the most work: it has as many messages as allowed, and is filled up with
 * texts of two bytes.
 */
const largest = pbMsg.UserData.encode({
  playerData: { finishGuide: Array(limits.recordBytes / 2 - cells - 20).fill('') },
  boardData: { grids: Array(cells).fill({}) },
});

/**
 * Measures how fast the server answers when many players save at once. If `disturb` is given,
 * another guest calls it again and again in the meantime.
 */
async function saveAtOnce(
  disturb?: (guest: Client) => Promise<unknown>,
): Promise<{ p99: number; cpuTime: number }> {
  await buildPageAndServer();
  const server = await GameServer.start();
  try {
    const guest = disturb && (await growGuestOverDays(server));
    const join = () => new Client(server.address).logIn();
    const players = await Promise.all(Array.from({ length: PLAYERS }, join));
    let isOver = false;
    const disturbing = (async () => {
      while (guest && !isOver) await disturb?.(guest);
    })();
    const times: number[] = [];
    const saveAll = () => Promise.all(players.map((player) => player.save(step)));
    for (let round = 0; round < WARM_UP_ROUNDS; round++) await saveAll();
    const before = await server.cpuTime();
    for (let round = 0; round < ROUNDS; round++) times.push(...(await saveAll()));
    const cpuTime = ((await server.cpuTime()) - before) / ROUNDS;
    isOver = true;
    await disturbing;
    return { p99: times.sort((a, b) => a - b)[Math.floor(times.length * 0.99)]!, cpuTime };
  } finally {
    await server.stop();
  }
}

let undisturbed: ReturnType<typeof saveAtOnce> | undefined;

export const measurements: Measurements = {
  '100 players save at once, p99': async () => {
    undisturbed ??= saveAtOnce();
    return ms((await undisturbed).p99, 100);
  },
  "the server's CPU time for these 100 saves": async () => {
    undisturbed ??= saveAtOnce();
    return ms((await undisturbed).cpuTime, 75);
  },
  'while a guest saves and loads the largest record': async () => {
    const { p99 } = await saveAtOnce((guest) => guest.save(largest).then(() => guest.logIn()));
    return ms(p99, 200);
  },
};
