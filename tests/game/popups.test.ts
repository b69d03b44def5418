/*
 * Drives `PopupJudge` through a running game and checks when, in which order and how often pop-ups
 * appear. A pop-up test calls `play`, fills the shared `popups` slot, requests some names and
 * moves the game clock with `pass`. Pop-ups from `note` only add their name to `came`, whereas
 * `window` makes a task that opens the real controller `first` with a prefab from `load`. The
 * tests share these variables, so `play` resets `came` and `load`, and a test has to change `load`
 * after that call. The last test covers the claiming of rank awards instead.
 */
import { afterAll, afterEach, beforeAll, expect, onTestFinished, test, vi } from 'vitest';
import { PopupJudge } from '../../src/activities/popups/popup-judge';
import type { PopupName } from '../../src/activities/popups/popup-order';
import { popupHooks, popups } from '../../src/activities/popups/ports';
import {
  type PopupOptions,
  type PopupTask,
  ShowViewTask,
  type Urgency,
} from '../../src/activities/popups/show-view-task';
import { tunables } from '../../src/config/tunables';
import { AssetsManager } from '../../src/core/assets/assets-manager';
import { Entry } from '../../src/core/entry';
import { GamePreferenceKey } from '../../src/core/game-const';
import { GameModule } from '../../src/core/game-enum';
import { attachDuringTest, stubSlot } from '../../src/core/stub-port';
import { TickManager } from '../../src/core/tick-manager';
import { tip } from '../../src/core/tips-manager';
import { clock, type Prefab, registered, timers } from '../../src/engine';
import { Finger } from '../../src/engine/host/node/finger';
import { GuideManager } from '../../src/guide/guide-manager';
import { rankControllers } from '../../src/passcard/rank/rank-view-controllers';
import { GameAdManager } from '../../src/platform/ads/game-ad-manager';
import { FunctionsUtils } from '../../src/player/functions-utils';
import { PlayerManager } from '../../src/player/player-manager';
import { PlayerPrefs } from '../../src/player/player-prefs';
import { mergeRewardsForDisplay, rewardsOfProps } from '../../src/player/reward-tables';
import { pbMsg } from '../../src/protocol/messages';
import { AtlasViewController } from '../../src/rooms/collection/atlas-view-controller';
import { RoomViewController } from '../../src/rooms/room-view-controller';
import { type AnyViewController, BaseView, BaseViewController } from '../../src/ui';
import { LevelInfoViewController } from '../../src/ui/level/level-info-view-controller';
import { LoadingManager } from '../../src/ui/loading-manager';
import { MainViewController } from '../../src/ui/main/main-view-controller';
import { TabBarManager } from '../../src/ui/tabs/tab-bar-manager';
import type { ViewHarness } from '../../src/ui/view-harness';
import { startAllFeatures } from '../support/content-harness';

/**
 * Seconds after which a pause has certainly occurred, and seconds between two pop-ups with news.
 */
const [PAUSE, DISTANCE] = [5, 125];
const SPOT = { x: 300, y: 600 };

@registered('FirstView')
class FirstView extends BaseView {
  viewPrefabDirectory = () => 'test';
}
@registered('FirstViewController')
class First extends BaseViewController<FirstView> {}

let harness: ViewHarness;
let first: First;
/**
 * Called anew for each prefab request under `test`, so a test can replace it midway and the next
 * attempt sees the new behaviour.
 */
let load: () => Promise<Prefab>;
/** The names of pop-ups without a window, in the order in which they were shown. */
let came: PopupName[] = [];

/** The prefab of a real window, which the tests use with another controller. */
let prefab: Prefab;

beforeAll(async () => {
  harness = await startAllFeatures();
  first = harness.entry.getOrCreate(First);
  prefab = await harness.screen.runUntilSettled(
    harness.views.preloadViewController(Entry.require(LevelInfoViewController)),
  );
  for (const type of [AtlasViewController, MainViewController]) {
    await harness.screen.runUntilSettled(
      harness.views.preloadViewController(Entry.require<AnyViewController>(type)),
    );
  }
  const assets = AssetsManager.instance;
  const { loadPrefabAsync } = assets;
  // The loader is replaced only after the real prefabs have come in. Paths that start with `test`,
  // such as that of `FirstView`, go to `load`, and others still reach the original.
  Object.assign(assets, {
    loadPrefabAsync: (path: string) => (path.startsWith('test') ? load() : loadPrefabAsync(path)),
  });
});
afterEach(async () => {
  // Closes the window and empties the slots first, then lets a second of game time pass while the
  // mocks still apply, so that anything left over can settle before the real methods return.
  first.destroyView();
  stubSlot(popups, Object.fromEntries(Object.keys(popups).map((name) => [name, undefined])));
  await pass(1);
  vi.restoreAllMocks();
});
afterAll(() => harness.destroy());

/**
 * Moves the game clock forward in frames of `step` seconds, so `pass(25, 0.5)` runs about 50
 * frames. The `setImmediate` after each frame lets promise callbacks run, without which loads and
 * awaited steps would not progress between frames. The step must be above zero, or the loop would
 * not end.
 */
async function pass(seconds: number, step = 0.1): Promise<void> {
  for (const end = clock.time + seconds; clock.time < end; ) {
    clock.runFrame(step);
    await new Promise((resolve) => setImmediate(resolve));
  }
}

/** Prepares a player who is past the guides, is looking at the room, and has just tapped. */
async function play(): Promise<void> {
  came = [];
  load = async () => prefab;
  // Level 8 lies above the lowest level for gifts, which a later test places at 5, but still below
  // the level at which the daily limit on offers ends.
  PlayerManager.instance.userData.playerData.level = 8;
  vi.spyOn(harness.entry.getOrCreate(GuideManager), 'isCheckerSatisfied').mockReturnValue(false);
  const tabs = Entry.require(TabBarManager);
  tabs.currentGameModule = GameModule.Main;
  const page = Entry.require(RoomViewController);
  page.isFocused = true;
  vi.spyOn(tabs, 'currentTabViewController', 'get').mockReturnValue({
    topViewController: page,
    playTabBarItemHeartbeatAtIndex() {},
  } as unknown as TabBarManager['currentTabViewController']);
  // The wait creates enough distance to news shown in an earlier test. The tap comes last, so each
  // test starts with a pause of zero seconds.
  await pass(DISTANCE, 1);
  harness.finger.tap(SPOT);
}

/** Creates a pop-up without a window, which only adds its name to `came`. */
const note = (name: PopupName, urgency: Urgency, options: Partial<PopupTask> = {}) => ({
  [name]: {
    urgency,
    predicate: () => true,
    // `onSeen` is called at once, as there is no window to wait for. The `options` follow these
    // members and can replace them.
    async execute(onSeen: () => void) {
      came.push(name);
      onSeen();
    },
    ...options,
  },
});

/**
 * Makes an owed pop-up that is due at any time. The options can override this, which `troubles`
 * uses to break one step at a time.
 */
const window = (options: Partial<PopupOptions<First>> = {}) =>
  new ShowViewTask(First, { urgency: 'owed', isDue: () => true, ...options });
const broken = () => {
  throw new Error('broken');
};

/**
 * Each entry is a function so that changes to `load` happen inside the test, after `play` has
 * reset it. It returns the options that cause the trouble, or an empty object where the loader
 * alone causes it.
 */
const troubles: Record<string, () => Partial<PopupOptions<First>>> = {
  'fails to load': () => {
    load = () => Promise.reject(new Error('no network'));
    return {};
  },
  'never loads': () => {
    load = () => new Promise(() => {});
    return {};
  },
  'is closed while it loads': () => ({
    open(controller) {
      controller.showView(undefined);
      controller.hideView();
    },
  }),
  'is destroyed while it loads': () => ({
    open(controller) {
      controller.showView(undefined);
      controller.destroyView();
    },
  }),
  'does not open after all': () => ({ open() {} }),
  'throws an error when asked whether it is due': () => ({ isDue: broken }),
  'throws an error when asked where it fits': () => ({ fits: broken }),
  'throws an error when it opens': () => ({ open: broken }),
  'is refused by the server': () => ({ open: async () => broken() }),
};

test.each(Object.keys(troubles))(
  'a window that %s does not delay other pop-ups, and does not count as shown',
  async (name) => {
    await play();
    const onShown = vi.fn();
    stubSlot(popups, {
      ...note('NoticeViewTask', 'owed'),
      SignInTask: window({ ...troubles[name]?.(), onShown }),
    });
    PopupJudge.request('SignInTask', 'NoticeViewTask');
    await pass(25, 0.5);
    expect([came, first.isViewVisible]).toEqual([['NoticeViewTask'], false]);
    expect(onShown).not.toHaveBeenCalled();
  },
);

test('a window that could not be loaded opens as soon as its files are available', async () => {
  await play();
  load = () => Promise.reject(new Error('no network'));
  stubSlot(popups, { SignInTask: window() });
  PopupJudge.request('SignInTask');
  await pass(PAUSE);
  load = async () => prefab;
  // No second request is made, so the first one has to outlive the failed load and be tried again
  // within this minute.
  await pass(60, 0.5);
  expect(first.view?.isActive()).toBe(true);
});

/**
 * Reasons for which a pop-up has to wait. The keys are the words that `PopupJudge.whyNotShown`
 * uses.
 */
const obstacles: Record<string, () => () => void> = {
  'the player has just touched the screen': () => {
    harness.finger.press(SPOT).moveBy(60, 0);
    return () => harness.finger.release();
  },
  'a window is open': () => {
    const other = Entry.require(LevelInfoViewController);
    other.showView();
    return () => other.hideView();
  },
  'a window is on its way': () => {
    load = () => new Promise(() => {});
    // With a load that never ends, the window stays on its way until it is destroyed.
    first.showView(undefined);
    return () => first.destroyView();
  },
  'touches are held back': () => {
    const book = Entry.require(AtlasViewController);
    book.showView(undefined);
    return () => book.hideView();
  },
  'the drawer is open': () => {
    const main = Entry.require(MainViewController);
    main.showView(undefined, () => main.openDrawer());
    return () => main.hideUI();
  },
  'the game waits for a reply': () => {
    const loading = LoadingManager.instance;
    const handle = loading.showLoading();
    return () => loading.hideLoading(handle);
  },
  'a tip is on the screen': () => {
    // The length of this text matters. The tip must still stand after the 5 seconds of `PAUSE`,
    // and nothing removes it by hand, so it has to go by itself in time for the gift to come
    // within the 2 seconds that follow.
    tip('A tip stands for longer, the more it says, so that all is read.');
    return () => {};
  },
  'something is being built': () => {
    const page = Entry.require(RoomViewController);
    return vi.spyOn(page, 'isInRoomBuildProgress', 'get').mockReturnValue(true).mockRestore;
  },
  'a new level has to be announced': () => {
    const levels = PlayerManager.instance.unannouncedLevels;
    levels.push({ level: 8, rewards: [] });
    // Empties the player's own array in place, so that code which holds the same array sees the
    // change.
    return () => levels.splice(0);
  },
  'a lesson runs': () =>
    vi.spyOn(GuideManager.prototype, 'isExecuteForceGuide').mockReturnValue(true).mockRestore,
  'a page holds the screen': () => {
    let isHeld = true;
    attachDuringTest(popupHooks.holdsScreen, () => isHeld);
    return () => {
      isHeld = false;
    };
  },
};

test.each(Object.keys(obstacles))(
  'a gift waits while %s, and `PopupJudge` names this reason',
  async (name) => {
    await play();
    stubSlot(popups, note('NoticeViewTask', 'owed'));
    // Begins after `play`, which resets `load`, and before the request, so that no frame passes in
    // which the gift is free to appear.
    const end = obstacles[name]?.();
    // The gift must wait even in the frame in which its window is requested.
    PopupJudge.request('NoticeViewTask');
    await pass(PAUSE);
    expect([came, PopupJudge.whyNotShown('NoticeViewTask')]).toEqual([
      [],
      expect.stringContaining(name),
    ]);
    end?.();
    await pass(2);
    expect(came).toEqual(['NoticeViewTask']);
  },
);

test('a gift appears even if a second finger rests on the screen, because it belongs to the hand that holds the phone', async () => {
  await play();
  const hand = new Finger(harness.screen, 2).press({ x: 740, y: 700 });
  stubSlot(popups, note('NoticeViewTask', 'owed'));
  PopupJudge.request('NoticeViewTask');
  await pass(PAUSE);
  // Released before the expectation, so that a failure leaves no finger on the screen. No frame
  // runs in between, so the gift must have come while the finger was down.
  hand.release();
  expect(came).toEqual(['NoticeViewTask']);
});

test('a hint that returns whenever the player pauses does not delay any pop-up', async () => {
  await play();
  // `isExecuting` is true for a mere hint too. The obstacle for a lesson uses
  // `isExecuteForceGuide` instead, and that one does hold pop-ups back.
  vi.spyOn(GuideManager.prototype, 'isExecuting').mockReturnValue(true);
  stubSlot(popups, { ...note('PetRuleViewTask', 'news'), ...note('NoticeViewTask', 'owed') });
  PopupJudge.request('PetRuleViewTask', 'NoticeViewTask');
  await pass(2 * PAUSE);
  expect(came).toEqual(['NoticeViewTask', 'PetRuleViewTask']);
});

test('no pop-up opens between two quick taps, and one with news opens only in a longer pause', async () => {
  await play();
  stubSlot(popups, { ...note('PetRuleViewTask', 'news'), ...note('NoticeViewTask', 'owed') });
  PopupJudge.request('PetRuleViewTask', 'NoticeViewTask');
  const counts: number[] = [];
  // Each tap starts the pause anew. Pauses of 0.6 seconds bring nothing, 1.5 seconds are enough
  // for the gift, 3 seconds are still too short for the news, and 5 seconds bring it.
  for (const seconds of [0.6, 0.6, 1.5, 3, PAUSE]) {
    harness.finger.tap(SPOT);
    await pass(seconds);
    counts.push(came.length);
  }
  expect([counts, came]).toEqual([
    [0, 0, 1, 1, 2],
    ['NoticeViewTask', 'PetRuleViewTask'],
  ]);
});

test("the time during a video is not a pause, so that no news covers the video's reward", async () => {
  await play();
  stubSlot(popups, note('PetRuleViewTask', 'news'));
  PopupJudge.request('PetRuleViewTask');
  GameAdManager.instance.isWatching = true;
  await pass(PAUSE);
  GameAdManager.instance.isWatching = false;
  // Eight seconds have now gone by since the tap, but only 3 since the video ended, so the news
  // still waits. Two more seconds make the pause after the video long enough.
  await pass(3);
  expect(came).toEqual([]);
  await pass(2);
  expect(came).toEqual(['PetRuleViewTask']);
});

test('a window that loads slowly neither blocks the player nor interrupts a drag', async () => {
  await play();
  stubSlot(popups, { SignInTask: window() });
  load = () => timers.sleep(5).then(() => prefab);
  PopupJudge.request('SignInTask');
  await pass(3);
  expect(harness.views.hadViewOpening).toBe(false);
  harness.finger.press(SPOT).moveBy(60, 0);
  // Seven seconds have passed since the request, more than the 5 that the load takes, so the
  // finger on the screen is what keeps the window shut.
  await pass(4);
  expect(first.isViewVisible).toBe(false);
  harness.finger.release();
  await pass(2);
  expect(first.view?.isActive()).toBe(true);
});

test('gifts appear first, one by one, then news, and then offers, each in its own pause', async () => {
  await play();
  stubSlot(popups, {
    ...note('BankViewTask', 'offer'),
    ...note('PetRuleViewTask', 'news'),
    ...note('DreamStartViewTask', 'news'),
    ...note('VipRewardViewTask', 'owed'),
    SignInTask: window(),
  });
  const all: PopupName[] = ['BankViewTask', 'PetRuleViewTask', 'DreamStartViewTask'];
  PopupJudge.requestWelcomePopups(...all, 'SignInTask', 'VipRewardViewTask');
  await pass(PAUSE);
  expect([came, first.isViewVisible]).toEqual([[], true]);
  first.hideView();
  const counts: number[] = [];
  // Counted from the closing of the window, the checks fall at 2, 62, 127 and 252 seconds. The
  // second gift and the first news come early, the second news only after `DISTANCE`, and the
  // offer after a further `DISTANCE`.
  for (const seconds of [2, 60, DISTANCE - 60, DISTANCE]) {
    await pass(seconds, 0.5);
    counts.push(came.length);
  }
  expect([counts, came]).toEqual([
    [2, 2, 3, 4],
    ['VipRewardViewTask', 'PetRuleViewTask', 'DreamStartViewTask', 'BankViewTask'],
  ]);
});

test('a new player gets two offers a day, and further ones are dropped instead of postponed', async () => {
  await play();
  // Another test shows an offer too, and the stored count would otherwise use up part of the two
  // for this day.
  PlayerPrefs.clearData(GamePreferenceKey.newcomerOffers);
  const offers = ['BankViewTask', 'GrowthFundTask', 'AdGiftBoxTask'] as const;
  const request = async () => {
    PopupJudge.request(...offers);
    // Leaves time for all three offers at the usual distance, so a missing one was held back by
    // the daily limit and not by the clock.
    await pass(offers.length * DISTANCE, 1);
  };
  for (const name of offers) stubSlot(popups, note(name, 'offer'));
  await request();
  const { playerData } = PlayerManager.instance.userData;
  playerData.level = tunables.eventLevel;
  // The third offer does not come even after the level has risen, which shows that its request is
  // gone. The next request brings all three, so `came` grows from 2 to 5.
  await pass(DISTANCE, 1);
  expect(came).toEqual(offers.slice(0, 2));
  await request();
  expect(came).toHaveLength(5);
});

test('news about the end of the Halloween party appears before older news, because it would soon be too late', async () => {
  await play();
  stubSlot(popups, {
    ...note('PetRuleViewTask', 'news'),
    ...note('DreamStartViewTask', 'news'),
    ...note('HalloweenEndViewTask', 'news'),
  });
  // No frame runs between the two requests, so all three names compete at the same moment, and the
  // one requested last wins.
  PopupJudge.request('PetRuleViewTask', 'DreamStartViewTask');
  PopupJudge.request('HalloweenEndViewTask');
  await pass(PAUSE);
  expect(came).toEqual(['HalloweenEndViewTask']);
  expect(PopupJudge.whyNotShown('PetRuleViewTask')).toContain(
    'other news was shown a short while ago',
  );
});

test('after a level-up, the news about that level appears first', async () => {
  await play();
  stubSlot(popups, {
    ...note('HalloweenEndViewTask', 'news'),
    ...note('PetRuleViewTask', 'news'),
    ...note('ButterFlyRuleViewTask', 'news'),
  });
  PopupJudge.request('HalloweenEndViewTask');
  PopupJudge.requestWelcomePopups('ButterFlyRuleViewTask', 'PetRuleViewTask');
  // These 125 seconds leave room for two pieces of news, so `PetRuleViewTask` is still waiting.
  // `HalloweenEndViewTask` goes ahead of it here too, but has to give way to
  // `ButterFlyRuleViewTask`.
  await pass(DISTANCE, 0.5);
  expect(came).toEqual(['ButterFlyRuleViewTask', 'HalloweenEndViewTask']);
});

test('a pop-up that was shown is not repeated within the time that its `every` sets', async () => {
  await play();
  stubSlot(popups, note('NoticeViewTask', 'owed', { every: 300 }));
  const counts: number[] = [];
  // Each turn takes 145 seconds, so the requests come at 0, 145, 290 and 435 seconds. The second
  // and third fall within the 300 seconds, and the fourth does not.
  for (let turn = 0; turn < 4; turn++) {
    PopupJudge.request('NoticeViewTask');
    await pass(PAUSE);
    counts.push(came.length);
    await pass(140, 1);
  }
  expect(counts).toEqual([1, 1, 1, 2]);
});

test('a daily pop-up appears again the next morning', async () => {
  await play();
  stubSlot(popups, note('VipRewardViewTask', 'owed', { every: 'day' }));
  const midnight = Date.parse('2026-01-05T00:00:00+08:00') / 1000;
  const counts: number[] = [];
  // The third time is 8 o'clock on the next morning. Only 12 hours lie between it and the first,
  // so `day` stands for the calendar day and not for a span of 24 hours.
  for (const hour of [20, 22, 24 + 8]) {
    TickManager.syncTimestamp(midnight + hour * 3600);
    PopupJudge.request('VipRewardViewTask');
    await pass(PAUSE);
    counts.push(came.length);
  }
  expect(counts).toEqual([1, 1, 2]);
});

test('a pop-up that was shown less than `secondsBetweenShowings` ago is postponed, and not lost', async () => {
  await play();
  stubSlot(popups, note('PassLevelTask', 'owed', { secondsBetweenShowings: 60 }));
  const counts: number[] = [];
  // The pop-up is shown within the first 5 seconds. After 45 seconds the minute is not over, so it
  // waits, and by 65 seconds it has appeared again.
  for (const seconds of [PAUSE, 40, 20]) {
    if (came.length < 2) PopupJudge.request('PassLevelTask');
    await pass(seconds);
    counts.push(came.length);
    if (counts.length === 2)
      expect(PopupJudge.whyNotShown('PassLevelTask')).toMatch(/^it was shown/);
  }
  expect(counts).toEqual([1, 1, 2]);
});

test('a window that the player has opened does not open again by itself', async () => {
  await play();
  stubSlot(popups, { SignInTask: window() });
  PopupJudge.request('SignInTask');
  // The player opens the window before any frame has run for the request. This counts as the
  // showing, so the request must not open the window again after it is closed.
  first.showView(undefined);
  await pass(1);
  first.hideView();
  await pass(PAUSE);
  expect(first.isViewVisible).toBe(false);
});

test('a pop-up also waits for `secondsBetweenShowings` after the player has opened its window', async () => {
  await play();
  stubSlot(popups, { BankNewsTask: window({ secondsBetweenShowings: 60 }) });
  first.showView(undefined);
  await pass(1);
  first.hideView();
  PopupJudge.request('BankNewsTask');
  const seen: boolean[] = [];
  // The player opened the window about a second before the request. Five seconds after the request
  // it is still too early, but after 65 seconds the minute is over.
  for (const seconds of [PAUSE, 60]) {
    await pass(seconds);
    seen.push(first.isViewVisible);
  }
  expect(seen).toEqual([false, true]);
});

test('news and offers only appear in the main game, and wait while the player is in a cup', async () => {
  await play();
  const tabs = Entry.require(TabBarManager);
  // Registered before the module is changed, so that the main game is restored even if an
  // expectation fails.
  onTestFinished(() => void Object.assign(tabs, { currentGameModule: GameModule.Main }));
  tabs.currentGameModule = GameModule.Cup;
  stubSlot(popups, { ...note('PetRuleViewTask', 'news'), ...note('NoticeViewTask', 'owed') });
  PopupJudge.request('PetRuleViewTask', 'NoticeViewTask');
  await pass(PAUSE);
  expect(came).toEqual(['NoticeViewTask']);
  tabs.currentGameModule = GameModule.Main;
  await pass(PAUSE);
  expect(came).toEqual(['NoticeViewTask', 'PetRuleViewTask']);
});

test("during a timed shift, only those pop-ups appear that the player's own move or a followed link has caused", async () => {
  await play();
  let isEngaged = true;
  attachDuringTest(popupHooks.cantPopup, () => isEngaged);
  stubSlot(popups, {
    ...note('PetRankAwardTask', 'owed'),
    ...note('HalloweenPinataTask', 'owed'),
    ...note('FeedCardTask', 'owed'),
  });
  PopupJudge.request('PetRankAwardTask', 'HalloweenPinataTask', 'FeedCardTask');
  await pass(PAUSE);
  // All three are owed, yet only two get past the hook. They appear in another order than they
  // were requested, so the request does not set the order of gifts.
  expect(came).toEqual(['FeedCardTask', 'HalloweenPinataTask']);
  isEngaged = false;
  await pass(PAUSE);
  expect(came).toEqual(['FeedCardTask', 'HalloweenPinataTask', 'PetRankAwardTask']);
});

test.each([
  [4, []],
  [5, ['NoticeViewTask']],
])('a player of level %i gets these pop-ups: %o', async (level, expected) => {
  await play();
  // Set after `play`, which puts the player on level 8. Level 5 is the lowest at which the gift
  // appears, and level 4 checks the value just below.
  PlayerManager.instance.userData.playerData.level = level;
  stubSlot(popups, note('NoticeViewTask', 'owed'));
  PopupJudge.request('NoticeViewTask');
  await pass(PAUSE);
  expect(came).toEqual(expected);
});

test('several results on one morning lead to one reward window, without rewards that were paid before', async () => {
  const awards = Entry.require(rankControllers.award.rose);
  const { ranking } = awards;
  const records = [3, 1, 2].map((rank) =>
    pbMsg.ActivityRankSettleRecord.create({
      rank,
      propsId: ranking.prizePropsIdAt(pbMsg.EnRankType.RANK_TYPE_DAY, rank),
    }),
  );
  ranking.rankBalance.push(...records);
  onTestFinished(() => void ranking.rankBalance.splice(0));
  const panel = vi.spyOn(awards, 'showUntilClosed').mockResolvedValue(true);
  // Each claim takes the first record from the queue. The record of rank 3 comes first and is
  // answered with `paidBefore`, the other two with `paid`.
  vi.spyOn(ranking, 'claim').mockImplementation(async () =>
    ranking.rankBalance.shift() === records[0] ? 'paidBefore' : 'paid',
  );
  const chest = vi.spyOn(FunctionsUtils, 'showFullScreenRewardViewWithPbData');
  // Reports the window as closed at once, because no player is there to close it.
  chest.mockImplementation((_, onClosed) => onClosed?.());
  await awards.showAndClaimAwards();
  const prizes = records.slice(1).flatMap(({ propsId }) => rewardsOfProps(propsId));
  // Three panels are shown, one for each record, but a single reward window follows. It holds the
  // merged prizes of ranks 1 and 2, without those of rank 3.
  expect([panel.mock.calls.length, chest.mock.calls.map(([rewards]) => rewards)]).toEqual([
    3,
    [mergeRewardsForDisplay(prizes)],
  ]);
});
