/*
 * Runs the client's login task against a game server that keeps its players in a temporary
 * directory. Each test begins with an empty directory and cleared preferences, while the view
 * harness and the log diversion stay for the whole run. `logIn` plays the part of a new start of
 * the game, so a test sets up its situation between two calls: it restarts or restores the server,
 * plans faults, or changes what the device has stored. What the player would see is read from the
 * labels on the stage.
 */
import { cp, mkdtemp, rename, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, afterEach, beforeAll, beforeEach, describe, expect, it, vi } from 'vitest';
import { type GameServer, startServer } from '../../../server/start-server';
import { Store } from '../../../server/store/store';
import { restartAtAddress } from '../../../tests/support/restart-at-address';
import { AssetBundleInfoChecker } from '../../core/assets/asset-bundle-info-checker';
import { AssetsManager } from '../../core/assets/assets-manager';
import { Entry } from '../../core/entry';
import { UserType } from '../../core/game-enum';
import { i18nManager, Language } from '../../core/i18n-manager';
import { Logger } from '../../core/logger';
import { startHooks } from '../../core/ports';
import { PrefUtils } from '../../core/pref-utils';
import { clock, host, Label, stage, timers } from '../../engine';
import { runUntil } from '../../engine/host/node/until';
import type { LoginResult } from '../../player/login-result';
import { DataKeys, encodeArea } from '../../player/record-areas';
import { switchToRecordOf } from '../../player/record-backups';
import { RecordStore } from '../../player/record-store';
import { storedLogin } from '../../player/stored-login';
import { toBase64 } from '../../protocol/base64';
import { pbMsg } from '../../protocol/messages';
import { DefaultBaseURL } from '../../protocol/network-defines';
import { NetworkManager } from '../../protocol/network-manager';
import { NetworkResponse } from '../../protocol/network-response';
import { tipDialog } from '../../protocol/ports';
import { ViewHarness } from '../../ui/view-harness';
import { platformFeature } from '../feature';
import { LoginTipsViewController } from '../front/login-tips-view-controller';
import { SDKManager } from '../sdk-manager';
import { LoginTask } from './login-task';

const { EnCode, EnMid } = pbMsg;

let dataDir: string;
let server: GameServer;
let harness: ViewHarness;
/**
 * Result of the latest login that succeeded, for tests that need more than the user that `logIn`
 * returns. A failed login leaves the older result here.
 */
let result: LoginResult;
let logged: string[] = [];

/**
 * Port 0 lets the system pick a free port, so the address can change with each start. `dataDir` is
 * read at the time of the call, so a restart within a test finds the same players again.
 */
const start = (port = 0) => startServer({ port, dataDir, testing: true });

beforeAll(async () => {
  Logger.divert((_line, parts) => logged.push(JSON.stringify(parts)));
  harness = await ViewHarness.create((path) =>
    AssetsManager.instance.loadAssetAsync(path, 'prefab'),
  );
  await AssetBundleInfoChecker.start();
  await harness.start(platformFeature);
  // The text of this label is nothing but its placeholder, so the ban test can compare the bare
  // countdown, such as 00:06.
  await i18nManager.setupLanguage(Language.zh, async () => ({ tishi_zuobifengjin: '&0' }));
  SDKManager.setup();
});
afterAll(() => harness.destroy());

beforeEach(async () => {
  logged = [];
  PrefUtils.clearAll();
  dataDir = await mkdtemp(join(tmpdir(), 'players-'));
  server = await start();
});
afterEach(async () => {
  vi.restoreAllMocks();
  await server.close();
  await rm(dataDir, { recursive: true, force: true });
});

/** Logs in as at a new start of the game: only what the device has stored is left. */
async function logIn(task = new LoginTask()): Promise<pbMsg.NsUserLogin> {
  // Set anew for each login, because a restarted server may listen on another port.
  NetworkManager.setupDefaultBaseURL(server.address + DefaultBaseURL);
  let isOver = false;
  const work = task.run().finally(() => {
    isOver = true;
  });
  // Waits until `work` has ended, even if it fails. The next line then passes the failure on to the
  // caller.
  await Promise.allSettled([work, runUntil(() => isOver)]);
  result = await work;
  return result.user as pbMsg.NsUserLogin;
}

/**
 * Returns the store's keys of all players that the server has created. The server is restarted for
 * this, because the store can be opened only once.
 */
async function readCreatedPlayers(): Promise<string[]> {
  await server.close();
  const store = await Store.open(dataDir);
  const keys = [...(await store.transact((all) => all.readAll('player!'))).keys()];
  await store.close();
  server = await start();
  // The prefix can match several keys of one player. Keeping one kind of key makes the length of
  // the list the number of players.
  return keys.filter((key) => key.endsWith('!account'));
}

/** Returns the text of a dialog's label, or null if the label isn't shown. */
function textOf(name: string): string | null {
  for (const node of stage.root.walk()) {
    // A node under a hidden parent counts as not shown. A shown node without a label gives an
    // empty text, which differs from null.
    if (node.name === name && node.activeInHierarchy) return node.getComponent(Label)?.string ?? '';
  }
  return null;
}

describe('the login', () => {
  it('creates a guest at the first start, and logs the same guest in at the next', async () => {
    const first = await logIn();
    expect(first.isNew).toBe(true);
    expect(result.userType).toBe(UserType.Guest);
    const second = await logIn();
    expect(second).toMatchObject({ uid: first.uid, isNew: false });
    expect(result.userData).toBeInstanceOf(pbMsg.NsUserData);
    const { uid, token, recoveryToken } = second;
    expect(storedLogin.read()).toEqual({ uid, token, recoveryToken });
    const secrets = [token, recoveryToken];
    // `logged` was emptied before this test, so it covers both logins. Neither token may appear in
    // any line.
    expect(logged.filter((line) => secrets.some((one) => line.includes(one)))).toEqual([]);
  });

  it('fails while the server is down, and creates only one guest over all attempts', async () => {
    await server.close();
    const task = new LoginTask();
    await expect(logIn(task)).rejects.toThrow('XMLHttpRequest');
    server = await restartAtAddress(server.address, start);
    server.faults.planFault({ id: EnMid.MID_NC_VISITOR_LOGIN, lost: 'reply', times: 3 });
    // The task that failed before runs again here, and three replies to the guest login get lost
    // on the way. The count below shows that the repeated requests led to one player.
    expect(await logIn(task)).toMatchObject({ isNew: true, uid: storedLogin.read()?.uid });
    expect(await readCreatedPlayers()).toHaveLength(1);
  });

  it('tries again if the reply names no player', async () => {
    const { uid } = await logIn();
    const parse = NetworkResponse.parseMessage;
    // Empties the first reply only. Later replies go through the real parser, so a second attempt
    // can succeed.
    vi.spyOn(NetworkResponse, 'parseMessage').mockImplementationOnce((id, message) =>
      parse(id, pbMsg.NsMessage.create({ ...message, bodies: [] })),
    );
    expect(await logIn()).toMatchObject({ uid });
  });

  it('uses the previous login if the stored token is damaged', async () => {
    const { uid } = await logIn();
    storedLogin.store({ uid, token: 'damaged' });
    expect(await logIn()).toMatchObject({ uid, isNew: false });
  });

  it('logs the same player in after the server was restored from a backup, even from one without this player', async () => {
    /** Runs `meanwhile`, and then restores the server to the state that it had before. */
    const restoreAfter = async (meanwhile: () => Promise<unknown>) => {
      await server.close();
      // The copy lies outside `dataDir`, because that directory is deleted before the copy takes
      // its place. A rename can't replace a directory that still has files in it.
      const backup = await mkdtemp(join(tmpdir(), 'backup-'));
      await cp(dataDir, backup, { recursive: true });
      server = await start();
      await meanwhile();
      await server.close();
      await rm(dataDir, { recursive: true });
      await rename(backup, dataDir);
      server = await start();
    };
    const first = await logIn();
    await restoreAfter(async () => {
      // The restored server knows nothing of these three logins, while the device keeps what they
      // stored.
      for (let starts = 0; starts < 3; starts++) await logIn();
    });
    expect(await logIn()).toMatchObject({ uid: first.uid, isNew: false });
    let second = first;
    await restoreAfter(async () => {
      // Without its preferences the device looks new, so this login creates a second guest, whom
      // the backup doesn't contain.
      PrefUtils.clearAll();
      second = await logIn();
    });
    expect(second.uid).not.toBe(first.uid);
    expect(await logIn()).toMatchObject({ uid: second.uid, isNew: false });
    // The player keeps their id, but the server has no record of them any more, so the record
    // begins again at version 0.
    expect(result.userData?.version).toBe(0);
  });

  it('ignores a refusal in a reply to another request', async () => {
    const { uid } = await logIn();
    const bodies = [{ mid: EnMid.MID_NC_AUTO_LOGIN, code: EnCode.CODE_INVALID_TOKEN }];
    const foreign = toBase64(pbMsg.NsMessage.encode({ msgId: '0'.repeat(32), bodies }));
    const send = vi.spyOn(host().network, 'request');
    // Replaces one answer of the network. The message id in it belongs to no request of this
    // login, so the refusal must not make the client give up its stored login.
    send.mockResolvedValueOnce({ status: 200, bytes: Buffer.from(foreign) });
    expect(await logIn()).toMatchObject({ uid, isNew: false });
  });

  it('finds the guest and their unsent progress again, after a start with another server store in between', async () => {
    const play = (userId: string, level: number) => {
      const store = new RecordStore();
      // Must come before the write, so that the level lands in the record of this player and not
      // in that of the one before.
      switchToRecordOf(store, DataKeys, userId);
      store.write(new Map([['playerData', encodeArea('playerData', { userId, level })]]));
    };
    const { uid } = await logIn();
    play(uid, 7);
    await server.close();
    // Another data directory makes this a server that has never seen the guest. It lies inside
    // `dataDir`, so the cleanup after the test removes it too.
    server = await startServer({ port: 0, dataDir: join(dataDir, 'wrong') });
    const stranger = await logIn();
    expect(stranger.isNew).toBe(true);
    play(stranger.uid, 1);
    await server.close();
    server = await start();
    expect(await logIn()).toMatchObject({ uid, isNew: false });
    // Level 7 was written on the device alone, so it can come neither from the server nor from the
    // stranger's record, which has level 1.
    expect(LoginTask.userData.level).toBe(7);
  });

  it("finds the guest again, and warns them, if the device's storage is full from the first visit", async () => {
    // Every write to the preferences now reports failure, as with full storage, so the login has
    // to survive in a file.
    vi.spyOn(host().preferences, 'write').mockReturnValue(false);
    const showTip = vi.spyOn(tipDialog, 'show').mockReturnValue(true);
    const { uid } = await logIn();
    startHooks.warmUp.emit();
    expect(showTip).toHaveBeenCalledOnce();
    expect(await logIn()).toMatchObject({ uid, isNew: false });
    // The next test would otherwise find this guest's login in the file.
    await host().files.remove('login.json');
  });

  it.each([
    [EnCode.CODE_ACCOUNT_IS_BAN, 'UI_account_disabled', 'ask the lane'],
    [EnCode.CODE_INVALID_PB_VERSION, 'UI_pb_version_low', null],
    [EnCode.CODE_SYSTEM_ERROR, 'UI_login_internet_error', null],
    // The server also answers this if the player's record is damaged. The player must not become a
    // new guest then.
    [EnCode.CODE_NET_BUSY, 'UI_login_internet_error', null],
  ])('shows why the login fails with code %i, until a login succeeds', async (code, hint, uid) => {
    // There are enough refusals to outlast repeated attempts within one login. Where the table has
    // no text for the player, the server still sends one, and the check below shows that it stays
    // hidden.
    server.faults.planFault({ code, text: uid ?? 'reason', times: 99 });
    await expect(logIn()).rejects.toThrow();
    await runUntil(() => textOf('hint') !== null);
    expect([textOf('hint'), textOf('uid')]).toEqual([hint, uid]);
    server.faults.cancelPlanned();
    // Begins to wait for the button before it is tapped. The promise settles through the tap.
    const again = Entry.require(LoginTipsViewController).tryShowUntilRetry();
    harness.screen.wait(0.3);
    harness.finger.tap('again_btn');
    await again;
    await logIn();
    await runUntil(() => textOf('hint') === null);
  });

  it('shows the countdown of a ban, and then logs the player in', async () => {
    server.faults.planFault({ code: EnCode.CODE_ACCOUNT_AUTO_BAN, text: '12345_6' });
    const said = new Set<string | null>();
    // Samples twice per second, so that no second of the countdown is missed. The set drops
    // repeats and keeps the order in which the texts first appeared.
    const watch = timers.loop(0, 0.5, () => said.add(textOf('hint')));
    const began = clock.time;
    expect((await logIn()).isNew).toBe(true);
    timers.cancel(watch);
    expect(clock.time - began).toBeGreaterThan(6);
    await runUntil(() => textOf('hint') === null);
    // The first entry is what the label showed before the countdown, so the comparison begins at
    // the second. The 6 at the end of the planned text gives 00:06, 00:05, 00:04.
    expect([...said].slice(1, 4)).toEqual(['00:06', '00:05', '00:04']);
  });

  it('shows a banned player their id if the server says nothing else', async () => {
    const { uid } = await logIn();
    server.faults.planFault({ code: EnCode.CODE_ACCOUNT_AUTO_BAN });
    const named = new Set<string | null>();
    const watch = timers.loop(0, 0.5, () => named.add(textOf('uid')));
    await logIn();
    timers.cancel(watch);
    // The label is hidden at first and then shows the id. Any other text in between would add a
    // third entry.
    expect([...named]).toEqual([null, uid]);
  });
});
