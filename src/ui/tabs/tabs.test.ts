/*
 * Tests the tab bars, their pages and the change between the main game and the cup on a simulated
 * screen. Each test starts in the main game's room. Empty test pages replace the real ones, and
 * `load` serves their prefabs, so a test can make a page fail through `broken` or hold it back
 * through `gate`. Most checks then compare `seen()`, the names of the visible pages, with the one
 * page that should be open.
 */
import { afterEach, beforeAll, beforeEach, expect, it, type MockInstance, vi } from 'vitest';
import { contentServer } from '../../../tests/support/content-server';
import { useTunables } from '../../../tests/support/tunables';
import { AssetBundleInfoChecker } from '../../core/assets/asset-bundle-info-checker';
import { AssetsManager } from '../../core/assets/assets-manager';
import { Entry } from '../../core/entry';
import { EventManager } from '../../core/event-manager';
import { EventName } from '../../core/event-name';
import { GameModule } from '../../core/game-enum';
import { Logger } from '../../core/logger';
import type { Scope } from '../../core/port';
import { attachDuringTest, stubSlot } from '../../core/stub-port';
import { type Node, Prefab, registered, stage } from '../../engine';
import { Finger, findVisibleNode } from '../../engine/host/node/finger';
import { runUntil } from '../../engine/host/node/until';
import { playerFeature } from '../../player/feature';
import { PlayerManager } from '../../player/player-manager';
import { BaseView } from '../base-view';
import { levelAnnounced } from '../level/ports';
import { mainScreenFeature } from '../main-screen-feature';
import { vibration } from '../settings/vibration';
import { ViewHarness } from '../view-harness';
import { cupPages, mainPages, pageOf } from './pages';
import { moduleChanged, moduleLeaving, tabPorts } from './ports';
import { TabBarManager } from './tab-bar-manager';
import { TabBarViewController } from './tab-bar-view-controller';
import { TabStage } from './tab-stage';
import { TabViewController } from './tab-view-controller';

/** Paths of prefabs that can't be loaded. The other pages load as soon as `gate` has resolved. */
const broken = new Set<string>();
/**
 * Each load waits for the promise that is here when it starts. Replacing the promise later doesn't
 * release loads that already wait for the old one.
 */
let gate: Promise<void> = Promise.resolve();

abstract class TestView extends BaseView {
  override viewPrefabDirectory(): string {
    return 'test';
  }
}
/** Creates an empty page for each of these names. */
const controllers = ['Room', 'Board', 'Card', 'CupRoom'].map((name) => {
  // The classes are created inside the callback, so that each name gets its own pair and
  // `Entry.require` can tell the pages apart.
  class TestPageView extends TestView {}
  class TestPageController extends TabBarViewController {
    /**
     * Only the board hides the tab bar, so the tests can cover both kinds of page.
     */
    override get showTabBar(): boolean {
      return name !== 'Board';
    }
  }
  registered(`${name}View`)(TestPageView);
  registered(`${name}ViewController`)(TestPageController);
  return TestPageController;
});

function providePages(scope: Scope): void {
  // The order must match the list of names above. Each page is wrapped in a function, so its
  // controller is looked up only when somebody asks for the page.
  const [room, board, card, cupRoom] = controllers.map((Type) => () => Entry.require(Type));
  const { Room, Board, Card } = TabStage;
  scope.provide(mainPages, { [Room]: room, [Board]: board, [Card]: card });
  // The cup has its own room, shares the card page with the main game and has no board.
  scope.provide(cupPages, { [Room]: cupRoom, [Card]: card });
}

/** Keeps pages from loading until the returned function is called. */
function holdPages(): () => void {
  let open = () => {};
  // The callback of a promise runs at once, so `open` already holds the real `resolve` when it is
  // returned.
  gate = new Promise((resolve) => {
    open = resolve;
  });
  return open;
}

async function load(path: string): Promise<Prefab> {
  // Other prefabs, such as the tab bar, come from the normal asset loader and are affected by
  // neither `gate` nor `broken`.
  if (!path.startsWith('test/')) return AssetsManager.instance.loadAssetAsync(path, 'prefab');
  await gate;
  // This is checked after the wait, so what counts is the content of `broken` when the gate opens,
  // not when the load began.
  if (broken.has(path)) throw new Error(`${path} can't be loaded`);
  const options = { viewLayer: 0, viewAnimation: 0, showMask: false };
  const name = path.replace('test/', '');
  return new Prefab(
    { name, width: 750, height: 1624, components: [['ViewOptions', options]] },
    path,
  );
}

let harness: ViewHarness;
let tabs: TabViewController;
let manager: TabBarManager;
let vibrate: MockInstance;

beforeAll(() => Logger.divert(() => {}));

beforeEach(async () => {
  useTunables();
  harness = await ViewHarness.create(load);
  Object.assign(harness.screen.host, { network: contentServer });
  vibrate = vi.spyOn(harness.screen.host.device, 'vibrate').mockReset();
  await AssetBundleInfoChecker.start();
  await harness.start(playerFeature, mainScreenFeature, { controllers, install: providePages });
  // Level 18 is enough for the card tab, which is locked at level 9 in a later test.
  PlayerManager.instance.userData.playerData.level = 18;
  manager = Entry.require(TabBarManager);
  tabs = Entry.require(TabViewController);
  // The module must be chosen first, because `warmUp` enters the tab bar of the current module.
  manager.chooseModule();
  manager.warmUp();
  // A test that began during the first transition would mix its own page change with that one.
  await runUntil(() => seen() === 'room_view' && !tabs.view?.isTransiting);
});

afterEach(() => {
  broken.clear();
  // A promise that a test left unresolved would block the pages of the next test.
  gate = Promise.resolve();
  harness.destroy();
});

/**
 * The first node with this name decides. A node under a hidden parent counts as inactive, and so
 * does a name that isn't found.
 */
const isActive = (name: string): boolean => {
  for (const node of stage.root.walk()) if (node.name === name) return node.activeInHierarchy;
  return false;
};
/**
 * Two visible pages give 'room_view card_view', which equals no single name. A comparison with one
 * name therefore also proves that the other pages are hidden.
 */
const seen = (): string =>
  ['room_view', 'board_view', 'card_view', 'cup_room_view'].filter(isActive).join(' ');

it('a tap on a tab opens its page, and the bar hides where a page needs the space', async () => {
  harness.finger.tap('items/board');
  await runUntil(() => seen() === 'board_view' && !isActive('tab_bar'));
  // The board is still open and doesn't want the bar, so this request must have no effect.
  tabs.bringTabBarToVision();
  expect(isActive('tab_bar')).toBe(false);
  tabs.showViewController(TabStage.Room);
  await runUntil(() => seen() === 'room_view' && isActive('tab_bar'));
  harness.finger.tap('items/card');
  await runUntil(() => seen() === 'card_view');
  expect(tabs.currentTabBarStage).toBe(TabStage.Card);
});

it('the phone vibrates once when the player turns the page, but not when the game does', async () => {
  expect(vibrate).not.toHaveBeenCalled();
  harness.finger.tap('items/card');
  await runUntil(() => seen() === 'card_view');
  expect(vibrate).toHaveBeenCalledOnce();
  vibration.play();
  tabs.showViewController(TabStage.Room);
  await runUntil(() => seen() === 'room_view');
  // The board's button for the room also turns the page with `enter`.
  void tabs.enter(TabStage.Card);
  await runUntil(() => seen() === 'card_view');
  // The tap made one call. The direct `play` and the two page turns after it add two in total, not
  // three.
  expect(vibrate).toHaveBeenCalledTimes(3);
  // Behind the curtain, the page is turned by the game and not by the player, so the phone doesn't
  // vibrate.
  tabs.exit();
  void tabs.enter(TabStage.Room);
  await runUntil(() => seen() === 'room_view');
  expect(vibrate).toHaveBeenCalledTimes(3);
});

it("the current page stays if the next one can't load, and the tab that was tapped last opens", async () => {
  broken.add('test/board_view');
  harness.finger.tap('items/board');
  await runUntil(() => tabs.currentTabBarStage === TabStage.Room);
  expect(seen()).toBe('room_view');

  broken.clear();
  const open = holdPages();
  harness.finger.tap('items/board');
  // Loads that start from now on pass at once, while a load that already waits stays held until
  // `open` is called. That lets the card, tapped last, overtake the board.
  gate = Promise.resolve();
  harness.finger.tap('items/card');
  await runUntil(() => seen() === 'card_view');
  open();
  await runUntil(() => seen() === 'card_view');
});

it.each([
  ['a page', 'items/card'],
  ['the list of cups', 'items/cup'],
])(
  '%s that is still loading is dropped when the player continues on the current page',
  async (_, tab) => {
    // The fourth controller, the cup's room, serves as the list of cups, because any controller
    // with a view will do here.
    const [, , , list] = controllers.map((Type) => Entry.require(Type));
    stubSlot(tabPorts, { cupList: () => list ?? null });
    const open = holdPages();
    harness.finger.tap(tab);
    // The cancellation must come before `open`, while the tapped view is still loading.
    harness.views.cancelTouchesAndPendingUi();
    open();
    await runUntil(() => tabs.currentTabBarStage === TabStage.Room);
    // Gives the dropped view time to appear by mistake before the check.
    await harness.settle();
    expect(seen()).toBe('room_view');
  },
);

it('the old page fades out over the next one, which is visible at once', async () => {
  const room = findVisibleNode('room_view') as Node;
  // Lists the visible siblings from back to front, so a 'last page' after the page's name means
  // that the snapshot lies on top.
  const shown = () => room.parent?.children.filter(({ active }) => active).map(({ name }) => name);
  // Lessons turn the page with this call instead of a tap, and so does the button that leads from
  // the board to the room.
  void tabs.enter(TabStage.Board);
  await runUntil(() => seen() === 'board_view');
  expect(shown()).toEqual(['board_view', 'last page']);

  tabs.showViewController(TabStage.Room);
  await runUntil(() => seen() === 'room_view');
  // The snapshot of the first page is still fading out, now over the room.
  expect(shown()).toEqual(['room_view', 'last page', 'last page']);
  // A snapshot fades for 0.15 seconds, so both are gone after this wait.
  harness.screen.wait(0.5);
  expect(shown()).toEqual(['room_view']);

  // A tap on the tab of the open page must not leave a snapshot, because no page is hidden.
  harness.finger.tap('items/room');
  await harness.settle();
  expect(shown()).toEqual(['room_view']);
});

it("when one thumb turns the page, the other can't open anything on the old page", () => {
  const open = vi.fn();
  const room = findVisibleNode('room_view') as Node;
  room.on('touch-end', open);
  // The second finger has to press before the tap and release after it. Nothing is awaited in
  // between, so the tap itself must already cancel this touch.
  const other = new Finger(harness.screen, 2).press(room);
  harness.finger.tap('items/card');
  other.release();
  expect(open).not.toHaveBeenCalled();
});

it("the tab of the current page is marked again if the list of cups can't open", async () => {
  const [, , , list] = controllers.map((Type) => Entry.require(Type));
  stubSlot(tabPorts, { cupList: () => list ?? null });
  broken.add('test/cup_room_view');
  harness.finger.tap('items/cup');
  // The tab is marked at once, before it is known whether the list can open.
  expect(tabs.currentTabBarStage).toBe(TabStage.Cup);
  // The failure reaches the callback in `showCupView`, which marks the previous tab again.
  await runUntil(() => tabs.currentTabBarStage === TabStage.Room);
  expect(seen()).toBe('room_view');
});

it('tabs open at their level, and a locked tab shows what will be there', async () => {
  const { playerData } = PlayerManager.instance.userData;
  playerData.level = 9;
  EventManager.dispatch(EventName.GUIDE_END);
  // The result is false because the page doesn't open. The placeholder appears instead, and the
  // selection stays on the room.
  expect(tabs.showViewController(TabStage.Card)).toBe(false);
  await runUntil(() => isActive('placeholder_view'));
  harness.screen.wait(0.3);
  harness.finger.tap('placeholder_view/panel/ok_btn');
  await runUntil(() => !isActive('placeholder_view'));
  expect([tabs.currentTabBarStage, seen()]).toEqual([TabStage.Room, 'room_view']);

  playerData.level = 18;
  levelAnnounced.emit();
  // The comparison with false matters: if the view or the item were missing, the value would be
  // undefined and must not pass for unlocked.
  await runUntil(() => tabs.view?.tabBar.barItemAtIndex(TabStage.Card)?.isLocked === false);
});

it('the module changes behind the curtain, or stays the same if the new one fails or loads too slowly', async () => {
  const { cupData } = PlayerManager.instance.userData;
  broken.add('test/cup_room_view').add('test/card_view');
  // The two stages fail at different points. The room is loaded before the old tab bar exits,
  // while the card is loaded only when the new tab bar enters, so the second attempt has more to
  // undo.
  for (const stage of [TabStage.Room, TabStage.Card]) {
    await harness.screen.runUntilSettled(
      manager.switchBetween(GameModule.Main, GameModule.Cup, '7', stage),
    );
    // Module 1 is the main game and 2 is the cup. The saved cup id must be empty again, too.
    expect([manager.currentGameModule, cupData.curCupId, seen()]).toEqual([1, '', 'room_view']);
  }
  broken.clear();
  const open = holdPages();
  // Nothing is broken now, but the held pages outlast the time limit, which has to count as a
  // failure as well.
  await harness.screen.runUntilSettled(manager.switchBetween(GameModule.Main, GameModule.Cup, '7'));
  expect([manager.currentGameModule, seen()]).toEqual([1, 'room_view']);
  // The late files arrive when the player is back in the main game, where the tabs must still
  // work.
  open();
  harness.finger.tap('items/board');
  await runUntil(() => seen() === 'board_view');

  await harness.screen.runUntilSettled(manager.switchBetween(GameModule.Main, GameModule.Cup, '7'));
  expect([manager.currentGameModule, cupData.curCupId, seen()]).toEqual([2, '7', 'cup_room_view']);
  const leave = vi.fn();
  attachDuringTest(moduleLeaving, leave);
  // This queues a change to the board without waiting for it. The next request joins the queue,
  // finds that the cup is no longer the current module and does nothing.
  manager.jumpToMainBoard();
  // The end of the cup also requests this change, but the change must happen only once.
  await harness.screen.runUntilSettled(manager.switchBetween(GameModule.Cup, GameModule.Main));
  // If the second request had also run, `leave` would have been called twice.
  expect([cupData.curCupId, seen(), leave.mock.calls.length]).toEqual(['', 'board_view', 1]);
});

it('a module opens at the requested page, and no page is turned behind the curtain', async () => {
  // If files load slowly, the start of the game ends during the change.
  attachDuringTest(moduleChanged, () => manager.warmUp());
  // The hook above calls `warmUp` in the middle of this change. It waits for the change to end and
  // must then leave the card open instead of going to the first page.
  await harness.screen.runUntilSettled(
    manager.switchBetween(GameModule.Main, GameModule.Cup, '7', TabStage.Card),
  );
  expect([seen(), vibrate.mock.calls.length]).toEqual(['card_view', 0]);
  // Meanwhile the room loads, so that the player doesn't find an empty page there later.
  await runUntil(() => Boolean(pageOf(GameModule.Cup, TabStage.Room)?.view?.isValid()));
  // The room was placed in the background and must not have become visible.
  expect(seen()).toBe('card_view');
});
