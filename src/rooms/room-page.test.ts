/*
 * Plays through the page of the main room with finger taps and direct calls, and checks both what
 * is on the screen and what the model holds. The whole game is started once, so the page, the
 * player's data and the singletons are shared by all tests. Before each test the room, the stars
 * and the file faults are reset and the room is built up again. Time passes only when a test lets
 * it, through `pass`, `until` or the harness. A test that replaces a loader or opens a view
 * therefore has to put it back, or the next test starts from a changed game.
 */
import { afterAll, beforeAll, beforeEach, expect, it, vi } from 'vitest';
import { startAllFeatures } from '../../tests/support/content-harness';
import { type FileFault, fileFaults } from '../../tests/support/file-faults';
import { BoardType } from '../board/model/game-board-define';
import { LevelModel } from '../config/models';
import { AssetsManager } from '../core/assets/assets-manager';
import { Entry } from '../core/entry';
import { ShareType } from '../core/game-enum';
import { stubSlot } from '../core/stub-port';
import { TipsManager } from '../core/tips-manager';
import { clock, type Node, ProgressBar, stage } from '../engine';
import { findVisibleNode } from '../engine/host/node/finger';
import { runUntil as stepUntil } from '../engine/host/node/until';
import { PlatformManager } from '../platform/platform-manager';
import { PlayerManager } from '../player/player-manager';
import { ResourceType } from '../player/resource-type';
import { UserDataModel } from '../player/user-data-model';
import { CommonViewController } from '../ui';
import { StatusBarViewController } from '../ui/status/status-bar-view-controller';
import type { ViewHarness } from '../ui/view-harness';
import { BuildRoomViewController } from './building/build-room-view-controller';
import { PassRoomViewController } from './finished/pass-room-view-controller';
import type { CurrentRoom } from './model/current-room';
import { RoomInfoProvider } from './model/room-info-provider';
import { roomPuzzles } from './model/room-puzzles';
import { RoomResourceLoader } from './model/room-resource-loader';
import { UserSceneDataModel } from './model/user-scene-data-model';
import { roomPorts } from './ports';
import { RoomViewController } from './room-view-controller';
import { hideGameUI, showGameUI } from './screen-space';

let harness: ViewHarness;
let page: RoomViewController;
let room: CurrentRoom;

const { Star } = ResourceType;
const stars = () => PlayerManager.instance.userResData.getResourceByType(Star);

beforeAll(async () => {
  harness = await startAllFeatures();
  // Close the stage, because nothing has to be drawn.
  stage.destroyRenderer();
  // A single level, so that no level windows open.
  LevelModel.replaceModels([{ id: '1', needxp: 0, reward: [] }]);
  // The puzzles have their own tests.
  roomPuzzles.isEnabled = false;
  page = Entry.require(RoomViewController);
  await harness.views.placeView(page);
  page.focus();
  // This model follows the player: after a move, the same object reports the id and the built
  // objects of the new room. Tests must therefore keep old values, such as `nextRoom`, before they
  // move on.
  room = RoomInfoProvider.mainRoom;
});
afterAll(() => harness.destroy());

beforeEach(async () => {
  fileFaults.clear();
  // The tests count on an empty first room and exactly 9000 stars, for example when they expect
  // 9000 minus the cost of one object. The room is shown last, because it is drawn from this data.
  RoomInfoProvider.sceneData.gotoScene('1060001');
  PlayerManager.instance.userResData.setResourceByType(Star, 9000);
  await showAgain();
});

/** Lets frames pass, with time between them for files to load. */
async function pass(seconds: number): Promise<void> {
  // Half a second is 15 frames. The wait for `setImmediate` after each frame gives Node a turn to
  // finish real file reads, which a loop of synchronous waits would hold up.
  for (let frame = 0; frame < seconds * 30; frame++) {
    harness.screen.wait(1 / 30);
    await new Promise((resolve) => setImmediate(resolve));
  }
}

const until = (condition: () => unknown) => stepUntil(condition, { step: 0.05 });

/**
 * Looks the prices up anew at each call, because they are replaced after a purchase. The list is
 * empty while the buttons aren't visible, so conditions such as `prices().length === 5` can simply
 * be polled.
 */
const prices = (): readonly Node[] =>
  findVisibleNode('room_view/btns')?.children.filter(({ active }) => active) ?? [];
const price = (index: number): Node => prices()[index]?.find('btn') as Node;

/** Builds everything in the room except for one object. */
async function buildAlmostAll(): Promise<void> {
  // Skips the payment and the animations by changing the model alone, so the room has to be shown
  // again afterwards. The object left out is the last of the last row, which leaves a single
  // price, `price(0)`, that finishes the room.
  for (const { id } of room.upgradeLines.flat().slice(0, -1)) room.unlockRoomObject(id);
  await showAgain();
}

/**
 * Loads the next room in advance. The game's clock runs fast in this test, so on a busy machine the
 * room would seem to load too slowly.
 */
async function fetchNextRoom(): Promise<void> {
  const path = RoomResourceLoader.roomPrefabPathWithId(room.nextRoom?.id ?? '');
  await harness.screen.runUntilSettled(AssetsManager.instance.loadPrefabAsync(path));
}

async function showAgain(): Promise<void> {
  // Without this, the room on the screen would stay as it was before the model changed.
  page.destroyRoom();
  await harness.screen.runUntilSettled(page.showCurrentRoom());
  await pass(0.5);
}

it('sells an object only once however fast the player taps, and lets the player build elsewhere meanwhile', async () => {
  const [first] = room.upgradeLines;
  // Copies the positions, because the taps must hit the same spot on the screen even after the
  // price there has been replaced by another one.
  const at = { ...price(0).worldPosition };
  const other = { ...price(1).worldPosition };
  const cost = first?.[0]?.unlockMagicnum ?? 0;
  // The player keeps tapping while the next price appears in the same place.
  for (let tap = 0; tap < 12; tap++) {
    // The taps cover 12 × 0.3 = 3.6 seconds. If a later tap bought the next object of the row, the
    // count below would be 2 and more than one cost would be missing.
    harness.finger.tap(at);
    harness.screen.wait(0.3);
  }
  expect([stars(), room.builtObjectIds.length]).toEqual([9000 - cost, 1]);
  harness.finger.tap(other);
  // There is no wait after the tap: the purchase has to be in the model at once, while the first
  // object is still being built.
  expect(room.builtObjectIds.length).toBe(2);
  expect(page.isInRoomBuildProgress).toBe(true);

  // Whatever was paid for must be in the record, even if the app ends here.
  PlayerManager.forceSync();
  // A new model is used because the one in memory would show the purchases even if they had never
  // been stored.
  const kept = new UserDataModel().getArea(UserSceneDataModel).allBuiltObjectIds;
  expect(kept).toEqual(room.builtObjectIds);
  // Lets both purchases run to their end, so that no animation reaches into the next test.
  await until(() => prices().length === 5);
});

it('lets touched furniture hop and shakes the price of its next object, but sells nothing', () => {
  // The groups are ordered from back to front and a touch goes to the frontmost hit, so nothing
  // can cover the last group. Its next object is the one with the fifth price.
  const group = page.view?.getRoom()?.objects.at(-1)?.node as Node;
  const shortcut = price(4);
  harness.finger.tap({ x: group.worldPosition.x, y: group.worldPosition.y - 90 });
  harness.screen.wait(0.05);
  // Both are checked in the middle of their movement. One second later they must be back at rest,
  // or repeated touches would leave the furniture distorted.
  expect(group.scaleY).not.toBeCloseTo(1);
  expect(shortcut.angle).not.toBe(0);
  harness.screen.wait(1);
  expect([group.scaleY, shortcut.angle]).toEqual([expect.closeTo(1), 0]);
  expect([stars(), room.builtObjectIds]).toEqual([9000, []]);
});

it('hides the entrance buttons until the last bought object has appeared', async () => {
  const x = () => findVisibleNode('left_btn_list')?.x ?? 0;
  // A position of 0 stands for a list that isn't there yet, so this waits until the buttons have a
  // real place to compare with later.
  await until(x);
  const home = x();
  for (const index of [0, 1]) {
    harness.finger.tap(price(index));
    await pass(0.5);
    // Checked after both purchases, because the end of the first must not bring the buttons back
    // while the second is still running.
    expect(x()).toBeLessThan(-stage.size.width / 2);
  }
  await until(() => !page.isInRoomBuildProgress);
  await pass(0.5);
  expect(x()).toBeCloseTo(home);
});

it.each<[FileFault, string]>([
  ['lost', '1060001'],
  ['silent', '1060004'],
])(
  'lets the player stay if the file of the next room is %s, and go there later',
  async (fault, roomId) => {
    RoomInfoProvider.sceneData.gotoScene(roomId);
    await buildAlmostAll();
    // Read now, because after the move `room.nextRoom` would be the room after that one.
    const { nextRoom } = room;
    fileFaults.set(`room${nextRoom?.id}`, fault);
    harness.finger.tap(price(0));
    await until(() => findVisibleNode('go_btn'));
    await pass(1);
    harness.finger.tap('go_btn');
    await until(() => findVisibleNode('common_view'));
    await pass(0.5);
    harness.finger.tap('common_view/panel/close_btn');
    await until(() => !page.isInRoomBuildProgress);
    // Closing the question means staying: the last object is kept as bought, but the player is
    // still in the old room.
    expect([room.roomId, room.isRoomObjectAllBuilt]).toEqual([roomId, true]);
    await until(() => !findVisibleNode('party') && !findVisibleNode('curtain'));
    // A player who has chosen to stay isn't asked again each time they come back from the board.
    page.onTabBarTransiteFocus();
    expect(page.isInRoomBuildProgress).toBe(false);

    // The board offers the way to the next room.
    fileFaults.clear();
    // The faults have to be cleared first, or this load would meet the same fault again.
    await fetchNextRoom();
    const building = Entry.require(BuildRoomViewController);
    // Nothing is left to build, so true can only mean that the player may move on.
    expect(building.canBuildOrMoveOn(BoardType.MAIN)).toBe(true);
    building.tryOpenListOrMoveOn();
    await until(() => findVisibleNode('go_btn'));
    await pass(1);
    harness.finger.tap('go_btn');
    await until(() => !page.isInRoomBuildProgress);
    expect([room.roomId, room.builtObjectIds]).toEqual([nextRoom?.id, []]);
    expect(page.view?.getRoom()?.roomId).toBe(nextRoom?.id);
    await until(() => prices().length === 5 && !findVisibleNode('curtain'));
  },
);

it.each([
  ['its furniture is still on the way', '1060002_spines'],
  ['there is nothing to celebrate with', 'pass_room_view'],
])('opens the next room even if %s', async (_, lost) => {
  await buildAlmostAll();
  fileFaults.set(lost, 'lost');
  // The room itself must be loaded before the loader is replaced, so that only the furniture or
  // the celebration is missing.
  await fetchNextRoom();
  const { loadPrefabAsync } = AssetsManager.instance;
  // A promise that never settles is the hardest case: the game gets neither a result nor an error,
  // and must go on by itself.
  const load = (path: string) =>
    path.includes(lost) ? new Promise(() => {}) : loadPrefabAsync(path);
  Object.assign(AssetsManager.instance, { loadPrefabAsync: load });
  const party = Entry.require(PassRoomViewController);
  // A view left from an earlier test would be used again without loading, and the missing file
  // would go unnoticed.
  party.destroyView();

  harness.finger.tap(price(0));
  // With a celebration, the player has to tap the button. Without one, the curtain comes directly.
  await until(() => findVisibleNode('go_btn') || findVisibleNode('curtain'));
  await pass(1);
  if (findVisibleNode('go_btn')) harness.finger.tap('go_btn');
  await until(() => !page.isInRoomBuildProgress && !findVisibleNode('curtain'));
  // The new room must be usable right away, so its first price is bought while the loader is still
  // replaced.
  harness.finger.tap(price(0));
  expect([room.roomId, room.builtObjectIds.length]).toEqual(['1060002', 1]);
  // The manager is shared, so later tests would wait forever for these files if the loader weren't
  // put back.
  Object.assign(AssetsManager.instance, { loadPrefabAsync });
  party.destroyView();

  await harness.screen.runUntilSettled(party.playNewRoomAnimation(room.roomId));
  expect(party.isViewVisible).toBe(false);
});

it('shares a finished room, and pays once, for a share that took long enough', async () => {
  const { platform } = PlatformManager.instance;
  const share = vi.spyOn(platform, 'share').mockImplementation(() => {});
  vi.spyOn(platform, 'enablePassRoomShareReward').mockReturnValue(true);
  const energy = () => PlayerManager.instance.userResData.getResourceByType(ResourceType.Power);
  PlayerManager.instance.userResData.setResourceByType(ResourceType.Power, 500);
  const party = Entry.require(PassRoomViewController);
  const status = Entry.require(StatusBarViewController);
  status.showView();
  await until(() => status.isShowed);
  hideGameUI();
  // Not awaited, because the test has to tap the buttons of this view while it is open.
  void party.playCatHappyAnimation(room.roomId, '1060002');
  await until(() => findVisibleNode('share_btn'));
  await pass(1);

  // The counter waits beyond the upper edge of the screen, so it is seen once its y is less than
  // the height of the stage. A missing counter counts as infinitely high, that is, not seen.
  const isCounterSeen = () =>
    (findVisibleNode('power_layer')?.worldPosition.y ?? Infinity) < stage.size.height;
  const after: [energy: number, isCounterSeen: boolean][] = [];
  const device = vi.spyOn(clock, 'wallTime').mockReturnValue(0);
  // The device's clock goes from 0 to 1000, 6000 and 11000 ms. One second away is too short for a
  // reward, the first five seconds pay 5 energy, and the second five pay nothing more.
  for (const secondsAway of [1, 5, 5]) {
    harness.finger.tap('share_btn');
    // The game's clock stops while the player is away, so only the device's clock advances.
    device.mockReturnValue(clock.wallTime() + secondsAway * 1000);
    party.onAppEnterForeground();
    // Noted before any frame passes, so the energy must be added at the moment of return and not
    // when an animation ends.
    after.push([energy(), isCounterSeen()]);
    await pass(5);
  }
  // The energy counter appears for the reward, then disappears again.
  expect(after).toEqual([
    [500, false],
    [505, true],
    [505, false],
  ]);
  expect(share).toHaveBeenLastCalledWith(
    {
      title: expect.stringContaining('我布置好了'),
      imageUrl: expect.stringContaining('/wxshare/room/1060001.png'),
      query: '',
    },
    ShareType.CHAPTER_COMPLETE,
  );

  // The energy counter must not cover the map if the player leaves this page before the reward has
  // reached the counter.
  RoomInfoProvider.sceneData.hasGotShareReward = false;
  harness.finger.tap('share_btn');
  party.onAppEnterForeground();
  harness.finger.tap('go_btn');
  await pass(0.4);
  expect([energy(), isCounterSeen()]).toEqual([510, false]);
  party.destroyView();
  status.destroyView();
  // The UI and the mocks are shared with the tests that follow, so both are restored here.
  showGameUI();
  vi.restoreAllMocks();
});

it('sells one object for a double tap in the list, although the closing list shows outdated prices', async () => {
  Entry.require(BuildRoomViewController).tryOpenListOrMoveOn();
  await until(() => findVisibleNode('enter_btn'));
  await pass(0.4);
  // No tip may say that stars are missing for the next object in that row.
  const tell = vi.spyOn(Entry.require(TipsManager), 'show');
  // The stars are just enough for one object. A second tap that still counted would find 0 stars
  // and call `show`, which the spy would record.
  PlayerManager.instance.userResData.setResourceByType(
    Star,
    room.upgradeLines[0]?.[0]?.unlockMagicnum ?? 0,
  );
  for (let tap = 0; tap < 3; tap++) {
    harness.finger.tap('enter_btn');
    harness.screen.wait(0.25);
  }
  expect([room.builtObjectIds.length, tell.mock.calls]).toEqual([1, []]);
  await until(() => !page.isInRoomBuildProgress);
});

it('keeps the focused furniture in place when the screen size changes', async () => {
  const { host } = harness.screen;
  // Rounded, because scaling the room there and back leaves tiny differences.
  const places = () => prices().map(({ worldPosition: { x, y } }) => [x, y].map(Math.round));
  const before = places();
  const { view } = page;
  const shown = view?.getRoom();
  const [first] = shown?.objects ?? [];
  if (!view || !first) throw new Error('There is no room.');
  await harness.screen.runUntilSettled(view.focusNode(first.node, 1.7, 0.1));
  const seen = () => [shown?.node.x, shown?.node.y].map((place = 0) => Math.round(place));
  const formerly = seen();
  host.resize(1000, 1000);
  // Read without letting a frame pass, so the room must be moved during the resize itself.
  const now = seen();
  expect(now).not.toEqual(formerly);
  // Focusing again calculates the place from scratch. If the resize had put the room anywhere
  // else, it would move now.
  await harness.screen.runUntilSettled(view.focusNode(first.node, 1.7, 0.1));
  expect(seen()).toEqual(now);
  host.resize(750, 1624);
  expect(seen()).toEqual(formerly);
  // The room is still focused, so the prices are back in their old places only after `defocus`.
  expect(places()).not.toEqual(before);
  await harness.screen.runUntilSettled(view.defocus(0.1));
  expect(places()).toEqual(before);
});

it('opens the list for a player who comes from the board to build, but not while something is being built', async () => {
  const list = Entry.require(BuildRoomViewController);
  harness.finger.tap(price(0));
  // The purchase above is still running, so this call must do nothing. The same call opens the
  // list once the building has ended.
  list.tryOpenListOrMoveOn();
  expect(list.isViewVisible).toBe(false);
  await until(() => !page.isInRoomBuildProgress);
  list.tryOpenListOrMoveOn();
  await until(() => list.buildButtonShape());
  // The list closes after a purchase, but not if the player has opened it again by then.
  void list.buildGuidedObject();
  await harness.screen.runUntilSettled(new Promise((resolve) => list.hideView(resolve)));
  list.showView();
  // Leaves time for the closing that follows the purchase, which must not hit the list that was
  // opened again.
  await pass(1.5);
  expect(list.isViewVisible).toBe(true);
  await harness.screen.runUntilSettled(new Promise((resolve) => list.hideView(resolve)));
  await until(() => !page.isInRoomBuildProgress);
});

it('lets a guide find and use the first price that the player can pay, and shows how much is built', async () => {
  const list = Entry.require(BuildRoomViewController);
  const [first = [], second = []] = room.upgradeLines;
  // Fills the first row, so that the first price to be found is in the second row.
  for (const { id } of first) RoomInfoProvider.sceneData.buildObject(id);
  // While the list is closed there is no button to point at, and the purchase is refused with
  // false instead of waiting.
  expect([list.buildButtonShape(), await list.buildGuidedObject()]).toEqual([null, false]);
  list.showView();
  await until(() => list.buildButtonShape());
  // The list is still moving while it opens, and the bounds are compared exactly.
  await pass(0.6);
  expect(list.buildButtonShape()).toEqual(findVisibleNode('enter_btn')?.worldBounds);
  const bar = findVisibleNode('room_progress')?.component(ProgressBar);
  expect(bar?.progress, 'the share of the room that is built').toBeCloseTo(
    first.length / room.objects.length,
  );
  // Two calls at the same moment may buy only one object: the first gets true, the second false.
  // The progress thus grows by one object, not two.
  const results = harness.screen.runUntilSettled(
    Promise.all([list.buildGuidedObject(), list.buildGuidedObject()]),
  );
  expect([await results, room.builtObjectIds.at(-1)]).toEqual([[true, false], second[0]?.id]);
  expect(bar?.progress).toBeCloseTo((first.length + 1) / room.objects.length);
  expect(page.isInRoomBuildProgress).toBe(false);
});

it('celebrates a room that was finished behind a level window, but only when no other window is open', async () => {
  await fetchNextRoom();
  const [before, last] = room.upgradeLines.flat().slice(-2);
  for (const { id } of room.upgradeLines.flat().slice(0, -2)) room.unlockRoomObject(id);
  await showAgain();
  let closeWindow: ((hasRisen: boolean) => void) | undefined;
  const status = Entry.require(StatusBarViewController);
  // Holds the first purchase at the level check until the test calls `closeWindow`. Only one call
  // is replaced, so the second purchase goes through the real check.
  vi.spyOn(status, 'checkUpLevel').mockImplementationOnce((done) => {
    closeWindow = done;
  });
  void page.buyByShortcut(before?.id ?? '', { x: 0, y: 0 });
  await until(() => closeWindow);
  // Finishes the room while the first purchase is still held, so the celebration has to wait for
  // it.
  void page.buyByShortcut(last?.id ?? '', { x: 0, y: 0 });
  await pass(7);
  const requestOffers = vi.fn();
  stubSlot(roomPorts, { executeLevelUpProcess: requestOffers });
  const dialog = Entry.require(CommonViewController);
  dialog.showTip('');
  await until(() => dialog.view?.isActive());
  // Reports a risen level while the dialog is open. The celebration may start only after the
  // dialog is hidden, and the move to the next room then takes the place of the level offers.
  closeWindow?.(true);
  await pass(7);
  expect(findVisibleNode('go_btn')).toBeNull();
  dialog.hideView();
  await until(() => findVisibleNode('go_btn'));
  await pass(1);
  harness.finger.tap('go_btn');
  await until(() => !page.isInRoomBuildProgress);
  expect(room.roomId).toBe('1060002');
  await pass(1);
  expect(requestOffers).not.toHaveBeenCalled();
});

it.each<[string, (objectId: string) => Promise<unknown>]>([
  ['its payment fails', (id) => page.runUnlockObjectProcess(id, () => Promise.reject('broken'))],
  ['its payment never ends', (id) => page.runUnlockObjectProcess(id, () => new Promise(() => {}))],
  [
    'its file never comes',
    async (id) => {
      fileFaults.set('1060001_spines', 'lost');
      // The room is removed and loaded again under the fault, because furniture that is already
      // loaded would need no file.
      page.destroyRoom();
      await page.loadAllRoomResources();
      await page.buyByShortcut(id, { x: 0, y: 0 });
    },
  ],
  [
    'the page is gone',
    async (id) => {
      const built = page.buyByShortcut(id, { x: 0, y: 0 });
      // Removes the view in the middle of the purchase, so the building has to end without a room
      // to show it in.
      page.destroyView();
      await built;
    },
  ],
])('shows the gained experience and all entrance buttons again, even if %s', async (_, build) => {
  const status = Entry.require(StatusBarViewController);
  status.showView();
  await until(() => status.view?.isActive() && findVisibleNode('left_btn_list')?.x);
  const home = findVisibleNode('left_btn_list')?.x;
  const isAwaited = () => status.isOnItsWay(ResourceType.Exp);

  // Not awaited, because the promise may never resolve when the payment never ends. The progress
  // of the page is watched instead.
  void build(room.upgradeLines[0]?.[0]?.id ?? '');
  await until(() => page.isInRoomBuildProgress);
  expect(isAwaited()).toBe(true);
  await until(() => !page.isInRoomBuildProgress);
  await pass(2);
  // Experience that stayed on its way would be missing from the status bar, and buttons that
  // stayed hidden would lock the player out of other pages.
  expect([isAwaited(), findVisibleNode('left_btn_list')?.x]).toEqual([false, home]);

  status.destroyView();
  // One case destroys the view of the page, which the other tests need again.
  if (!page.view) await harness.views.placeView(page);
});
