import { randomBytes } from 'node:crypto';
import { Agent, request } from 'node:http';
import { text } from 'node:stream/consumers';
import { limits } from '../../server/limits';
import { signRequest } from '../../src/protocol/envelope';
import { pbMsg, pbVersion } from '../../src/protocol/messages';
import { DefaultBaseURL } from '../../src/protocol/network-defines';
import { buildPage } from '../../tests/browser/build-page';
import { GameServer } from '../../tests/browser/game-server';
import type { Measurements } from './measure';

const { EnMid } = pbMsg;

const PLAYERS = 100;
/** In each, all players save in the same instant. */
const ROUNDS = 40;
/** Until the players' request logs are full, as they are in real play. */
const WARM_UP_ROUNDS = limits.loggedRequests;

/** What a merge changes. */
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

/** The most work that a record can make: all messages allowed, and texts of two bytes to fill it. */
const largest = pbMsg.UserData.encode({
  playerData: { finishGuide: Array(limits.recordBytes / 2 - cells - 20).fill('') },
  boardData: { grids: Array(cells).fill({}) },
});

/** As little of a game as can save: this process must not be what is measured. */
class Client {
  private readonly agent = new Agent({ keepAlive: true });
  private login = pbMsg.NsUserLogin.create();
  private version = 0;

  constructor(private readonly address: string) {}

  async logIn(): Promise<this> {
    const id = this.login.uid ? EnMid.MID_NC_AUTO_LOGIN : EnMid.MID_NC_VISITOR_LOGIN;
    const [first] = await this.send(id);
    this.login = pbMsg.NsUserLogin.decode(first!.body);
    return this;
  }

  /** Returns the milliseconds until the server has acknowledged the encoded record. */
  async save(record: Uint8Array): Promise<number> {
    const rest = pbMsg.NcUserSaveData.encode({ version: ++this.version, validData: [1, 3] });
    // The record is field 1 of a save; as bytes, it is written the same as in field 2 of a body.
    const field = pbMsg.NcBody.encode({ body: record }).fill(0x0a, 0, 1);
    const start = performance.now();
    await this.send(EnMid.MID_NC_USER_SAVE_DATA, Buffer.concat([field, rest]));
    return performance.now() - start;
  }

  private async send(mid: number, body?: Uint8Array): Promise<pbMsg.NsBody[]> {
    const { uid, token } = this.login;
    const cTime = Math.floor(Date.now() / 1000);
    const signed = { uid, cTime, msgId: randomBytes(16).toString('hex') };
    const head = { ...signed, vPb: pbVersion, sign: signRequest(signed, token) };
    const data = Buffer.from(pbMsg.NcMessage.encode({ head, body: { mid, body } }));
    const reply = await new Promise<string>((resolve, reject) => {
      const options = { method: 'POST', agent: this.agent };
      request(this.address + DefaultBaseURL, options, (response) => resolve(text(response)))
        .once('error', reject)
        .end(`data=${encodeURIComponent(data.toString('base64'))}`);
    });
    const { bodies } = pbMsg.NsMessage.decode(Buffer.from(reply, 'base64'));
    if (bodies[0]?.code) throw new Error(`Refused with ${bodies[0].code}: ${bodies[0].errMsg}`);
    return bodies;
  }
}

/** `disturb` is what one more guest does, over and over, while the others save. */
async function saveAtOnce(
  disturb?: (guest: Client) => Promise<unknown>,
): Promise<{ p99: number; cpuTime: number }> {
  await buildPage();
  const server = await GameServer.start();
  try {
    const join = () => new Client(server.address).logIn();
    const [guest, ...players] = await Promise.all(Array.from({ length: PLAYERS + 1 }, join));
    let isOver = false;
    const disturbing = (async () => {
      while (disturb && !isOver) await disturb(guest!);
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
    return { value: (await undisturbed).p99, unit: 'ms', goal: 100 };
  },
  "the server's CPU time for these 100 saves": async () => {
    undisturbed ??= saveAtOnce();
    return { value: (await undisturbed).cpuTime, unit: 'ms', goal: 75 };
  },
  'while a guest saves and loads the largest record': async () => {
    const { p99 } = await saveAtOnce((guest) => guest.save(largest).then(() => guest.logIn()));
    return { value: p99, unit: 'ms', goal: 200 };
  },
};
