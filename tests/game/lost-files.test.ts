/*
 * Starts the game and opens its windows while files are missing, damaged, late or silent, and
 * checks what the player gets to see. `fileFaults` decides by name or pattern how a file arrives,
 * while `run` moves the clock and taps. The device is emptied before each test, so that files have
 * to be fetched and can meet a fault; a fault must therefore be set before the launch or tap that
 * asks for the file. `run` and `isPageAsking` are shared, but renewed for each test, and the
 * faults are cleared after it.
 */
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
import { earnByVideoOrCoupon } from '../../src/platform/ads/watch-video';
import { PrivacyAgreedKey } from '../../src/platform/consent';
import { PlayerManager } from '../../src/player/player-manager';
import { GetType, ResourceType } from '../../src/player/resource-type';
import { storedLogin } from '../../src/player/stored-login';
import { pbMsg } from '../../src/protocol/messages';
import { DefaultBaseURL } from '../../src/protocol/network-defines';
import { TaskNPC } from '../../src/tasks/order-cards/task-npc';
import { CommonViewController, LoadingManager } from '../../src/ui';
import { type FileFault, fileFaults } from '../support/file-faults';
import { GameRun } from './start-game';

let run: GameRun;
/** Whether the start picture asks the player to try again. */
let isPageAsking: boolean;

beforeEach(async () => {
  run = await GameRun.start();
  isPageAsking = false;
  const waitForRetry = () => {
    isPageAsking = true;
    // This promise never settles, so a start that asks through the page stays at the question, and
    // `start` can read the flag.
    return new Promise<void>(() => {});
  };
  stubSlot(hostStartPicture, { waitForRetry });
  // Comes last, so that files stored by the first start are gone as well.
  await emptyDevice();
});
afterEach(async () => {
  fileFaults.clear();
  await run.close();
});

/** Deletes all downloaded files, as browsers do when they need space. */
async function emptyDevice(): Promise<void> {
  const { files } = run.screen.host;
  for (const path of await files.list('')) await files.remove(path);
}

/** Starts the game again, and returns how the start has ended for the player. */
async function start(): Promise<string> {
  await run.launch();
  const began = clock.time;
  let end = '';
  await run.runUntil(() => {
    // The order matters if several of these hold in the same frame: a running game counts before a
    // question. The last text is expected by no test, so a start that leaves the player waiting
    // for more than 60 seconds fails with a readable result.
    if (run.game) end = 'in the game';
    else if (run.find('again_btn')) end = 'asked to try again';
    else if (isPageAsking) end = 'asked by the page';
    else if (clock.time - began > 60) end = 'without a word';
    // An empty string is falsy and keeps the run going, so each ending must be a text that isn't
    // empty.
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
])('if %s is %o, the start still ends within a minute', async (file, fault, end) => {
  fileFaults.set(file, fault);
  expect(await start()).toBe(end);
  // The other endings need no second attempt: either the game is running, or the page has asked
  // and its promise stays open. Here the fault is removed before the tap, because the retry would
  // otherwise meet it again.
  if (end !== 'asked to try again') return;
  fileFaults.clear();
  run.screen.wait(0.5);
  run.finger.tap('again_btn');
  await run.runUntil(() => run.game);
});

/**
 * Makes this game outdated: the server now offers a much newer build, and no longer has the files
 * of this build that match `files`.
 */
async function makeOutdated(files: RegExp) {
  const { host } = run.screen;
  const [line] = await Promise.all([host.readPackaged('bundle_build.txt'), emptyDevice()]);
  // Replaces a field of 13 digits by the largest number of that length, so that |1234567890123|
  // becomes |9999999999999|. A line without such a field would stay as it is, and the build would
  // not look newer.
  const newer = binaryToString(line.bytes).replace(/\|\d{13}\|/, '|9999999999999|');
  // Keeps the real method before it is spied on; otherwise the replacement below would call itself
  // for all other files.
  const read = host.readPackaged.bind(host);
  // Only a read that bypasses the caches learns of the newer build. An ordinary read of the same
  // path still returns the line that belongs to this game.
  vi.spyOn(host, 'readPackaged').mockImplementation(async (path, request) =>
    path === 'bundle_build.txt' && request?.bypassCaches
      ? { status: 200, bytes: new TextEncoder().encode(newer) }
      : read(path, request),
  );
  fileFaults.set(files, 'absent');
  // The restart does nothing here, so the run survives it and a test can count the calls.
  const restart = vi.spyOn(host.device, 'restart').mockImplementation(() => {});
  onTestFinished(() => void vi.restoreAllMocks());
  return restart;
}

test('an outdated game whose files are gone offers the newer one, and saves before it restarts', async () => {
  await run.open();
  const restart = await makeOutdated(/views_store/);
  const diamonds = () => PlayerManager.instance.userResData.getResourceByType(ResourceType.Diamond);
  // If the message can't be loaded either, a tip takes its place.
  const message = run.controller(CommonViewController);
  const load = vi.spyOn(message, 'showWithTimeout').mockResolvedValue(false);
  run.finger.tap('top_layout/store');
  await run.runUntil(() => TipsManager.instance.isShowingTips);
  // From here on the real message can load. The tip must have gone before the second tap, so that
  // the check below proves that the message came without one.
  load.mockRestore();
  await run.runUntil(() => !TipsManager.instance.isShowingTips);
  run.finger.tap('top_layout/store');
  await run.runUntilShown('common_view');
  expect(TipsManager.instance.isShowingTips).toBe(false);
  // Added only after the message has appeared, so no save made before that can contain these seven
  // diamonds.
  PlayerManager.instance.userResData.addResource(ResourceType.Diamond, 7, GetType.None);
  const owned = diamonds();
  // From the restart on, no save reaches the server, so the game must have saved there before.
  const { faults } = run.server;
  restart.mockImplementation(() =>
    faults.planFault({ id: pbMsg.EnMid.MID_NC_USER_SAVE_DATA, lost: 'request', times: 999 }),
  );
  run.finger.tap('common_view/panel/green_btn');
  await run.runUntil(() => restart.mock.calls.length > 0);

  // Read before the switch and stored again after it, so that the tablet opens the same account.
  // If it then shows `owned` diamonds, they must have come from the server, not from files of the
  // first device.
  const login = storedLogin.read();
  await run.closeAndSwitchDevice('tablet');
  vi.restoreAllMocks();
  fileFaults.clear();
  PrefUtils.setBool(PrivacyAgreedKey, true);
  if (login) storedLogin.store(login);
  await run.open();
  expect(diamonds()).toBe(owned);
});

test('a start whose files are no longer on the server restarts by itself', async () => {
  const restart = await makeOutdated(/views_main/);
  // Uses `launch` instead of `start`, because a restart isn't among the endings that `start`
  // recognizes.
  await run.launch();
  await run.runUntil(() => restart.mock.calls.length > 0);
  expect([run.find('again_btn'), isPageAsking]).toEqual([null, false]);
});

test('if the room has loaded but the board has not, the player can go there as soon as the connection is back', async () => {
  fileFaults.set('remote_merge_init', 'silent');
  expect(await start()).toBe('in the game');
  run.finger.tap('items/board');
  await run.runUntil(() => run.find('again_btn'));
  fileFaults.clear();
  run.screen.wait(1);
  run.finger.tap('again_btn');
  await run.runUntil(() => !run.find('again_btn'));
  run.screen.wait(2);
  // The retry may have led to the board already. A second tap is needed only if the player is
  // still in the room.
  if (!run.find('board_view')) run.finger.tap('items/board');
  await run.runUntilShown('board_view');
});

test.each(['lost', 'silent'] as const)(
  'if the connection is %s, the player sees a picture while the game starts, and then a question whether to try again',
  async (fault) => {
    let isCovered = true;
    const cover = (isIt: boolean) => () => {
      isCovered = isIt;
    };
    // Replaces the stub made before each test, so that `isCovered` follows the calls by which the
    // game shows and hides the first picture.
    stubSlot(hostStartPicture, { maxSeconds: 6, hide: cover(false), show: cover(true) });
    fileFaults.set('gameassets_loading', fault);
    fileFaults.set(DefaultBaseURL, fault);
    await run.launch();
    /**
     * Seconds in which the player couldn't see what to do: the screen was empty, or the first
     * picture covered the question.
     */
    let blind = 0;
    const look = (delta: number) => {
      const isAsked = run.find('login_tips_view') !== null;
      // The two flags are equal in both bad cases: a question under the picture (both true), and
      // neither question nor picture (both false). If just one is true, the player sees something
      // useful. Once the main scene exists, nothing is counted.
      if (isAsked === isCovered && !run.find('main_scene')) blind += delta;
    };
    clock.on('motion', look);
    onTestFinished(() => void clock.off('motion', look));
    for (let retries = 0; retries < 2; retries++) {
      // A tap makes sense only when the question isn't covered. After it, the loop waits until the
      // button has gone, so that the next round can't find the old one.
      await run.runUntil(() => run.find('again_btn') && !isCovered);
      run.finger.tap('again_btn');
      await run.runUntil(() => !run.find('again_btn'));
    }
    fileFaults.clear();
    await run.runUntil(() => run.game);
    // The sum covers the first attempt, both retries and the start that succeeds, not each of them
    // alone.
    expect(blind).toBeLessThan(4);
  },
);

test.each(['lost', 'cut'] as const)(
  'a font that is %s because of a short network failure delays nobody, and loads later',
  async (fault) => {
    fileFaults.set('gameassets_fonts', fault);
    const began = clock.time;
    expect(await start()).toBe('in the game');
    expect(clock.time - began).toBeLessThan(8);
    fileFaults.clear();
    // The test neither taps nor launches here, so the game must fetch the font by itself. Until
    // the bundle exists, the optional call gives undefined and the run goes on.
    await run.runUntil(() => bundles.get('gameassets_fonts')?.getLoaded('lane-text', 'font'));
  },
);

test('bundles that will soon be needed load as soon as there is a network again', async () => {
  fileFaults.set('remote_views_store', 'lost');
  const views = ['reward2', 'buildroom'].map((name) => `gameassets_views_${name}`);
  for (const bundle of views) fileFaults.set(bundle, 'lost');
  expect(await start()).toBe('in the game');
  // Plays for 40 seconds with the faults in place, so that bundles which load afterwards show that
  // the game hasn't given up on them.
  const end = clock.time + 40;
  await run.runUntil(() => clock.time >= end);
  fileFaults.clear();
  await run.runUntil(() => AssetsManager.instance.isAssetBundleLoaded('remote/-views/store/store'));
  await run.runUntil(() => views.every((bundle) => bundles.get(bundle)));
});

test('the hourglass appears even if its picture could not be loaded at the start', async () => {
  fileFaults.set('gameassets_views_common', 'lost');
  expect(await start()).toBe('in the game');
  // The wait begins while the bundle is still lost, so the hourglass has to be added to a wait
  // that is already going on.
  const waiting = LoadingManager.instance.showLoading();
  run.screen.wait(1);
  fileFaults.clear();
  await run.runUntil(() => run.find('waiting/hourglass'));
  // If the game has to wait again right after another wait has ended, the hourglass stays visible.
  LoadingManager.instance.hideLoading(waiting);
  LoadingManager.instance.showLoading();
  run.screen.wait(0.1);
  await run.runUntil(() => run.find('waiting'));
  expect(run.find('waiting/hourglass')).toBeTruthy();
});

test("an npc whose figure can't be loaded is replaced by the first npc until it can", async () => {
  await run.open();
  const node = new Node('npc');
  node.parent = stage.root;
  onTestFinished(() => node.destroy());
  const skeleton = node.addComponent(Skeleton);
  fileFaults.set('remote_tasknpcspine', 'lost');
  void new TaskNPC(skeleton).show('NPC2', 1);
  await run.runUntil(() => skeleton.data);
  // Remembers the data of the first npc by identity, so that the next wait ends as soon as another
  // figure takes its place.
  const standIn = skeleton.data;
  fileFaults.clear();
  await run.runUntil(() => skeleton.data !== standIn);
  expect(skeleton.animation).toBe('Show');
});

test('files that never arrive delay others for less than 15 seconds', async () => {
  const assets = AssetsManager.instance;
  const folders = [
    'cup/cuplist',
    'views/giftpack',
    'views/power',
    'card/singlecard',
    'views/boardorder',
  ];
  // Replaces only the first slash, which is enough because each folder has exactly one:
  // 'cup/cuplist' becomes 'remote_cup_cuplist'.
  const names = folders.map((folder) => `remote_${folder.replace('/', '_')}`);
  fileFaults.set(new RegExp(names.join('|')), 'silent');
  // These requests may fail later. Without the empty handler, each failure would be an unhandled
  // rejection and could fail the test run.
  for (const folder of folders) assets.preloadAssetBundle(`remote/-${folder}`).catch(() => {});
  run.screen.wait(0);
  const began = clock.time;
  let isThere = false;
  void assets.preloadAssetBundle('remote/-views/doublebet').then(() => {
    isThere = true;
  });
  await run.runUntil(() => isThere);
  // Proves that the silent files were really asked for; without them the short time would mean
  // nothing. The bundle that is measured doesn't match the pattern and has no fault of its own.
  expect(fileFaults.hitCount).toBeGreaterThanOrEqual(5);
  expect(clock.time - began).toBeLessThan(15);
});

test('if a player opens two windows on a slow connection, only the last one appears', async () => {
  await run.open();
  const opened: string[] = [];
  EventManager.instance.addListener(FrameworkEvent.OpenView, (name: string) => opened.push(name));
  for (const [entrance, after] of [
    ['top_layout/store', 2],
    ['top_layout/power_layer', 4],
  ] as const) {
    // The store gets the shorter delay: it could open after about 2 seconds, the other window
    // after about 4.3. A store that was still wanted would therefore be first in the list.
    fileFaults.set('remote_views', { after });
    run.finger.tap(entrance);
    run.screen.wait(0.3);
  }
  await run.runUntil(() => opened.length > 0);
  // Goes on after the first window, so that a second one that comes late is recorded too.
  run.screen.wait(5);
  expect(opened).toEqual(['PlusPowerView']);
});

test('a player who continues to tap until a slow window opens does not close it', async () => {
  const [entrance, view] = ['top_layout/power_layer', 'plus_power_view'];
  await run.open();
  run.finger.tap(entrance);
  await run.runUntilShown(view);
  // Remembers where the close button will be. The later taps go to this point, whether or not the
  // window is there yet.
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
  // The loop ends with the window open, so this tap is the one that really hits its close button.
  await tapOn();
  run.screen.wait(1);
  expect(run.find(view) !== null).toBe(true);
});

test.each([
  ['a coupon', 1],
  ['the card', 0],
])(
  "a player who leaves the page while the window for %s is loading doesn't get a video instead",
  async (_, coupons) => {
    await run.open();
    const { userData, userResData } = PlayerManager.instance;
    userData.playerData.level = 12;
    userResData.setResourceByType(ResourceType.Video, coupons);
    vi.spyOn(TickManager, 'onlineTime', 'get').mockReturnValue(3600);
    onTestFinished(() => void vi.restoreAllMocks());
    // Would count as a watched video at once, so a call made by mistake shows up both in the list
    // of calls and in the result.
    const playStandIn = vi.fn(async () => 'watched' as const);
    stubSlot(adWindows, { playStandInVideo: playStandIn });
    fileFaults.set(/views_(store|video)/, { after: 3 });
    const watching = strayTaps.showAsAnswer(() =>
      earnByVideoOrCoupon(RewardAdSpot.SignIn, () => {}, { takesCoupon: true }),
    );
    run.screen.wait(0.5);
    run.finger.tap('items/board');
    await run.runUntilShown('board_view');
    // The elements are evaluated in order, so the calls are read after `watching` has settled. The
    // last one proves that the window was really delayed by the fault.
    expect([await watching, playStandIn.mock.calls, fileFaults.hitCount > 0]).toEqual([
      false,
      [],
      true,
    ]);
  },
);
