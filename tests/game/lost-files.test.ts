import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { hostStartPicture } from '../../src/app/ports';
import { AssetsManager } from '../../src/core/assets/assets-manager';
import { binaryToString } from '../../src/core/collections';
import { EventManager } from '../../src/core/event-manager';
import { FrameworkEvent } from '../../src/core/framework-enum';
import { PrefUtils } from '../../src/core/pref-utils';
import { stubSlot } from '../../src/core/stub-port';
import { TickManager } from '../../src/core/tick-manager';
import { TipsManager } from '../../src/core/tips-manager';
import { bundles, clock, Node, Skeleton, stage, strayTaps } from '../../src/engine';
import { RewardAdSpot } from '../../src/platform/ads/ad-define';
import { adWindows } from '../../src/platform/ads/ports';
import { watchVideo } from '../../src/platform/ads/watch-video';
import { PrivacyAgreedKey } from '../../src/platform/consent';
import { PlayerManager } from '../../src/player/player-manager';
import { GetType, ResourceType } from '../../src/player/resource-type';
import { storedLogin } from '../../src/player/stored-login';
import { pbMsg } from '../../src/protocol/messages';
import { DefaultBaseURL } from '../../src/protocol/network-defines';
import { TaskNPC } from '../../src/tasks/order-cards/task-npc';
import { LoadingManager } from '../../src/ui';
import { type FileFault, fileFaults } from '../support/file-faults';
import { GameRun } from './start-game';

let run: GameRun;
/** The page's own picture offers to try again. */
let isPageAsking: boolean;

beforeEach(async () => {
  run = await GameRun.start();
  isPageAsking = false;
  const waitForRetry = () => {
    isPageAsking = true;
    return new Promise<void>(() => {});
  };
  stubSlot(hostStartPicture, { waitForRetry });
  await emptyDevice();
});
afterEach(async () => {
  fileFaults.clear();
  await run.close();
});

/** What was downloaded is gone: browsers tidy up. */
async function emptyDevice(): Promise<void> {
  const { files } = run.screen.host;
  for (const path of await files.list('')) await files.remove(path);
}

/** Starts the game anew, and says where the player stands when the start has come to its end. */
async function start(): Promise<string> {
  await run.launch();
  const began = clock.time;
  let end = '';
  await run.runUntil(() => {
    if (run.game) end = 'in the game';
    else if (run.find('again_btn')) end = 'asked to try again';
    else if (isPageAsking) end = 'asked by the page';
    else if (clock.time - began > 60) end = 'without a word';
    return end;
  });
  return end;
}

test.each<[file: string, fault: FileFault, end: string]>([
  ['bundle_build', 'silent', 'asked by the page'],
  ['bundle_infos', 'cut', 'asked by the page'],
  ['gameassets_common5', 'silent', 'asked by the page'],
  ['gameassets_config', { after: 70 }, 'asked to try again'],
  ['remote_merge_init', 'silent', 'in the game'],
  ['views_main', 'absent', 'asked to try again'],
  ['views_main', 'damaged', 'in the game'],
  ['gameassets_fonts', 'silent', 'in the game'],
  ['remote_audio_main', 'cut', 'in the game'],
])('a start whose %s is %o ends within a minute', async (file, fault, end) => {
  fileFaults.set(file, fault);
  expect(await start()).toBe(end);
  if (end !== 'asked to try again') return;
  fileFaults.clear();
  run.screen.wait(0.5);
  run.finger.tap('again_btn');
  await run.runUntil(() => run.game);
});

/** The server has many newer builds, and no longer the files of this one that match. */
async function outlive(files: RegExp) {
  const { host } = run.screen;
  const [line] = await Promise.all([host.readPackaged('bundle_build.txt'), emptyDevice()]);
  const newer = binaryToString(line.bytes).replace(/\|\d{13}\|/, '|9999999999999|');
  const read = host.readPackaged.bind(host);
  vi.spyOn(host, 'readPackaged').mockImplementation(async (path, request) =>
    path === 'bundle_build.txt' && request?.bypassCaches
      ? { status: 200, bytes: new TextEncoder().encode(newer) }
      : read(path, request),
  );
  fileFaults.set(files, 'absent');
  const restart = vi.spyOn(host.device, 'restart').mockImplementation(() => {});
  onTestFinished(() => void vi.restoreAllMocks());
  return restart;
}

test('a game that has outlived its files offers the newer one, and saves before it goes', async () => {
  await run.open();
  const restart = await outlive(/views_store/);
  const diamonds = () => PlayerManager.instance.userResData.getResourceByType(ResourceType.Diamond);
  run.finger.tap('top_layout/store');
  await run.runUntilShown('common_view');
  expect(TipsManager.instance.isShowingTips).toBe(false);
  PlayerManager.instance.userResData.addResource(ResourceType.Diamond, 7, GetType.None);
  const owned = diamonds();
  // What the server lacks by then it never gets.
  const { faults } = run.server;
  restart.mockImplementation(() =>
    faults.add({ id: pbMsg.EnMid.MID_NC_USER_SAVE_DATA, lost: 'request', times: 999 }),
  );
  run.finger.tap('common_view/panel/green_btn');
  await run.runUntil(() => restart.mock.calls.length > 0);

  const login = storedLogin.read();
  await run.switchDevice('tablet');
  vi.restoreAllMocks();
  fileFaults.clear();
  PrefUtils.setBool(PrivacyAgreedKey, true);
  if (login) storedLogin.store(login);
  await run.open();
  expect(diamonds()).toBe(owned);
});

test('a start that has outlived its files begins anew by itself', async () => {
  const restart = await outlive(/views_main/);
  await run.launch();
  await run.runUntil(() => restart.mock.calls.length > 0);
  expect([run.find('again_btn'), isPageAsking]).toEqual([null, false]);
});

test('who has the room before the board has come gets there as soon as the line is back', async () => {
  fileFaults.set('remote_merge_init', 'silent');
  expect(await start()).toBe('in the game');
  run.finger.tap('items/board');
  await run.runUntil(() => run.find('again_btn'));
  fileFaults.clear();
  run.screen.wait(1);
  run.finger.tap('again_btn');
  await run.runUntil(() => !run.find('again_btn'));
  run.screen.wait(2);
  if (!run.find('board_view')) run.finger.tap('items/board');
  await run.runUntilShown('board_view');
});

test.each(['lost', 'silent'] as const)(
  'on a line that is %s the player sees a picture while the game starts, and then the question',
  async (fault) => {
    let isCovered = true;
    const cover = (isIt: boolean) => () => {
      isCovered = isIt;
    };
    stubSlot(hostStartPicture, { maxSeconds: 6, hide: cover(false), show: cover(true) });
    fileFaults.set('gameassets_loading', fault);
    fileFaults.set(DefaultBaseURL, fault);
    await run.launch();
    /** Seconds in which the screen was empty, or the first picture lay over the question. */
    let blind = 0;
    const look = (delta: number) => {
      const isAsked = run.find('login_tips_view') !== null;
      if (isAsked === isCovered && !run.find('main_scene')) blind += delta;
    };
    clock.on('motion', look);
    onTestFinished(() => void clock.off('motion', look));
    for (let retries = 0; retries < 2; retries++) {
      await run.runUntil(() => run.find('again_btn') && !isCovered);
      run.finger.tap('again_btn');
      await run.runUntil(() => !run.find('again_btn'));
    }
    fileFaults.clear();
    await run.runUntil(() => run.game);
    expect(blind).toBeLessThan(4);
  },
);

test.each(['lost', 'cut'] as const)(
  'a font that is %s in a short break of the line keeps nobody waiting, and comes later',
  async (fault) => {
    fileFaults.set('gameassets_fonts', fault);
    const began = clock.time;
    expect(await start()).toBe('in the game');
    expect(clock.time - began).toBeLessThan(8);
    fileFaults.clear();
    await run.runUntil(() => bundles.get('gameassets_fonts')?.getLoaded('lane-text', 'font'));
  },
);

test('what will soon be opened is brought after a tunnel, too', async () => {
  fileFaults.set('remote_views_store', 'lost');
  const views = ['reward2', 'buildroom'].map((name) => `gameassets_views_${name}`);
  for (const bundle of views) fileFaults.set(bundle, 'lost');
  expect(await start()).toBe('in the game');
  const end = clock.time + 40;
  await run.runUntil(() => clock.time >= end);
  fileFaults.clear();
  await run.runUntil(() => AssetsManager.instance.isAssetBundleLoaded('remote/-views/store/store'));
  await run.runUntil(() => views.every((bundle) => bundles.get(bundle)));
});

test('the sign that the game waits comes also when its picture was out of reach at the start', async () => {
  fileFaults.set('gameassets_views_common', 'lost');
  expect(await start()).toBe('in the game');
  const waiting = LoadingManager.instance.showLoading();
  run.screen.wait(1);
  fileFaults.clear();
  await run.runUntil(() => run.find('waiting/hourglass'));
  // One wait after another is one to the player.
  LoadingManager.instance.hideLoading(waiting);
  LoadingManager.instance.showLoading();
  run.screen.wait(0.1);
  await run.runUntil(() => run.find('waiting'));
  expect(run.find('waiting/hourglass')).toBeTruthy();
});

test('who orders in a tunnel comes after it, in place of the first npc', async () => {
  await run.open();
  const node = new Node('npc');
  node.parent = stage.root;
  onTestFinished(() => node.destroy());
  const skeleton = node.addComponent(Skeleton);
  fileFaults.set('remote_tasknpcspine', 'lost');
  void new TaskNPC(skeleton).show('NPC2', 1);
  await run.runUntil(() => skeleton.data);
  const standIn = skeleton.data;
  fileFaults.clear();
  await run.runUntil(() => skeleton.data !== standIn);
  expect(skeleton.animation).toBe('Show');
});

test('files that never come hold others up for a quarter of a minute', async () => {
  const assets = AssetsManager.instance;
  const folders = [
    'cup/cuplist',
    'views/giftpack',
    'views/power',
    'card/singlecard',
    'views/boardorder',
  ];
  const names = folders.map((folder) => `remote_${folder.replace('/', '_')}`);
  fileFaults.set(new RegExp(names.join('|')), 'silent');
  for (const folder of folders) assets.preloadAssetBundle(`remote/-${folder}`).catch(() => {});
  run.screen.wait(0);
  const began = clock.time;
  let isThere = false;
  void assets.preloadAssetBundle('remote/-views/doublebet').then(() => {
    isThere = true;
  });
  await run.runUntil(() => isThere);
  expect(fileFaults.hitCount).toBeGreaterThanOrEqual(5);
  expect(clock.time - began).toBeLessThan(15);
});

test('of two windows that were tapped on a slow line, only the one comes that was tapped last', async () => {
  await run.open();
  const opened: string[] = [];
  EventManager.instance.addListener(FrameworkEvent.OpenView, (name: string) => opened.push(name));
  for (const [entrance, after] of [
    ['top_layout/store', 2],
    ['top_layout/power_layer', 4],
  ] as const) {
    fileFaults.set('remote_views', { after });
    run.finger.tap(entrance);
    run.screen.wait(0.3);
  }
  await run.runUntil(() => opened.length > 0);
  run.screen.wait(5);
  expect(opened).toEqual(['PlusPowerView']);
});

test('a thumb that taps on until a slow window comes does not close it', async () => {
  const [entrance, view] = ['top_layout/power_layer', 'plus_power_view'];
  await run.open();
  run.finger.tap(entrance);
  await run.runUntilShown(view);
  const { x, y } = run.find(`${view}/panel/close_btn`)!.worldPosition;
  await emptyDevice();
  await run.open();
  fileFaults.set('remote_views', { after: 2 });
  run.finger.tap(entrance);
  const tapOn = async () => {
    const next = clock.time + 0.25;
    await run.runUntil(() => clock.time > next);
    run.finger.tap({ x, y });
  };
  while (!run.find(view)) await tapOn();
  await tapOn();
  run.screen.wait(1);
  expect(run.find(view) !== null).toBe(true);
});

test.each([
  ['a coupon', 1],
  ['the card', 0],
])('who turns to another page while %s is on its way gets no video instead', async (_, coupons) => {
  await run.open();
  const { userData, userResData } = PlayerManager.instance;
  userData.playerData.level = 12;
  userResData.setResourceByType(ResourceType.Video, coupons);
  vi.spyOn(TickManager, 'onlineTime', 'get').mockReturnValue(3600);
  onTestFinished(() => void vi.restoreAllMocks());
  const playStandIn = vi.fn(async () => 'watched' as const);
  stubSlot(adWindows, { playStandInVideo: playStandIn });
  fileFaults.set(/views_(store|video)/, { after: 3 });
  const watching = strayTaps.showAsAnswer(() =>
    watchVideo(RewardAdSpot.SignIn, () => {}, { takesCoupon: true }),
  );
  run.screen.wait(0.5);
  run.finger.tap('items/board');
  await run.runUntilShown('board_view');
  expect([await watching, playStandIn.mock.calls, fileFaults.hitCount > 0]).toEqual([
    false,
    [],
    true,
  ]);
});
