import { cp, mkdtemp, rename, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as sleep } from 'node:timers/promises';
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { features } from '../../server/features';
import { storeSaveAndGive } from '../../server/features/give';
import { storeCards } from '../../server/features/store-cards';
import { type Feature, playerRoute } from '../../server/messages/feature';
import { type GameServer, startServer } from '../../server/start-server';
import { restartAtAddress } from '../../tests/support/restart-at-address';
import { useTunables } from '../../tests/support/tunables';
import { countAsPlay, withoutCountingAsPlay } from '../core/acts';
import { range } from '../core/collections';
import { Entry } from '../core/entry';
import { Logger } from '../core/logger';
import { RandomGenerator } from '../core/random-generator';
import { setupFreshRules } from '../core/setup-rules';
import { clock, host, NetworkError, setHost } from '../engine';
import { fetchNetwork } from '../engine/host/fetch';
import type { Network } from '../engine/host/host';
import { NodeHost } from '../engine/host/node/node-host';
import { runUntil as stepUntil } from '../engine/host/node/until';
import { MemoryTexts } from '../engine/storage/memory';
import { pbMsg } from '../protocol/messages';
import { DefaultBaseURL } from '../protocol/network-defines';
import { NetworkManager } from '../protocol/network-manager';
import type { NetworkResponse } from '../protocol/network-response';
import { tipDialog } from '../protocol/ports';
import { playerFeature, provideLoginResult } from './feature';
import { FunctionsUtils } from './functions-utils';
import { readLoginReply } from './login-result';
import { PlayerManager } from './player-manager';
import { swapRecordWithBackup } from './record-backups';
import { RecordStore } from './record-store';
import { GetType, ResourceType } from './resource-type';
import { type Credentials, credentialsOf, storedLogin } from './stored-login';

const { EnCode, EnMid } = pbMsg;
const { REWARD_TYPE_DIAMOND, REWARD_TYPE_MERGE_ITEM } = pbMsg.EnRewardType;
const GIFT = 1000;

let folder: string;
/** What each device has stored. */
const devices = new Map<string, MemoryTexts>();
let server: GameServer;
/** How many requests the server has answered with a gift. */
let given: number;

const gift: Feature = {
  routes: [
    playerRoute(pbMsg.NcGetStoreCardReward, async (ask, { saveData }) => {
      const change = await storeSaveAndGive(ask, saveData, [
        // Two rows of rewards can contain the same resource or item.
        { type: REWARD_TYPE_DIAMOND, itemId: '', amount: GIFT - 5 },
        { type: REWARD_TYPE_MERGE_ITEM, itemId: '10001', amount: 1 },
        { type: REWARD_TYPE_DIAMOND, itemId: '', amount: 5 },
        { type: REWARD_TYPE_MERGE_ITEM, itemId: '10001', amount: 1 },
      ]);
      given++;
      return [pbMsg.NsGetStoreCardReward.create({ change })];
    }),
  ],
};

const startAt = (port = 0) =>
  startServer({
    port,
    dataDir: folder,
    testing: true,
    features: [...features.filter((one) => one !== storeCards), gift],
  });

async function restartServer(meanwhile = async () => {}): Promise<void> {
  await server.close();
  await meanwhile();
  server = await restartAtAddress(server.address, startAt);
}

const backUpServer = () => restartServer(() => cp(folder, `${folder}.backup`, { recursive: true }));

const restoreServer = () =>
  restartServer(async () => {
    await rm(folder, { recursive: true });
    await rename(`${folder}.backup`, folder);
  });

beforeEach(async () => {
  Logger.divert(() => {});
  folder = await mkdtemp(join(tmpdir(), 'save-'));
  devices.clear();
  useTunables();
  server = await startAt();
  given = 0;
});
afterEach(async () => {
  Entry.instance?.destroy();
  await server.close();
  await rm(folder, { recursive: true, force: true });
  vi.restoreAllMocks();
});

/** The running app. It completes `killAtWrite` writes, and dies in the middle of the next one. */
let app = { isDead: false, isOffline: false, killAtWrite: Number.POSITIVE_INFINITY };

function deviceHost(device: string): NodeHost {
  const own = { isDead: false, isOffline: false, killAtWrite: Number.POSITIVE_INFINITY };
  app = own;
  const stored = devices.get(device) ?? new MemoryTexts();
  devices.set(device, stored);
  const preferences = Object.assign(Object.create(stored), {
    write(key: string, text: string) {
      if (own.isDead) return false;
      if (--own.killAtWrite >= 0) return stored.write(key, text);
      own.isDead = true;
      stored.write(key, text.slice(0, text.length / 2));
      return false;
    },
  });
  const network: Network['request'] = async (request) => {
    if (own.isOffline) throw new NetworkError('offline', request.url);
    const reply = own.isDead ? null : await fetchNetwork.request(request);
    // Once an app has ended, its replies never arrive, not even in the app that was started after
    // it.
    return reply && own === app && !own.isDead ? reply : new Promise(() => {});
  };
  return Object.assign(new NodeHost({ network }), { preferences });
}

async function logIn(known: Credentials | undefined): Promise<NetworkResponse> {
  const { session } = NetworkManager;
  session.configuration.addParamerter('uid', known?.uid);
  session.configuration.addParamerter('token', known?.token);
  const login = session.POST(known ? EnMid.MID_NC_AUTO_LOGIN : EnMid.MID_NC_VISITOR_LOGIN);
  const { response } = await login.sendAsync();
  if (!response) throw new Error('The server has not replied.');
  return response;
}

/** Starts the parts of the game that the record needs. */
async function open(device = 'phone'): Promise<PlayerManager> {
  Entry.instance?.destroy();
  setHost(deviceHost(device));
  NetworkManager.setupDefaultBaseURL(server.address + DefaultBaseURL);
  NetworkManager.registerInterpolators();
  const [known] = storedLogin.readAll().flatMap(credentialsOf);
  const result = readLoginReply(await logIn(known));
  setupFreshRules([playerFeature, provideLoginResult(() => result)]);
  return PlayerManager.instance;
}

const until = (condition: () => unknown) => stepUntil(condition, { step: 0.5 });

const owned = (type: ResourceType) => PlayerManager.instance.userResData.getResourceByType(type);
const diamonds = () => owned(ResourceType.Diamond);

/** Gains the same amount of two resources that are in different areas of the record. */
function play(gain: number): void {
  const { userResData } = PlayerManager.instance;
  userResData.addResource(ResourceType.Diamond, gain, { isNotSaveData: true });
  userResData.addResource(ResourceType.Star, gain);
}

const claim = () =>
  FunctionsUtils.requestServerReward(
    pbMsg.NcGetStoreCardReward.create(),
    EnMid.MID_NC_GET_STORE_CARD_REWARD,
    GetType.Vip,
  );

/**
 * Waits until no request is under way and the server has everything that the device has, or until
 * the app is dead.
 */
const settled = () =>
  until(() => {
    const { store, version } = PlayerManager.instance.userData;
    return app.isDead || (!PlayerManager.requesting && store.facts.base === version);
  });

describe('whatever fails, the player has everything that was gained and given exactly once', () => {
  test.each([1, 2, 3, 4, 5])('in random play with seed %i', async (seed) => {
    const chance = new RandomGenerator(seed);
    const choose = (count: number) => Math.floor(chance.random() * count);
    /**
     * Stars that were gained for certain, and stars that may be lost because the app was killed
     * while it wrote them.
     */
    let gained = 0;
    let perhaps = 0;
    await open();

    const check = () => {
      const stars = owned(ResourceType.Star);
      expect([gained, gained + perhaps]).toContain(stars);
      [gained, perhaps] = [stars, 0];
      expect(PlayerManager.instance.userData.playerData.totalBornStar).toBe(stars);
      expect(diamonds()).toBe(10 + stars + GIFT * given);
      const { unclaimedItemData } = PlayerManager.instance.userData.unclaimedData;
      expect(unclaimedItemData.countOf('10001')).toBe(2 * given);
    };

    for (let step = 0; step < 40; step++) {
      const lost = (['request', 'reply'] as const)[choose(6)];
      if (lost) server.faults.planFault({ lost, times: 1 + choose(3) });
      if (choose(8) === 0) server.faults.planFault({ code: EnCode.CODE_NET_BUSY });
      if (choose(10) === 0) await restartServer();
      if (choose(4) === 0) app.killAtWrite = choose(12);

      const gain = 1 + choose(9);
      if (choose(3) === 0) void claim();
      if (choose(2)) await sleep(choose(4));
      play(gain);
      PlayerManager.forceSync();
      if (app.isDead) perhaps = gain;
      else gained += gain;

      if (choose(3)) await settled();
      if (app.isDead || choose(3) === 0) {
        server.faults.cancelPlanned();
        await open();
      }
      if (!PlayerManager.requesting) check();
    }
    await settled();
  });
});

test('a save that has long waited for a network is sent as soon as the device is online', async () => {
  await open();
  app.isOffline = true;
  play(5);
  PlayerManager.forceSync();
  const began = clock.time;
  await until(() => clock.time > began + 130);
  host().events.emit('online');
  // A new network connection often doesn't work at first.
  await until(() => clock.time > began + 131);
  app.isOffline = false;
  await settled();
  expect(clock.time - began).toBeLessThan(150);
});

test('uploads only what has changed, and nothing if nothing has', async () => {
  await open();
  const sent: (readonly number[])[] = [];
  const post = NetworkManager.session.POST.bind(NetworkManager.session);
  vi.spyOn(NetworkManager.session, 'POST').mockImplementation((id, body) => {
    sent.push((body as pbMsg.NcUserSaveData).validData);
    return post(id, body);
  });
  const choose = (theme: string) => {
    countAsPlay();
    PlayerManager.instance.userData.themeData.currentBoardTheme = theme;
  };
  play(1);
  PlayerManager.sync();
  PlayerManager.sync();
  await settled();
  choose('7');
  PlayerManager.sync();
  await settled();
  // Nothing has changed, so this save must not be sent. Otherwise `sent` would have one entry too
  // many.
  PlayerManager.sync();
  await settled();
  choose('8');
  PlayerManager.sync();
  await settled();
  expect(new Set(sent[0])).toEqual(new Set(range(1, 29)));
  expect(sent.slice(1)).toEqual([
    [1, 18],
    [1, 18],
  ]);
});

test('energy that recovers during a save is uploaded when the app goes into the background', async () => {
  const { userResData } = await open();
  play(1);
  Entry.instance?.startServices();
  PlayerManager.forceSync();
  await settled();
  const post = vi.spyOn(NetworkManager.session, 'POST');
  userResData.minusResource(ResourceType.Power, 50);
  PlayerManager.forceSync();
  await until(() => post.mock.calls.length > 0);
  const before = owned(ResourceType.Power);
  for (let second = 0; second < 200; second++) clock.runFrame(1);
  const energy = owned(ResourceType.Power);
  PlayerManager.forceSync();
  await settled();
  await openElsewhere();
  expect([energy > before, owned(ResourceType.Power)]).toEqual([true, energy]);
});

test('a request without a network soon reports its failure, and its gift arrives when the network is back', async () => {
  await open();
  server.faults.planFault({ lost: 'reply', times: 5 });
  const results: unknown[] = [];
  void claim().then((result) => results.push(result));
  await until(() => results.length > 0);
  expect([results, diamonds()]).toEqual([[null], 10]);
  play(5);
  await settled();
  expect(diamonds()).toBe(15 + GIFT);
});

test('a request soon fails if the connection has gone silent, and its gift arrives later', async () => {
  const { userData } = await open();
  userData.themeData.currentBoardTheme = 'x'.repeat(100_000);
  let endSilence = () => {};
  const silence = new Promise<never>((_, reject) => {
    endSilence = () => reject(new NetworkError('timeout', server.address));
  });
  const line = vi.spyOn(fetchNetwork, 'request').mockReturnValue(silence);
  const begun = clock.time;
  const results: unknown[] = [];
  void claim().then((result) => results.push(result));
  await until(() => results.length > 0);
  expect(clock.time - begun).toBeLessThan(16);
  line.mockRestore();
  endSilence();
  await settled();
  expect([results, diamonds()]).toEqual([[null], 10 + GIFT]);
});

test("a request that is made when the connection is back doesn't fail because of the silence before", async () => {
  await open();
  const line = vi.spyOn(fetchNetwork, 'request');
  const silences: (() => void)[] = [];
  line.mockImplementation(({ url }) => {
    return new Promise((_, reject) => {
      silences.push(() => reject(new NetworkError('timeout', url)));
    });
  });
  play(5);
  PlayerManager.forceSync();
  await until(() => silences.length === 1);
  silences[0]?.();
  await until(() => silences.length === 2);
  line.mockRestore();
  const gift = claim();
  silences[1]?.();
  await settled();
  expect([await gift, diamonds()]).toEqual([expect.anything(), 15 + GIFT]);
});

test('a second claim returns the reply to the first one instead of reporting a refusal', async () => {
  await open();
  const id = EnMid.MID_NC_GET_STORE_CARD_REWARD;
  for (const fate of [
    { lost: 'reply', times: 2 },
    { delay: 0 },
    { code: EnCode.CODE_GOT_REWARD },
  ] as const) {
    server.faults.planFault({ id, ...fate });
  }
  const onFailure = vi.fn();
  const onLate = vi.fn();
  const results: unknown[] = [];
  for (const tries of [1, 2]) {
    const request = pbMsg.NcGetStoreCardReward.create();
    void FunctionsUtils.requestServerReward(request, id, GetType.Vip, onFailure, onLate).then(
      (result) => results.push(result),
    );
    await until(() => results.length === tries);
  }
  expect(results).toEqual([null, expect.anything()]);
  expect([onFailure.mock.calls, onLate.mock.calls, diamonds()]).toEqual([
    [[undefined]],
    [],
    10 + GIFT,
  ]);
});

test('a gift whose reply was lost arrives as soon as another request succeeds', async () => {
  await open();
  server.faults.planFault({ id: EnMid.MID_NC_GET_STORE_CARD_REWARD, lost: 'reply', times: 2 });
  const results: unknown[] = [];
  void claim().then((result) => results.push(result));
  await until(() => results.length > 0);
  play(5);
  await NetworkManager.session.POST(EnMid.MID_NC_EMAIL_LIST).sendAsync();
  // The clock stands still, so the pause before the next attempt can't end on its own.
  await stepUntil(() => diamonds() === 15 + GIFT, { step: 0 });
});

test("a gift whose reply has arrived isn't paid again at the next start, even if no save followed", async () => {
  await open();
  server.faults.planFault({ id: EnMid.MID_NC_USER_SAVE_DATA, lost: 'request', times: 99 });
  await claim();
  play(5);
  PlayerManager.forceSync();
  server.faults.cancelPlanned();
  await open();
  expect(diamonds()).toBe(15 + GIFT);
});

test('what the game changes in response to a reply reaches the server, too', async () => {
  await open();
  const body = pbMsg.NcUserSaveData.create();
  await PlayerManager.request({
    id: EnMid.MID_NC_USER_SAVE_DATA,
    body,
    attach: (save) => Object.assign(body, save),
    applyReply() {
      PlayerManager.instance.userData.themeData.currentBoardTheme = '7';
      return null;
    },
  });
  await settled();
  const { userData } = await openElsewhere();
  expect(userData.themeData.currentBoardTheme).toBe('7');
});

/** Opens the game on a second device, which only knows the login. */
function openElsewhere(): Promise<PlayerManager> {
  const login = storedLogin.read();
  setHost(deviceHost('tablet'));
  if (login) storedLogin.store(login);
  return open('tablet');
}

describe('one player on two devices', () => {
  /**
   * Plays as many rounds as `saves` says. In each round, calls `act` and then saves. With
   * `isOffline`, the server gets none of the saves.
   */
  async function playOn(
    saves: number,
    gain: number,
    isOffline = false,
    act = () => play(gain),
  ): Promise<void> {
    app.isOffline = isOffline;
    for (let save = 0; save < saves; save++) {
      act();
      PlayerManager.forceSync();
      await (isOffline ? sleep(0) : settled());
    }
    app.isOffline = false;
  }

  test('keeps what was played offline if the other device was only opened', async () => {
    await open();
    await playOn(1, 1);
    await playOn(9, 100, true);
    await openElsewhere();
    await playOn(1, 0);
    expect(diamonds()).toBe(11);
    await open();
    expect(diamonds()).toBe(911);
    await settled();
    await open('tablet');
    expect(diamonds()).toBe(911);
  });

  test('keeps what was played offline if only prizes were claimed on the other device', async () => {
    await open();
    await playOn(1, 1);
    await playOn(1, 100, true);
    await openElsewhere();
    for (let prize = 0; prize < 3; prize++) await claim();
    await settled();
    // The prizes arrive by mail.
    await open();
    expect(diamonds()).toBe(111);
  });

  test('continues with the copy that has more saves, and can restore the other one', async () => {
    await open();
    await playOn(1, 1);
    await playOn(2, 100, true);
    await openElsewhere();
    await playOn(9, 2);
    // Then the game is only left open on the tablet, without a network.
    await playOn(9, 1, true, () => withoutCountingAsPlay(() => play(1)));
    await open();
    expect([diamonds(), PlayerManager.instance.userData.verdict]).toEqual([29, 'parted']);
    await playOn(1, 1);
    for (const expected of [211, 30]) {
      await open();
      PlayerManager.instance.stopAllSaving();
      expect(swapRecordWithBackup()).toBe(true);
      for (const device of ['phone', 'tablet']) {
        await open(device);
        await settled();
        expect(diamonds()).toBe(expected);
      }
    }
  });

  test('can restore the replaced record even if the device was full at the time', async () => {
    await open();
    await playOn(1, 1);
    await playOn(2, 100, true);
    await openElsewhere();
    await playOn(9, 2);
    const write = vi.spyOn(devices.get('phone') as MemoryTexts, 'write').mockReturnValue(false);
    await open();
    await playOn(1, 1);
    write.mockRestore();
    await open();
    expect([diamonds(), PlayerManager.instance.userData.verdict]).toEqual([30, 'parted']);
    PlayerManager.instance.stopAllSaving();
    expect(swapRecordWithBackup()).toBe(true);
    await open();
    expect(diamonds()).toBe(211);
  });

  test('continues with a short play elsewhere, however long the game was left open here', async () => {
    const { userResData, userData } = await open();
    await playOn(1, 1);
    Entry.instance?.startServices();
    userResData.minusResource(ResourceType.Power, 50);
    await playOn(1, 0);
    const { version } = userData;
    for (let second = 0; second < 3600; second++) clock.runFrame(1);
    expect([owned(ResourceType.Power), userData.version]).toEqual([80, version]);
    await openElsewhere();
    await playOn(1, 100);
    await open();
    expect([diamonds(), PlayerManager.instance.userData.verdict]).toEqual([111, 'behind']);
  });

  test('has the same record on both devices if each has saved equally often', async () => {
    await open();
    await playOn(1, 1);
    await playOn(1, 100, true);
    const { version } = PlayerManager.instance.userData;
    await openElsewhere();
    while (PlayerManager.instance.userData.version < version) await playOn(1, 2);
    for (const device of ['phone', 'tablet']) {
      await open(device);
      expect(diamonds()).toBe(111);
      await settled();
    }
  });

  test.each(['phone', 'tablet'])(
    'loses nothing if the server is restored from a backup: last played on the %s',
    async (last) => {
      await open();
      await playOn(1, 1);
      await openElsewhere();
      await playOn(1, 1);
      await backUpServer();
      await open(last);
      await playOn(3, 100);
      await restoreServer();
      await open(last);
      expect(diamonds()).toBe(312);
      await settled();
      await open(last === 'phone' ? 'tablet' : 'phone');
      expect(diamonds()).toBe(312);
    },
  );

  test('finds everything on the second device after an open game has reached a restored server', async () => {
    const { userData } = await open();
    await playOn(1, 1);
    await backUpServer();
    await playOn(1, 0, false, () => {
      countAsPlay();
      userData.themeData.currentBoardTheme = '7';
    });
    await restoreServer();
    await playOn(1, 100);
    const { themeData } = (await openElsewhere()).userData;
    expect([diamonds(), themeData.currentBoardTheme]).toEqual([111, '7']);
  });

  test.each([
    [
      'continues with the record',
      () => {
        const store = new RecordStore();
        store.write(store.read());
      },
    ],
    ['has made another guest', () => storedLogin.store({ uid: '1', token: 'new' })],
  ])('notices at once that another window %s, even without a network', async (_, openWindow) => {
    const tip = vi.spyOn(tipDialog, 'show').mockReturnValue(true);
    await open();
    openWindow();
    await playOn(3, 5, true);
    expect(tip.mock.calls).toMatchObject([[{ text: 'logged_in_elsewhere' }]]);
  });

  test("can't play on a device after logging in on another one", async () => {
    const tip = vi.spyOn(tipDialog, 'show').mockReturnValue(true);
    await open();
    const { session } = NetworkManager;
    // Another device logs in while this one plays.
    await session.POST(EnMid.MID_NC_AUTO_LOGIN).sendAsync();
    PlayerManager.forceSync();
    await until(() => tip.mock.calls.length > 0);
    expect(await claim()).toBeNull();
    const { userData } = PlayerManager.instance;
    const { version } = userData;
    // However long the notice stays open, this copy's version must not rise. Otherwise, this copy
    // would count as newer than the other device's copy.
    for (let second = 0; second < 5; second++) {
      userData.resData.addResource(ResourceType.Power, 1);
      clock.runFrame(1.1);
    }
    expect(userData.version).toBe(version);
  });

  test('is told that the account was deleted on another device', async () => {
    const tip = vi.spyOn(tipDialog, 'show').mockReturnValue(true);
    await open();
    await NetworkManager.session.POST(EnMid.MID_NC_ACCOUNT_UNREGISTER).sendAsync();
    PlayerManager.forceSync();
    await until(() => tip.mock.calls.length > 0);
    expect(tip.mock.calls).toMatchObject([[{ text: 'account_unknown' }]]);
  });
});

test('another player on the same device starts without anything from the previous one', async () => {
  await open();
  play(5);
  PlayerManager.forceSync();
  await settled();
  storedLogin.forget(storedLogin.read()?.uid ?? '');
  await open();
  expect([diamonds(), PlayerManager.instance.userData.version]).toEqual([10, 0]);
});

test('a save reports that the device refused it, and is repeated as soon as possible', async () => {
  await open();
  server.faults.planFault({ lost: 'request', times: 99 });
  const write = vi.spyOn(host().preferences, 'write').mockReturnValue(false);
  play(5);
  expect(PlayerManager.synchronizeUserData()).toBe(false);
  write.mockRestore();
  for (let frame = 0; frame < 11; frame++) clock.runFrame(0.1);
  Entry.instance?.destroy();
  server.faults.cancelPlanned();
  await open();
  expect([diamonds(), PlayerManager.synchronizeUserData()]).toEqual([15, true]);
});

test("if the browser's storage is deleted while the game is open, the next save stores the player again", async () => {
  await open();
  play(5);
  PlayerManager.forceSync();
  await settled();
  const { preferences } = host();
  for (const key of preferences.keys()) preferences.remove(key);
  app.isOffline = true;
  play(5);
  PlayerManager.forceSync();
  await open();
  expect([diamonds(), owned(ResourceType.Star)]).toEqual([20, 10]);
});

test.each(['since the claim', 'since its first save'])(
  "a gift isn't lost if its reply never arrives and the device was full: %s",
  async (since) => {
    await open();
    const fill = () => vi.spyOn(host().preferences, 'write').mockReturnValue(false);
    let write = since === 'since the claim' ? null : fill();
    PlayerManager.forceSync();
    await settled();
    server.faults.planFault({ lost: 'reply', times: 99 });
    write ??= fill();
    void claim();
    await until(() => given > 0);
    write.mockRestore();
    play(5);
    expect(PlayerManager.synchronizeUserData()).toBe(true);
    app.isDead = true;
    server.faults.cancelPlanned();
    await open();
    const { verdict } = PlayerManager.instance.userData;
    expect([diamonds(), verdict]).toEqual([15 + GIFT, 'lost reply']);
  },
);

test('a device that has been full since a request takes over everything that the server has, not just a part', async () => {
  await open();
  server.faults.planFault({ lost: 'reply' });
  void claim();
  await sleep(20);
  vi.spyOn(PlayerManager.instance.userData.store, 'write').mockReturnValue(false);
  await settled();
  PlayerManager.instance.userData.themeData.currentBoardTheme = '7';
  play(5);
  PlayerManager.forceSync();
  await settled();
  await open();
  const { themeData } = PlayerManager.instance.userData;
  expect([diamonds(), themeData.currentBoardTheme]).toEqual([15 + GIFT, '7']);
});

test('after an update of the server, an open game is asked to load the new version', async () => {
  const tip = vi.spyOn(tipDialog, 'show').mockReturnValue(true);
  await open();
  server.faults.planFault({ code: EnCode.CODE_INVALID_PB_VERSION, times: 99 });
  const began = clock.time;
  play(5);
  await until(() => PlayerManager.forceSync() && clock.time > began + 60);
  expect(tip.mock.calls).toMatchObject([[{ text: 'net_game_update' }]]);
  server.faults.cancelPlanned();
  await open();
  expect(diamonds()).toBe(15);
});

test.each([
  ['a record', 600_000],
  ['a request', 900_000],
])('%s above the size limit: the player is told once, and loses nothing', async (_, length) => {
  const tip = vi.spyOn(tipDialog, 'show').mockReturnValue(true);
  const { userData } = await open();
  userData.themeData.currentBoardTheme = 'x'.repeat(length);
  play(5);
  await until(() => PlayerManager.forceSync() && tip.mock.calls.length > 0);
  expect(await claim()).toBeNull();
  expect(tip.mock.calls).toMatchObject([[{ text: 'save_refused' }]]);
  userData.themeData.currentBoardTheme = '7';
  PlayerManager.forceSync();
  await settled();
  await open();
  expect(diamonds()).toBe(15);
});

test("a faulty record doesn't replace a good one, and the player can return to the good one", async () => {
  const tip = vi.spyOn(tipDialog, 'show').mockReturnValue(true);
  const player = await open();
  player.userData.playerData.level = Number.NaN;
  play(5);
  expect(PlayerManager.forceSync()).toBe(false);
  expect(await claim()).toBeNull();
  for (let frame = 0; frame < 50; frame++) clock.runFrame(0.1);
  expect(tip).toHaveBeenCalledOnce();
  await open();
  expect(diamonds()).toBe(10);
});
