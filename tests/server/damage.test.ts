import { cp, readFile, rm, truncate, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { expect, onTestFinished, test, vi } from 'vitest';
import { Calendar } from '../../server/calendar';
import { openPages } from '../../server/store/database';
import { Documents } from '../../server/store/documents';
import { Store } from '../../server/store/store';
import { pbMsg } from '../../src/protocol/messages';
import { codeOf, dataDir, logIn, newPlayer, restart, save, server } from './harness';

const { EnCode, EnMid } = pbMsg;

const inData = (name: string): string => join(dataDir, name);

test.each<[string, () => Promise<unknown>, string]>([
  ['no players', () => rm(inData('players'), { recursive: true }), 'are missing'],
  ['an empty file of players', () => truncate(inData('players/data.mdb')), 'are missing'],
  ['half of the players', () => cut('players/data.mdb'), 'damaged or only half there'],
  ['no secret', () => rm(inData('secret')), 'Set STORE_SECRET'],
  ['half a secret', () => cut('secret'), 'secret is damaged'],
  ['another secret', () => writeFile(inData('secret'), 'f'.repeat(64)), 'another STORE_SECRET'],
  [
    'players of an earlier version',
    async () => {
      await rm(inData('players/data.mdb'));
      await writeFile(inData('players/CURRENT'), 'MANIFEST-000002');
    },
    'from an earlier version',
  ],
])('a folder with %s is refused, and works again when it is whole', async (_, damage, reason) => {
  const device = await newPlayer();
  await server.close();
  await cp(dataDir, `${dataDir}-whole`, { recursive: true });
  await damage();
  await expect(restart()).rejects.toThrow(reason);
  await cp(`${dataDir}-whole`, dataDir, { recursive: true });
  await rm(`${dataDir}-whole`, { recursive: true });
  await restart();
  await logIn(device, EnMid.MID_NC_AUTO_LOGIN);
});

async function cut(name: string): Promise<void> {
  const { length } = await readFile(inData(name));
  await truncate(inData(name), length / 2);
}

/** Stops the server and flips a byte of what is stored under the key. */
async function flipByte(key: string): Promise<void> {
  await server.close();
  const pages = openPages(inData('players'));
  const value = pages.get(key) as Uint8Array;
  value[value.length >> 1]! ^= 1;
  await pages.put(key, value);
  await pages.close();
}

function watchLog() {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  onTestFinished(() => log.mockRestore());
  return log;
}

test.each(['player!{uid}!account', 'player!{uid}!area!01', 'requests!{uid}'])(
  'who needs the damaged record %s is told to wait, and nobody else',
  async (record) => {
    const log = watchLog();
    const [device, other] = [await newPlayer(), await newPlayer()];
    await save(device, 1, { playerData: { level: 3 } }).sendAsync();
    const key = record.replace('{uid}', device.configuration.getParameter('uid') as string);
    await flipByte(key);
    await restart();
    for (const _ of ['first', 'second']) {
      expect(await codeOf(device.POST(EnMid.MID_NC_AUTO_LOGIN))).toBe(EnCode.CODE_NET_BUSY);
    }
    await logIn(other, EnMid.MID_NC_AUTO_LOGIN);
    expect(log.mock.calls).toEqual([[expect.stringContaining(key)]]);
  },
);

test.each(['runs!all', 'mail!{uid}', 'competitor!{uid}', 'exchange-codes!{uid}'])(
  'the damaged record %s keeps nobody out',
  async (record) => {
    watchLog();
    await restart({ calendar: Calendar.regular });
    const device = await newPlayer();
    const code = pbMsg.NcCdKeyReward.create({ cdKey: 'LANE888' });
    await device.POST(EnMid.MID_NC_CD_KEY_REWARD, code).sendAsync();
    await flipByte(record.replace('{uid}', device.configuration.getParameter('uid') as string));
    await restart({ calendar: Calendar.regular });
    await logIn(device, EnMid.MID_NC_AUTO_LOGIN);
    await save(device, 1, { playerData: { level: 3 } }).sendAsync();
    await newPlayer();
  },
);

test('a ranking goes on without a damaged entry', async () => {
  const log = watchLog();
  const entries = new Documents<string>('entry');
  const open = async () => {
    await server.close();
    const store = await Store.open(dataDir);
    onTestFinished(() => store.close());
    return store;
  };
  const before = await open();
  await before.transact(async (all) => {
    for (const name of ['a', 'b', 'c']) entries.put(all, `board!${name}`, name);
  });
  await before.close();
  await flipByte('entry!board!b');
  const store = await open();
  const read = () =>
    store.transact(async (all) => [
      await entries.inFolder(all, 'board'),
      await entries.list(all, 'board!', 9),
    ]);
  expect(await read()).toEqual([
    ['a', 'c'],
    ['a', 'c'],
  ]);
  expect(log).toHaveBeenCalledOnce();
  await store.transact((all) => entries.removeAll(all, 'board!'));
  expect(await read()).toEqual([[], []]);
});
