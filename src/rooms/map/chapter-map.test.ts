/*
 * Drives the chapter map and the replay of finished rooms with taps and drags, as a player would,
 * with all features started. Before each test a new harness starts, the two controllers are
 * fetched and tips are collected in an array instead of being shown. A test then sets the player's
 * progress through RoomInfoProvider, opens the map, lets the game's clock run until something
 * appears, and reads the result from the node tree. File faults are shared state, so they are
 * cleared after each test.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import {
  isOnScreen,
  startAllFeatures,
  waitUntilSeen,
} from '../../../tests/support/content-harness';
import { fileFaults } from '../../../tests/support/file-faults';
import { ChapterModel } from '../../config/models';
import { AudioPath } from '../../core/audio-path';
import { Entry } from '../../core/entry';
import { TipsManager } from '../../core/tips-manager';
import { Label, type Node, ProgressBar, stage, uiSound } from '../../engine';
import type { ViewHarness } from '../../ui/view-harness';
import { RoomInfoProvider } from '../model/room-info-provider';
import { ChapterMapViewController } from './chapter-map-view-controller';
import { CompleteRoomViewController } from './complete-room-view-controller';

/**
 * With the kitchen as the current room, the living room counts as finished and the bedroom as
 * locked. Each test starts from there.
 */
const [living, kitchen, bedroom] = ['1060001', '1060002', '1060003'] as const;
let harness: ViewHarness;
let map: ChapterMapViewController;
let replay: CompleteRoomViewController;
let tips: string[];

beforeEach(async () => {
  harness = await startAllFeatures();
  replay = Entry.require(CompleteRoomViewController);
  map = Entry.require(ChapterMapViewController);
  tips = [];
  // The function reads the variable `tips` when it is called, so messages land in the array made
  // for the current test.
  TipsManager.instance.show = (text) => tips.push(text);
  RoomInfoProvider.sceneData.gotoScene(kitchen);
});
afterEach(() => {
  fileFaults.clear();
  harness.destroy();
});

/** Returns the state of each visible shop, from top to bottom. */
function shops(): string[] {
  // Several pages can have this name at the same time. The one in sight is at x 0.
  const page = [...stage.root.walk()].find(
    (node) => node.name === 'room_road_map_view' && node.x === 0 && node.activeInHierarchy,
  );
  const cells = [...(page?.walk() ?? [])].filter(
    (node) => node.name === 'road_map_cell' && node.activeInHierarchy,
  );
  return cells.sort((a, b) => b.y - a.y).map(lookOf);
}
function lookOf(cell: Node): string {
  // Joining all active states exposes a wrong mixture: a shop whose lock stayed on would read
  // 'locked+progress 0' instead of 'progress 0'.
  const shown = ['locked', 'progress', 'done'].filter((name) => cell.find(`shop/${name}`)?.active);
  const progress = cell.find('shop/progress/progress_bar')?.getComponent(ProgressBar)?.progress;
  return shown.join('+') + (shown.includes('progress') ? ` ${progress}` : '');
}

async function open(): Promise<void> {
  map.showView(undefined);
  await waitUntilSeen(harness, 'chapter_map_view');
}

it('shows how far the player is, and announces more chapters after the last one', async () => {
  const { mainRoom, sceneData } = RoomInfoProvider;
  for (const { id } of mainRoom.objects.slice(0, 3)) sceneData.buildObject(id);
  await open();
  expect(shops()).toEqual(['done', 'progress 0.25', 'locked']);
  harness.finger.tap('close_btn');
  harness.screen.wait(0.2);

  // The player can't leave the last room, so it counts as finished when everything is built.
  sceneData.gotoScene('1060009');
  for (const { id } of mainRoom.objects) sceneData.buildObject(id);
  await open();
  expect(shops()).toEqual(['done', 'done', 'done']);
  harness.finger.drag({ x: 600, y: 800 }, { x: 200, y: 820 });
  harness.screen.wait(0.5);
  expect(tips).toEqual(['area_dont_have']);
});

it("lights up the next shop while the player can't close the map", async () => {
  const { mainRoom, sceneData } = RoomInfoProvider;
  for (const { id } of mainRoom.objects) sceneData.buildObject(id);
  // Load the map first. The game's clock runs fast in this test, so the map would seem to load too
  // slowly.
  await harness.screen.runUntilSettled(harness.views.preloadViewController(map));
  await harness.screen.runUntilSettled(map.preload());
  // A full bar alone doesn't finish the kitchen. It reads 'progress 1' while it is still the
  // current room and another room follows.
  expect([shops(), isOnScreen('close_btn')]).toEqual([['done', 'progress 1', 'locked'], false]);
  await harness.screen.runUntilSettled(map.playRoomUnlockAnimation(kitchen, bedroom));
  // The cell's unlock animation switches the lock off after 0.15 s and settles after 0.08 + 0.12 +
  // 0.12 + 0.6 = 0.92 s, so 'locked' is gone by now. The animation itself sets the bar to 0.
  expect(shops()).toEqual(['done', 'done', 'progress 0']);
});

it('turns to another chapter by a drag, by a tap, and when the first room of that chapter opens', async () => {
  ChapterModel.replaceModels([
    { id: '1', chapterName: 'first', belongArea: [living, kitchen] },
    { id: '2', chapterName: 'second', belongArea: [bedroom] },
    { id: '3', chapterName: 'third', belongArea: [] },
  ]);
  const title = () => map.view?.getComponentWithName('title', Label)?.string;
  await open();
  harness.finger.drag({ x: 600, y: 800 }, { x: 530, y: 820 }, 1);
  harness.screen.wait(0.5);
  expect([title(), tips]).toEqual(['second', []]);
  harness.finger.tap('item_layout/chapter_item');
  harness.screen.wait(0.5);
  expect(title()).toBe('first');
  await harness.screen.runUntilSettled(map.playRoomUnlockAnimation(kitchen, bedroom));
  const page = [...stage.root.walk()].filter(({ name }) => name === 'room_road_map_view');
  const inSight = page.find(({ x }) => x === 0);
  const shop = [...(inSight?.walk() ?? [])].find(({ name }) => name === 'road_map_cell');
  expect([title(), shop && lookOf(shop)]).toEqual(['second', 'progress 0']);
});

it("shows again how a finished room was built, or says why it can't, and always opens the curtain", async () => {
  await open();
  fileFaults.set(`room${living}_spines`, 'lost');
  harness.finger.tap('watch_btn');
  // The tip appears before the window closes and the curtain opens, so waiting for the tip alone
  // would check too early.
  await harness.screen.runUntil(() => tips.length > 0 && !isOnScreen('curtain'));
  // The loader becomes null when the window is destroyed, because its onDestroy calls
  // discardFilesUnlessCurrent.
  expect([tips, replay.isViewVisible, replay.loader]).toEqual([['map_watch_failed'], false, null]);

  fileFaults.clear();
  harness.screen.wait(0.5);
  // A shop hides its photo until the atlas has loaded, so there is nothing to tap before that.
  await harness.screen.runUntil(() => isOnScreen('thumbnail'));
  harness.finger.tap('thumbnail');
  await harness.screen.runUntil(() => isOnScreen('complete_room_view') && !isOnScreen('curtain'));
  // The replay looks up `uiSound.play` at each call and pauses 0.5 s before the first object, so a
  // spy set after the curtain has opened still hears it.
  const sound = vi.spyOn(uiSound, 'play');
  const isHeard = () => sound.mock.calls.some(([name]) => name === AudioPath.POINT_RACING_SHOW);
  await harness.screen.runUntil(isHeard);
  harness.finger.tap('complete_room_view/close_btn');
  await harness.screen.runUntil(() => !isOnScreen('complete_room_view'));
  expect([replay.loader, map.isViewVisible]).toEqual([null, true]);
});

it('returns to the current room when the player taps its photo', async () => {
  RoomInfoProvider.sceneData.gotoScene(living);
  await open();
  await harness.screen.runUntil(() => isOnScreen('thumbnail'));
  harness.finger.tap('thumbnail');
  harness.screen.wait(0.3);
  // The same tap started a replay in the test above, where this room was finished. Here it is the
  // current room, so its photo calls hideView.
  expect(map.isViewVisible).toBe(false);
});
