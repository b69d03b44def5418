import { afterAll, afterEach, beforeAll, expect, onTestFinished, test, vi } from 'vitest';
import { flows, type PopupName } from '../../src/activities/popups/flows';
import {
  type FundState,
  levelUpFunds,
  popupHooks,
  popups,
  tabUnlockGuides,
} from '../../src/activities/popups/ports';
import {
  type PopupOptions,
  type PopupTask,
  ShowViewTask,
} from '../../src/activities/popups/show-view-task';
import { ViewAutoPopupFlow } from '../../src/activities/popups/view-auto-popup-flow';
import { AssetsManager } from '../../src/core/assets/assets-manager';
import { Entry } from '../../src/core/entry';
import { GameModule } from '../../src/core/game-enum';
import { stubHook, stubSlot } from '../../src/core/stub-port';
import { clock, type Prefab, registered, timers } from '../../src/engine';
import { GuideManager } from '../../src/guide/guide-manager';
import { rankControllers } from '../../src/passcard/rank/rank-view-controllers';
import { SDKManager } from '../../src/platform/sdk-manager';
import { FunctionsUtils } from '../../src/player/functions-utils';
import { PlayerManager } from '../../src/player/player-manager';
import { mergeRewards, rewardsOfProps } from '../../src/player/reward-tables';
import { pbMsg } from '../../src/protocol/messages';
import { RoomViewController } from '../../src/rooms/room-view-controller';
import { BaseView, BaseViewController } from '../../src/ui';
import { LevelInfoViewController } from '../../src/ui/level/level-info-view-controller';
import { TabBarManager } from '../../src/ui/tabs/tab-bar-manager';
import { TabStage } from '../../src/ui/tabs/tab-stage';
import { TabViewController } from '../../src/ui/tabs/tab-view-controller';
import type { ViewHarness } from '../../src/ui/view-harness';
import { ViewWatchers } from '../../src/ui/view-watchers';
import { openContent } from '../support/content-harness';

@registered('FirstView')
class FirstView extends BaseView {
  viewPrefabDirectory = () => 'test';
}
@registered('FirstViewController')
class First extends BaseViewController<FirstView> {}

let harness: ViewHarness;
let flow: ViewAutoPopupFlow;
let first: First;
let load: () => Promise<Prefab>;
let asked: PopupName[] = [];

/** A real window's prefab, under another controller. */
let prefab: Prefab;

beforeAll(async () => {
  harness = await openContent();
  flow = ViewAutoPopupFlow.instance;
  first = harness.entry.create(First);
  prefab = await harness.screen.until(
    harness.views.preloadViewController(Entry.require(LevelInfoViewController)),
  );
  const assets = AssetsManager.instance;
  const { loadPrefabAsync } = assets;
  Object.assign(assets, {
    loadPrefabAsync: (path: string) => (path.startsWith('test') ? load() : loadPrefabAsync(path)),
  });
});
afterEach(async () => {
  first.destroyView();
  await pass(1);
  vi.restoreAllMocks();
});
afterAll(() => harness.close());

async function pass(seconds: number, step = 0.1): Promise<void> {
  for (const end = clock.time + seconds; clock.time < end; ) {
    clock.step(step);
    await new Promise((resolve) => setImmediate(resolve));
  }
}

/** A player past the guides. Only these tasks exist; those given by name are due and just take note. */
function provide(due: readonly PopupName[], others: Partial<Record<PopupName, PopupTask>> = {}) {
  asked = [];
  load = async () => prefab;
  PlayerManager.instance.userData.playerData.level = 8;
  vi.spyOn(harness.entry.create(GuideManager), 'isCheckerSatisfied').mockReturnValue(false);
  const note = (name: PopupName): PopupTask => ({
    predicate: () => true,
    execute: async () => asked.push(name) > 0,
  });
  const all = Object.values(flows).flat();
  stubSlot(
    popups,
    Object.fromEntries(all.map((name) => [name, due.includes(name) ? note(name) : others[name]])),
  );
}

const window = (options: Partial<PopupOptions<First>> = {}) =>
  new ShowViewTask(First, { isDue: () => true, ...options });
const broken = () => {
  throw new Error('broken');
};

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
  'throws when it is asked': () => ({ isDue: broken }),
  'throws when it opens': () => ({ open: broken }),
  'is refused by the server': () => ({ open: async () => broken() }),
};

test.each(Object.keys(troubles))(
  'a window that %s stops nothing, and is not counted',
  async (name) => {
    provide(['NoticeViewTask']);
    const onShown = vi.fn();
    stubSlot(popups, { SignInTask: window({ ...troubles[name]?.(), onShown, endsFlow: true }) });
    const queryOrder = vi.spyOn(SDKManager.Pay, 'queryOrder').mockResolvedValue();
    flow.executeGameStartProcess();
    await pass(25, 0.5);
    expect([asked, flow.isIdle, first.isViewVisible]).toEqual([['NoticeViewTask'], true, false]);
    expect([onShown.mock.calls.length, queryOrder.mock.calls.length]).toEqual([0, 1]);
  },
);

test('windows of all flows come one at a time; one may end its flow; one tab guide follows', async () => {
  const onShown = vi.fn();
  provide(['VipRewardViewTask', 'LimitGiftViewTask'], {
    SignInTask: window({ onShown }),
    NoticeViewTask: window({ onShown, endsFlow: true }),
  });
  const guides = { card: vi.fn(() => false), cup: vi.fn(() => true), rank: vi.fn(() => true) };
  stubSlot(tabUnlockGuides, guides);
  flow.executeGameStartProcess();
  flow.executeLevelUpProcess();
  for (const shown of [1, 2]) {
    await pass(40, 0.5);
    flow.runOnlineIntervalProcess();
    expect([onShown.mock.calls.length, asked, guides.card.mock.calls]).toEqual([shown, [], []]);
    first.hideView();
  }
  await pass(2);
  expect(asked).toEqual(['LimitGiftViewTask']);
  expect(Object.values(guides).map(({ mock }) => mock.calls.length)).toEqual([2, 2, 0]);
});

const obstacles: Record<string, () => () => void> = {
  'a finger': () => {
    harness.finger.press({ x: 300, y: 600 });
    return () => harness.finger.release();
  },
  'a window': () => {
    first.showView(undefined);
    return () => first.hideView();
  },
  'a build': () => {
    const page = Entry.require(RoomViewController);
    return vi.spyOn(page, 'isInRoomBuildProgress', 'get').mockReturnValue(true).mockRestore;
  },
  'a guide': () =>
    vi.spyOn(GuideManager.prototype, 'isExecuting').mockReturnValue(true).mockRestore,
};

test.each(Object.keys(obstacles))('nothing opens over %s', async (name) => {
  const onShown = vi.fn();
  provide(['ReturningTask', 'QqSignsViewTask']);
  stubSlot(popups, {
    ReturningTask: {
      skipsGuideGates: true,
      predicate: () => true,
      execute: async () => !onShown(),
    },
  });
  const end = obstacles[name]?.();
  // Also in the very frame in which a window is asked for.
  flow.runOnlineIntervalProcess();
  flow.executeGameStartProcess();
  await pass(3);
  expect(onShown).not.toHaveBeenCalled();
  end?.();
  await pass(2);
  expect([onShown.mock.calls.length, asked]).toEqual([1, []]);
});

test('a window that comes slowly neither blocks the player nor lands on a drag', async () => {
  provide([], { SignInTask: window() });
  load = () => timers.sleep(5).then(() => prefab);
  flow.executeGameStartProcess();
  await pass(3);
  expect(harness.views.hadViewOpening).toBe(false);
  harness.finger.press({ x: 300, y: 600 });
  await pass(4);
  expect(first.isViewVisible).toBe(false);
  harness.finger.release();
  await pass(1);
  expect(first.view?.isActive()).toBe(true);
});

test('a change of page brings no offer right after another pop-up', async () => {
  provide(['NoticeViewTask', 'AdGiftBoxTask']);
  flow.executeGameStartProcess();
  for (const seconds of [100, 30, 1]) {
    flow.executePageChangeProcess();
    await pass(seconds, 0.5);
  }
  expect(asked).toEqual(['NoticeViewTask', 'AdGiftBoxTask']);
});

test('an offer outside the flows keeps the same distance, and others keep it from that one', async () => {
  provide(['AdGiftBoxTask']);
  await pass(125, 0.5);
  expect([flow.takeMoment(), flow.takeMoment()]).toEqual([true, false]);
  for (const seconds of [100, 30, 1]) {
    flow.executePageChangeProcess();
    await pass(seconds, 0.5);
  }
  expect([asked, flow.takeMoment()]).toEqual([['AdGiftBoxTask'], false]);
});

test.each([
  ['into a cup', GameModule.Cup, TabStage.Room],
  ['to the board', GameModule.Main, TabStage.Board],
])('gifts follow the player %s, and news does not', async (_, module, stage) => {
  const modules = Entry.require(TabBarManager);
  const { currentGameModule } = modules;
  onTestFinished(() => void Object.assign(modules, { currentGameModule }));
  modules.currentGameModule = GameModule.Main;
  provide(['VipRewardViewTask', 'PetRuleViewTask'], { NoticeViewTask: window() });
  flow.executeGameStartProcess();
  await pass(1);
  modules.currentGameModule = module;
  const tabs = Entry.require(TabViewController);
  vi.spyOn(tabs, 'currentTabBarStage', 'get').mockReturnValue(stage);
  first.hideView();
  await pass(1);
  expect(asked).toEqual(['VipRewardViewTask']);
});

test('the results of one morning bring one chest, without what was paid before', async () => {
  const awards = Entry.require(rankControllers.award.rose);
  const { ranking } = awards;
  const records = [3, 1, 2].map((rank) =>
    pbMsg.ActivityRankSettleRecord.create({
      rank,
      propsId: ranking.prizeAt(pbMsg.EnRankType.RANK_TYPE_DAY, rank),
    }),
  );
  ranking.rankBalance.push(...records);
  onTestFinished(() => void ranking.rankBalance.splice(0));
  const panel = vi.spyOn(awards, 'showRankAwardPanel').mockResolvedValue(true);
  vi.spyOn(ranking, 'claim').mockResolvedValue('paid').mockResolvedValueOnce('paidBefore');
  const chest = vi.spyOn(FunctionsUtils, 'showFullScreenRewardViewWithPbData');
  chest.mockImplementation((_, onClosed) => onClosed?.());
  await awards.showRankAwards();
  const prizes = records.slice(1).flatMap(({ propsId }) => rewardsOfProps(propsId));
  expect([panel.mock.calls.length, chest.mock.calls.map(([rewards]) => rewards)]).toEqual([
    3,
    [mergeRewards(prizes)],
  ]);
});

test('in the middle of play new things come one at a time', async () => {
  provide([]);
  await pass(125, 0.5);
  stubSlot(tabUnlockGuides, { rank: () => true });
  flow.executeLevelUpProcess();
  await pass(1);
  provide(['DreamStartViewTask'], {
    ChefRuleTask: {
      predicate: () => asked.length === 0,
      execute: async () => asked.push('ChefRuleTask') > 0,
    },
  });
  const counts: number[] = [];
  for (const seconds of [60, 65, 60, 65]) {
    await pass(seconds, 0.5);
    flow.runOnlineIntervalProcess();
    await pass(1);
    counts.push(asked.length);
  }
  expect(counts).toEqual([0, 1, 1, 2]);
});

test('a window on its way in the middle of play gives way to a new level', async () => {
  provide(['GiftPackViewTask'], { QqSignsViewTask: window() });
  await pass(125, 0.5);
  load = () => timers.sleep(5).then(() => prefab);
  flow.runOnlineIntervalProcess();
  await pass(1);
  flow.executeLevelUpProcess();
  await pass(8);
  expect([asked, first.isViewVisible]).toEqual([['GiftPackViewTask'], false]);
});

test.each([
  { level: 4, due: ['NoticeViewTask'], shown: [] },
  { level: 5, due: ['BankViewTask', 'NoticeViewTask'], shown: ['NoticeViewTask', 'BankViewTask'] },
  { level: 5, due: ['BankViewTask', 'PetRuleViewTask'], shown: ['PetRuleViewTask'] },
  { level: 5, due: ['BankViewTask', 'LittleShopGameStartTask'], shown: ['BankViewTask'] },
] as const)('the start at level $level with $due shows $shown', async ({ level, due, shown }) => {
  provide(due);
  PlayerManager.instance.userData.playerData.level = level;
  flow.executeGameStartProcess();
  await pass(1);
  expect(asked).toEqual(shown);
});

const unpaid = { isPaid: false, hasReward: true };
test.each<[number, FundState | null, FundState | null, PopupName]>([
  [7, null, unpaid, 'GrowthFundTask'],
  [8, null, unpaid, 'GiftPackViewTask'],
  [8, null, { isPaid: true, hasReward: true }, 'GrowthFundTask'],
  [7, { isPaid: true, hasReward: false }, unpaid, 'GiftPackViewTask'],
  [7, unpaid, unpaid, 'LifelongFundTask'],
])(
  'level %i with funds %o and %o offers %s, or tells what it opens',
  async (level, lifelong, growth, offer) => {
    provide(['GrowthFundTask', 'LifelongFundTask', 'GiftPackViewTask', 'LimitGiftViewTask']);
    PlayerManager.instance.userData.playerData.level = level;
    stubSlot(levelUpFunds, { LifelongFundTask: () => lifelong, GrowthFundTask: () => growth });
    flow.executeLevelUpProcess();
    await pass(1);
    expect(asked).toEqual([offer]);

    provide([offer, 'DreamStartViewTask']);
    flow.executeLevelUpProcess();
    await pass(1);
    expect(asked).toEqual(['DreamStartViewTask']);
  },
);

test('an hour of the loop leaves no watcher and no timer behind', async () => {
  let turns = 0;
  provide(['MatchCardTaskCheckTimeoutTask'], {
    QqSignsViewTask: window({
      isDue: () => ++turns % 2 === 0,
      onShown: (controller) => controller.hideView(),
    }),
  });
  let isHeld = true;
  stubHook(popupHooks.cantPopup, () => isHeld);
  flow.warmUp();
  await pass(75, 0.5);
  expect(turns).toBe(0);
  isHeld = false;

  const added = vi.spyOn(ViewWatchers.prototype, 'add');
  const removed = vi.spyOn(ViewWatchers.prototype, 'remove');
  const countTimers = () => (Reflect.get(timers, 'timers') as Map<number, unknown>).size;
  await pass(60, 0.5);
  const before = countTimers();
  await pass(3600, 0.5);
  expect([turns, added.mock.calls.length, removed.mock.calls.length]).toEqual([41, 20, 20]);
  expect(countTimers()).toBeLessThanOrEqual(before);

  first.showView(undefined);
  await pass(1);
  first.hideView();
  await pass(1);
  expect(asked).toEqual(['MatchCardTaskCheckTimeoutTask']);
});
