import { limits } from '../../server/limits';
import { areaNumber, DataKeys } from '../../src/player/record-areas';
import { pbMsg } from '../../src/protocol/messages';
import { NetworkConverter } from '../../src/protocol/network-converter';
import { buildPageAndServer } from '../../tests/browser/build-page';
import { GameServer } from '../../tests/browser/game-server';
import { Client } from './client';
import { messagesWithOneField } from './filled-messages';
import { growGuestOverDays } from './grown-guest';
import { type Measurements, ms } from './measure';

const { EnMid } = pbMsg;

const recordBounds = { bytes: limits.recordBytes - 3000, messages: limits.requestMessages - 50 };
/**
 * Smaller than the limit of the server, because requests are sent in base64 and escaped for a form.
 */
const requestBounds = {
  bytes: Math.floor(limits.requestBytes * 0.6),
  messages: limits.requestMessages - 50,
};

const emptyRecord = Object.fromEntries(DataKeys.map((key) => [key, {}]));
const allAreas = DataKeys.map(areaNumber);

interface Attack {
  readonly name: string;
  readonly send: (guest: Client) => Promise<unknown>;
}

const requests = Object.values(EnMid).flatMap((id) => {
  const name = EnMid[Number(id)] ?? '';
  const isAsked = name.startsWith('MID_NC_') && !/LOGIN|UNREGISTER|SAVE_DATA/.test(name);
  const type = isAsked ? NetworkConverter.messageClassFrom(Number(id)) : undefined;
  return type ? [{ id: Number(id), name: (type as { name?: string }).name ?? '', type }] : [];
});

const sendTo = (guest: Client, id: number, body: Uint8Array) =>
  guest.send(id, body).catch(ignoreRefusal);

/**
 * Ignores refusals, because the server refuses a request only after it has read it. Any other error
 * means that the server never looked at the request.
 */
function ignoreRefusal(error: Error): void {
  if (!error.message.startsWith('Refused')) throw error;
}

/**
 * Yields each request once for each of its fields, with only that field filled. After each save
 * that fills a list, the requests with a filled list are sent again.
 */
function* attacks(): Iterable<Attack> {
  const lists: Attack[] = [];
  for (const { id, name, type } of requests) {
    for (const { path, isList, message } of messagesWithOneField(name, requestBounds)) {
      const send = (guest: Client) => sendTo(guest, id, type.encode(message));
      const attack = { name: `${name}.${path}`, send };
      yield attack;
      if (isList) lists.push(attack);
    }
  }
  for (const { path, isList, message } of messagesWithOneField('UserData', recordBounds, 1)) {
    // The record contains all areas, like the first save of a session, in which the server searches
    // for lost data.
    const record = pbMsg.UserData.encode({ ...emptyRecord, ...message });
    const send = (guest: Client) => guest.save(record, allAreas);
    yield { name: `save of ${path}`, send };
    if (!isList) continue;
    for (const list of lists) yield { ...list, name: `${list.name} after ${path}` };
  }
}

async function measure() {
  await buildPageAndServer();
  const server = await GameServer.start({ EVENTS: 'all', STAND_INS: '1' });
  try {
    const guest = await growGuestOverDays(server);
    const other = await new Client(server.address).logIn();
    const parts: [string, number][] = [];
    let heaviest: Attack | undefined;
    let most = 0;
    for (const attack of attacks()) {
      const before = await server.cpuTime();
      await attack.send(guest);
      const time = (await server.cpuTime()) - before;
      parts.push([attack.name, time]);
      if (time > most) [heaviest, most] = [attack, time];
    }
    return { most, parts, wait: await longestWaitDuring(other, heaviest!.send(guest)) };
  } finally {
    await server.stop();
  }
}

/**
 * Returns the longest time in milliseconds that another player waits for a reply during the attack.
 */
async function longestWaitDuring(other: Client, attack: Promise<unknown>): Promise<number> {
  let isOver = false;
  void attack.then(() => {
    isOver = true;
  });
  let longest = 0;
  while (!isOver) {
    const start = performance.now();
    await other.send(EnMid.MID_NC_NEW_NOTICE);
    longest = Math.max(longest, performance.now() - start);
  }
  return longest;
}

const { most, parts, wait } = await measure();

export const measurements: Measurements = {
  "the server's CPU time for the heaviest request": () => ({ ...ms(most, 1000), parts }),
  'the longest wait of another guest meanwhile': () => ms(wait, 1000),
};
