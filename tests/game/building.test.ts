/*
 * Plays whole runs of the game through rooms, kitchens and cups, and checks what the player sees
 * when picture files are missing or when a room or a level is finished at an awkward moment. A
 * test starts a run, registers its closing, prepares the player's data directly in the models,
 * then acts by finger and waits on the game's own clock. Downloaded files are deleted before a
 * file fault is set, so that the game has to ask for them again and meets the fault. The faults
 * are shared by all tests here, which is why they are cleared after each one.
 */
import { afterEach, expect, onTestFinished, test } from 'vitest';
import type { ScheduleName } from '../../content/calendar';
import { Entry } from '../../src/core/entry';
import { clock, Skeleton, Sprite, stage } from '../../src/engine';
import { Finger } from '../../src/engine/host/node/finger';
import { enterKitchenOrExplain } from '../../src/events/chef/chef-windows';
import { CupId } from '../../src/events/cup/cup-define';
import { startOrResumeCup } from '../../src/events/cup/cup-entrances';
import { expNeededAt } from '../../src/player/levels';
import { PlayerManager } from '../../src/player/player-manager';
import { ResourceType } from '../../src/player/resource-type';
import { RoomInfoProvider } from '../../src/rooms/model/room-info-provider';
import { RoomViewController } from '../../src/rooms/room-view-controller';
import { StatusBarViewController } from '../../src/ui/status/status-bar-view-controller';
import { TabBarManager } from '../../src/ui/tabs/tab-bar-manager';
import { TabStage } from '../../src/ui/tabs/tab-stage';
import { fileFaults } from '../support/file-faults';
import { onlyPopups, startWithEvent } from '../support/quiet-player';
import { GameRun } from './start-game';

/**
 * Looked up on each call, because this module is evaluated before a run has been started.
 */
const modules = () => Entry.require(TabBarManager);
/**
 * The result is also true before a transition has begun. A test must therefore first wait for the
 * curtain to appear, or combine this with the module it expects to arrive in.
 */
const isAtRest = (run: GameRun) => !run.find('curtain');
/**
 * The promise is dropped on purpose: the test has to keep driving the game while the cup opens.
 */
const goToSummerCup = () => void startOrResumeCup(CupId.SUMMER, TabStage.Room);

// This also covers a test that fails before it reaches its own call of clear().
afterEach(() => fileFaults.clear());

/** Deletes all downloaded files, as browsers do when they need space. */
async function emptyDevice(run: GameRun): Promise<void> {
  const { files } = run.screen.host;
  // The list is complete before the first file is removed, so the removals can't disturb the loop.
  for (const path of await files.list('')) await files.remove(path);
}

test.each([
  ['a piece of furniture', '1060001', /room1060001_spines_sofa/],
  ['a room with puzzles', '1060002', /room1060002/],
  ['the cat of the puzzles', '1060002', /room1060002_spines_cat/],
])("the game starts even if %s can't be loaded, and loads it later", async (_, roomId, files) => {
  // The first start only provides a player whose data can be changed. The launch under test is the
  // second one, further down, after the files are gone and the fault is set.
  const run = await GameRun.start();
  onTestFinished(() => run.close());
  // The chosen room is synced before the game is launched again, so that the launch opens this
  // room and needs the faulty files.
  RoomInfoProvider.sceneData.gotoScene(roomId);
  PlayerManager.forceSync();
  await emptyDevice(run);
  fileFaults.set(files, 'lost');
  await run.launch();
  // Measured on the game's clock, in seconds, from the launch until the game exists.
  const began = clock.time;
  await run.runUntil(() => run.game);
  expect(clock.time - began).toBeLessThan(12);
  // A visit to the board and back shows that the game can be played while the file is still
  // missing.
  await run.runUntilShown('items/board');
  run.finger.tap('items/board');
  await run.runUntilShown('back_btn');
  run.finger.tap('back_btn');
  await run.runUntilShown('items/board');

  fileFaults.clear();
  // The promise below isn't awaited directly, because the room loads while runUntil drives the
  // game. The flag carries its end into the condition.
  let isWhole = false;
  const page = run.controller(RoomViewController);
  void page.showCurrentRoom().then(() => {
    isWhole = true;
  });
  await run.runUntil(() => isWhole);
  expect(page.isRoomShown).toBe(true);
});

test.each([
  ['build_btn', 'build_room_view', /room1060001_icons/, 'build_room_item/next/build_2'],
  ['tour_btn', 'chapter_map_view', /chapater1/, 'lit/thumbnail'],
])(
  'the window behind %s shows pictures that could not be loaded as soon as there is a network again',
  async (button, view, files, picture) => {
    const run = await GameRun.start(onlyPopups());
    onTestFinished(() => run.close());
    await emptyDevice(run);
    await run.open();
    fileFaults.set(files, 'lost');
    await run.runUntilShown(button);
    run.finger.tap(button);
    await run.runUntilShown(view);
    // Gives the picture ample time to appear, so that its absence is due to the fault and not to a
    // slow window.
    run.screen.wait(5);
    expect(run.find(picture) === null).toBe(true);
    // Nothing is tapped from here on: the open window has to fetch the picture by itself.
    fileFaults.clear();
    await run.runUntil(() => run.find(picture));
  },
);

test.each<[string, ScheduleName, file: RegExp, go: () => unknown, longest: number]>([
  ['the room of a cup', 'cup', /cuproom_room1530001_spines/, goToSummerCup, 8],
  ['a kitchen whose files never arrive', 'chef', /activity_chef_board/, enterKitchenOrExplain, 12],
])('the curtain opens soon on the way into %s', async (_, event, file, go, longest) => {
  const run = await startWithEvent(event, 20);
  onTestFinished(() => run.close());
  await emptyDevice(run);
  // The fault stays in place until the test has ended, so the curtain has to open without the
  // file.
  fileFaults.set(file, 'silent');
  go();
  const began = clock.time;
  await run.runUntil(() => !isAtRest(run));
  // The limit of 60 seconds lets a curtain that never opens fail in the comparison below, with the
  // measured time.
  await run.runUntil(() => isAtRest(run) || clock.time > began + 60);
  expect(clock.time - began).toBeLessThan(longest);
});

test('a player who leaves a cup before its object is built sees the new level back in the main game', async () => {
  const run = await startWithEvent('cup', 20);
  onTestFinished(() => run.close());
  const { userResData } = PlayerManager.instance;
  // One point short of the next level, so the experience for the cup's object completes it.
  userResData.setResourceByType(ResourceType.Exp, expNeededAt(20) - 1);
  userResData.setResourceByType(ResourceType.CupStar, 900);
  goToSummerCup();
  await run.runUntil(() => modules().isInCupModule && isAtRest(run));
  run.screen.wait(1);
  run.finger.tap('btns/build_shortcut_button/btn');
  // A short pause only: the player must tap the way out while the object is still being built.
  run.screen.wait(0.1);
  run.finger.tap('items/cup');
  await run.runUntil(() => modules().isInMainModule && isAtRest(run));
  await run.runUntil(() => run.find('up_level_view'));
});

/**
 * A missing node yields 0 and counts as seen, so a wait for the counters to leave can't end merely
 * because the layer doesn't exist.
 */
const isCounterSeen = (run: GameRun) =>
  (run.find('power_layer')?.worldPosition.y ?? 0) < stage.size.height;

/** Builds everything in the first room except for one object, and begins to build that one. */
function buildLastObject(run: GameRun): RoomViewController {
  const { mainRoom, sceneData } = RoomInfoProvider;
  const objects = mainRoom.upgradeLines.flat().map(({ id }) => id);
  const last = objects.pop() ?? '';
  // The other objects are marked as built in the data alone. Only the last one goes through the
  // page, with its animation and what follows it.
  for (const id of objects) sceneData.buildObject(id);
  PlayerManager.instance.userResData.setResourceByType(ResourceType.Star, 900);
  const page = run.controller(RoomViewController);
  // Not awaited, so the callers get the page back while the object is still being built.
  void page.buyByShortcut(last, stage.middle);
  return page;
}

test('a player who leaves while the last object of a room is being built sees the counters on the board', async () => {
  const run = await GameRun.start(onlyPopups());
  onTestFinished(() => run.close());
  const page = buildLastObject(run);
  // The tab bar appears again when the player gets the gift for the finished room.
  await run.runUntilShown('items/board');
  run.finger.tap('items/board');
  await run.runUntil(() => !page.isFocused);
  run.screen.wait(0.5);
  // The first value proves that the player really left during the building; without it, the second
  // would say little.
  expect([page.isInRoomBuildProgress, isCounterSeen(run)]).toEqual([true, true]);
});

test('the counters stay in a finished room until the experience for its last object has arrived', async () => {
  const run = await GameRun.start(onlyPopups());
  onTestFinished(() => run.close());
  // At this level, the experience isn't enough for a level-up, so no window interrupts the test.
  PlayerManager.instance.userData.playerData.level = 20;
  buildLastObject(run);
  await run.runUntil(() => !isCounterSeen(run));
  const status = run.controller(StatusBarViewController);
  // Checked at the very moment when the counters have left: nothing may be flying or still about
  // to fly.
  expect([status.isFlying, status.isOnItsWay(ResourceType.Exp)]).toEqual([false, false]);
});

test('the photo of a finished room appears during its celebration as soon as there is a network again', async () => {
  const run = await GameRun.start(onlyPopups());
  onTestFinished(() => run.close());
  PlayerManager.instance.userData.playerData.level = 20;
  await emptyDevice(run);
  fileFaults.set('chapater1', 'lost');
  buildLastObject(run);
  await run.runUntilShown('pass_room_view/party');
  // Gives undefined while the node is missing, and null while it has no picture. The check for
  // null below therefore also proves that the photo's place is already on the screen.
  const photo = () => run.find('photo_1/picture')?.component(Sprite).frame;
  run.screen.wait(3);
  expect(photo()).toBeNull();
  fileFaults.clear();
  await run.runUntil(photo);
});

test('gifts of a level-up that is only noticed at the start arrive before the tab bar leaves a finished room', async () => {
  const run = await GameRun.start(onlyPopups());
  onTestFinished(() => run.close());
  const { mainRoom, sceneData } = RoomInfoProvider;
  // Building in the data alone leaves the room finished without a celebration having been played.
  for (const { id } of mainRoom.objects) sceneData.buildObject(id);
  // Exactly enough experience for the next level. As it is set in the data and then synced, the
  // launch below is the first to act on it.
  PlayerManager.instance.userResData.setResourceByType(ResourceType.Exp, expNeededAt(1));
  PlayerManager.forceSync();
  await run.open();
  await run.runUntilShown('take_btn');
  run.finger.tap('take_btn');
  await run.runUntil(() => !isCounterSeen(run));
  expect(run.controller(StatusBarViewController).isFlying).toBe(false);
});

test("if a player opens the store while the gifts of a level-up are flying, the room's celebration waits until it is closed", async () => {
  const run = await GameRun.start(onlyPopups());
  onTestFinished(() => run.close());
  const { userData, userResData } = PlayerManager.instance;
  userData.playerData.level = 20;
  // The last object brings the missing point, so the level-up and the finished room fall together.
  userResData.setResourceByType(ResourceType.Exp, expNeededAt(20) - 1);
  buildLastObject(run);
  await run.runUntilShown('take_btn');
  run.finger.tap('take_btn');
  // Long enough for the gifts to take off, and short enough that they are still flying when the
  // store opens.
  run.screen.wait(0.3);
  run.finger.tap('top_layout/store');
  await run.runUntilShown('store_view/page');
  run.screen.wait(5);
  expect([isCounterSeen(run), run.find('pass_room_view')]).toEqual([true, null]);
  run.finger.tap('store_view/page/awning/close_btn');
  await run.runUntil(() => run.find('pass_room_view'));
});

test.each([
  ['for two seconds', null],
  ['until a tap', 'tap'],
  ['for two seconds, even under a resting finger,', 'rest'],
])('a new object stays visible %s before the window of a new level covers it', async (_, touch) => {
  const run = await GameRun.start(onlyPopups());
  onTestFinished(() => run.close());
  const taps = touch === 'tap';
  // A second finger goes down before anything is built and is never lifted, which leaves
  // run.finger free for the button.
  if (touch === 'rest') new Finger(run.screen, 2).press({ x: 740, y: 700 });
  const { userResData } = PlayerManager.instance;
  userResData.setResourceByType(ResourceType.Exp, expNeededAt(1) - 1);
  userResData.setResourceByType(ResourceType.Star, 900);
  const room = run.controller(RoomViewController).view?.getRoom();
  run.screen.wait(1);
  run.finger.tap('btns/build_shortcut_button/btn');
  const shown = () => room?.objects[0]?.node.component(Skeleton).animation;
  // The wait for the building animation comes first, so that the idle animation after it belongs
  // to the new object.
  await run.runUntil(() => shown() === 'Upgrade1');
  await run.runUntil(() => shown() === 'NormalIdle1');
  const stands = clock.time;
  if (taps) {
    run.finger.press({ x: 375, y: 700 });
    await run.runUntil(() => clock.time > stands + 0.1);
    run.finger.release();
  }
  await run.runUntil(() => run.find('up_level_view'));
  // Without a tap, a window after 2.1 seconds passes both checks. With a tap it has to come
  // earlier: after 0.3 seconds, the comparison is false, as is !taps.
  expect(clock.time - stands > 2).toBe(!taps);
  expect(clock.time - stands).toBeLessThan(2.5);
});
