/*
 * Breaks the data folder of a server in different ways and checks that the harm stays as small as
 * it can. Loss or damage of whole files must stop the start with a helpful reason, while a changed
 * bit in one value may cost only what depends on that value. The tests on players go through the
 * harness: they register, close the server, damage its files and restart on the same folder. The
 * server has to be closed first, since its files are changed behind its back. The last two tests
 * open a `Store` themselves, to reach single entries and to fill a small disk.
 */
import { spawnSync } from 'node:child_process';
import { cp, mkdtemp, readFile, rm, stat, truncate, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, onTestFinished, test, vi } from 'vitest';
import { Calendar } from '../../server/calendar';
import { openLmdb } from '../../server/store/database';
import { Documents } from '../../server/store/documents';
import { Store } from '../../server/store/store';
import { pbMsg } from '../../src/protocol/messages';
import {
  createSaveRequest,
  dataDir,
  logIn,
  registerPlayer,
  restart,
  sendAndGetErrorCode,
  server,
  stopServerAndDamageValue,
} from './harness';

const { EnCode, EnMid } = pbMsg;

const inData = (name: string): string => join(dataDir, name);

test.each<[string, () => Promise<unknown>, string]>([
  ['no players', () => rm(inData('players'), { recursive: true }), 'are missing'],
  ['an empty file of players', () => truncate(inData('players/data.mdb')), 'are missing'],
  ['half of the players', () => cutInHalf('players/data.mdb'), 'damaged or incomplete'],
  ['players without their last page', () => cutLastPage(), 'damaged or incomplete'],
  ['no secret', () => rm(inData('secret')), 'Set STORE_SECRET'],
  ['half a secret', () => cutInHalf('secret'), 'secret is damaged'],
  ['another secret', () => writeFile(inData('secret'), 'f'.repeat(64)), 'another STORE_SECRET'],
  [
    'players of an earlier version',
    async () => {
      await rm(inData('players/data.mdb'));
      await writeFile(inData('players/CURRENT'), 'MANIFEST-000002');
    },
    'from an earlier version',
  ],
])(
  'the server refuses to start in a folder with %s, and starts again when the folder is repaired',
  async (_, damage, reason) => {
    // This player is registered before the folder is copied, so the login at the end proves that
    // the repaired folder still holds the same account.
    const device = await registerPlayer();
    await server.close();
    await cp(dataDir, `${dataDir}-whole`, { recursive: true });
    await damage();
    // When the start fails, `server` in the harness still refers to the closed server. The next
    // `restart()` closes that one again and reuses its address.
    await expect(restart()).rejects.toThrow(reason);
    // Copying overwrites files but deletes none. In the case of the earlier version, `CURRENT`
    // therefore remains next to the restored `data.mdb`, and the server has to start all the same.
    await cp(`${dataDir}-whole`, dataDir, { recursive: true });
    await rm(`${dataDir}-whole`, { recursive: true });
    await restart();
    await logIn(device, EnMid.MID_NC_AUTO_LOGIN);
  },
);

/**
 * Removes the last page of the players' file, as if copying it had stopped near the end. This page
 * belongs to a large value, or to the list of free pages.
 */
async function cutLastPage(): Promise<void> {
  const lmdb = openLmdb(inData('players'));
  await lmdb.put('large', Buffer.alloc(100_000));
  await lmdb.close();
  // The size is read only after `close()`, so that it includes the pages that the large value has
  // added. Cutting 4096 bytes from an older size could remove more than the last page.
  const { size } = await stat(inData('players/data.mdb'));
  await truncate(inData('players/data.mdb'), size - 4096);
}

async function cutInHalf(name: string): Promise<void> {
  const { length } = await readFile(inData(name));
  await truncate(inData(name), length / 2);
}

/**
 * Silences `console.error` until the running test ends, and returns the spy so that the test can
 * count the lines. It has to be called inside a test, because `onTestFinished` needs one.
 */
function muteLog() {
  const log = vi.spyOn(console, 'error').mockImplementation(() => {});
  onTestFinished(() => log.mockRestore());
  return log;
}

test('only the player whose record has a damaged area is told to wait', async () => {
  const log = muteLog();
  const [device, other] = [await registerPlayer(), await registerPlayer()];
  await createSaveRequest(device, 1, { playerData: { level: 3 } }).sendAsync();
  // The save above has to come first: the harness flips a bit in the middle of the stored value,
  // so there must be a value under this key.
  const key = `player!${device.configuration.getParameter('uid')}!area!01`;
  await stopServerAndDamageValue(key);
  await restart();
  for (const _ of ['first', 'second']) {
    expect(await sendAndGetErrorCode(device.POST(EnMid.MID_NC_AUTO_LOGIN))).toBe(
      EnCode.CODE_NET_BUSY,
    );
  }
  await logIn(other, EnMid.MID_NC_AUTO_LOGIN);
  // Exactly one line for two refused logins: the second attempt must not report the same damage
  // again, and the other player's login must add nothing.
  expect(log.mock.calls).toEqual([[expect.stringContaining(key)]]);
});

test('a player whose account is damaged gets it back with the recovery token, and keeps the record', async () => {
  muteLog();
  const device = await registerPlayer();
  const { response } = await device.POST(EnMid.MID_NC_AUTO_LOGIN).sendAsync();
  // The harness's `logIn` returns only the record, so the test sends this login itself to get hold
  // of both tokens.
  const { uid, token, recoveryToken } = response!.takeResponsePart(pbMsg.NsUserLogin)!.content;
  device.configuration.addParamerter('token', token);
  await createSaveRequest(device, 7, { playerData: { level: 3, version: 7 } }).sendAsync();
  await stopServerAndDamageValue(`player!${uid}!account`);
  await restart();
  expect(await sendAndGetErrorCode(device.POST(EnMid.MID_NC_AUTO_LOGIN))).toBe(
    EnCode.CODE_INVALID_TOKEN,
  );
  device.configuration.addParamerter('token', recoveryToken);
  const { data, version } = await logIn(device, EnMid.MID_NC_AUTO_LOGIN);
  // The record was saved as version 7 and comes back as 8, so a login with the recovery token
  // raises the version by one. The save below therefore names 8 as the version before its own 9.
  expect([data?.playerData?.level, version]).toEqual([3, 8]);
  await createSaveRequest(device, 9, { playerData: { level: 4 } }, 8).sendAsync();
});

test.each([
  'runs!all',
  'mail!{uid}',
  'competitor!{uid}',
  'exchange-codes!{uid}',
  'requests!{uid}',
  'channel-account!{uid}',
])('players can still log in if the stored value %s is damaged', async (record) => {
  muteLog();
  const options = { calendar: Calendar.regular, standIns: true };
  await restart(options);
  const device = await registerPlayer();
  const account = pbMsg.NcOppoAuthLogin.create({ token: 'stand-in:mei' });
  const signIn = () => device.POST(EnMid.MID_NC_OPPO_AUTH_LOGIN, account).sendAsync();
  await signIn();
  const code = pbMsg.NcCdKeyReward.create({ cdKey: 'LANE888' });
  await device.POST(EnMid.MID_NC_CD_KEY_REWARD, code).sendAsync();
  // The uid is known only after registration, so the placeholder is filled in here. The sign-in
  // and the exchange code come earlier because a value must exist before it can be damaged.
  await stopServerAndDamageValue(
    record.replace('{uid}', device.configuration.getParameter('uid') as string),
  );
  await restart(options);
  await logIn(device, EnMid.MID_NC_AUTO_LOGIN);
  await signIn();
  await createSaveRequest(device, 1, { playerData: { level: 3 } }).sendAsync();
  await registerPlayer();
});

test('if an entry of a ranking is damaged, the other entries can still be read', async () => {
  const log = muteLog();
  const entries = new Documents<string>('entry');
  // Closes the harness's server before opening the same folder as a bare store. That server may be
  // closed already, as it is on the second call.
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
  // The key is made of the name given to `Documents` and the key given to `put`, joined by an
  // exclamation mark: `entry` and `board!b`.
  await stopServerAndDamageValue('entry!board!b');
  const store = await open();
  const names = () => {
    const found = new Set<string>();
    // Takes the old and the new text of an entry, with null for none: (null, 'a') adds a, and
    // ('a', null) takes it out again.
    const applyChange = (before: string | null, after: string | null) => {
      if (before) found.delete(before);
      if (after) found.add(after);
    };
    return { found, applyChange, bytes: 0 };
  };
  // Reads the ranking both through a view and as a list, in one transaction, so that the two
  // results describe the same state and can be compared.
  const read = () =>
    store.transact(async (all) => [
      [...(await entries.view(all, 'board', names)).found],
      await entries.list(all, 'board!', 9),
    ]);
  expect(await read()).toEqual([
    ['a', 'c'],
    ['a', 'c'],
  ]);
  expect(log).toHaveBeenCalledOnce();
  // Removal has to cope with the damaged entry as well, and the view that was read before must
  // then be empty too.
  await store.transact((all) => entries.removeAll(all, 'board!'));
  expect(await read()).toEqual([[], []]);
});

test('a full disk is reported once, and players can save again as soon as there is room', async ({
  skip,
}) => {
  const disk = await mkdtemp(join(tmpdir(), 'disk-'));
  // Registered before mounting, so that it also runs if the test is skipped. Such hooks run in
  // reverse order, so the store is closed before its disk is unmounted.
  onTestFinished(async () => {
    spawnSync('umount', ['-l', disk]);
    await rm(disk, { recursive: true });
  });
  const mounted = spawnSync('mount', ['-t', 'tmpfs', '-o', 'size=64m', 'none', disk]);
  skip(mounted.status !== 0, 'Only root can make a small disk.');
  const log = muteLog();
  const store = await Store.open(disk);
  onTestFinished(() => store.close());
  const documents = new Documents<string>('document');
  const store100kB = (id: number) =>
    store.transact(async (transaction) =>
      documents.put(transaction, String(id), 'x'.repeat(100_000)),
    );
  // Of the 67,108,864 bytes of the disk, this file leaves about 7 million. The 200 documents below
  // have 20 million characters, so the space runs out partway.
  await writeFile(join(disk, 'others'), Buffer.alloc(60_000_000));
  const tries = Array.from({ length: 200 }, (_, id) => id);
  const refused: number[] = [];
  for (const id of tries) await store100kB(id).catch(() => refused.push(id));
  await expect(store100kB(200)).rejects.toThrow('full');
  const lines = log.mock.calls.map(String);
  expect(lines.filter((line) => line.includes('is full'))).toHaveLength(1);
  expect(lines.length).toBeLessThan(4);
  // A refused transaction must leave nothing behind, so none of its documents may be found
  // afterwards.
  for (const id of refused) {
    expect(await store.transact((all) => documents.get(all, String(id)))).toBeNull();
  }
  // The same store stays open: making room must be enough, without a restart.
  await rm(join(disk, 'others'));
  await store100kB(201);
});
