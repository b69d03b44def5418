/*
 * Drives the real windows of a running game through the end of a room: map, story, puzzle and
 * curtain. Rooms are finished directly in the player's data, and the rest is done by tapping. The
 * tests check when a story must appear, when it has to wait for another window or for the next
 * start, and that it never comes back once it has been skipped.
 */
import { expect, test, vi } from 'vitest';
import { TipsManager } from '../../src/core/tips-manager';
import { clock } from '../../src/engine';
import { PlayerManager } from '../../src/player/player-manager';
import { ResourceType } from '../../src/player/resource-type';
import { pbMsg } from '../../src/protocol/messages';
import { RoomInfoProvider } from '../../src/rooms/model/room-info-provider';
import { RoomViewController } from '../../src/rooms/room-view-controller';
import { ChapterStoryViewController } from '../../src/rooms/story/chapter-story-view-controller';
import { RewardType } from '../../src/ui/reward/reward-define';
import { RewardViewController } from '../../src/ui/reward/reward-view-controller';
import { GameRun } from './start-game';

function finishRoom(roomId: string): void {
  const { sceneData, mainRoom } = RoomInfoProvider;
  sceneData.gotoScene(roomId);
  // `mainRoom` was taken before `gotoScene`, but its objects are read after it. This works only as
  // long as the same object then describes the new room.
  for (const { id } of mainRoom.objects) sceneData.buildObject(id);
  PlayerManager.forceSync();
}

/** Taps the button whenever it is visible, until the condition is true. */
function tapUntil(run: GameRun, path: string, condition: () => unknown): Promise<void> {
  let frame = 0;
  return run.runUntil(() => {
    // Looks for the button on every 30th frame only, which gives each tap time to take effect. The
    // condition is still checked on each frame, right after a possible tap.
    const button = ++frame % 30 === 0 && run.find(path);
    if (button) run.finger.tap(button.worldPosition);
    return condition();
  });
}

const isBusy = (run: GameRun) => run.controller(RoomViewController).isInRoomBuildProgress;

/**
 * Watches the first two seconds of game time after a start. The wait also ends as soon as a room
 * process begins, so a failure shows at once.
 */
async function expectStartWithoutStory(run: GameRun): Promise<void> {
  await run.open();
  const end = clock.time + 2;
  await run.runUntil(() => isBusy(run) || clock.time > end);
  expect(isBusy(run)).toBe(false);
}

/**
 * Skips the story until the room process is over, then proves with another start that it is gone.
 * It closes the run, so it has to be the last step of a test.
 */
async function skipStoryForGood(run: GameRun): Promise<void> {
  await tapUntil(run, 'skip_btn', () => !isBusy(run));
  await expectStartWithoutStory(run);
  await run.close();
}

test('a story whose pictures could not be loaded appears at the next start, but only once', async () => {
  const run = await GameRun.start();
  finishRoom('1060003');
  const stories = run.controller(ChapterStoryViewController);
  vi.spyOn(stories, 'preloadChapterResources').mockResolvedValue(null);
  run.controller(RoomViewController).leaveFinishedRoom();
  await tapUntil(run, 'buttons/go_btn', () => RoomInfoProvider.mainRoom.roomId === '1060004');
  // The player has already moved on and built something in the next room. The story of the room
  // before must appear nevertheless.
  RoomInfoProvider.sceneData.buildObject('1170401');
  PlayerManager.forceSync();

  await run.open();
  await run.runUntil(() => run.find('chapter_story_view'));
  await skipStoryForGood(run);
});

test('neither a story nor a puzzle covers the reward window of a late payment', async () => {
  const run = await GameRun.start();
  const diamonds = pbMsg.RewardItem.create({
    type: pbMsg.EnRewardType.REWARD_TYPE_DIAMOND,
    amount: 5,
  });
  finishRoom('1060003');
  run.controller(RoomViewController).leaveFinishedRoom();
  // Each row names the button to tap, the moment at which the payment arrives, and the window that
  // would come next. The second row continues where the first one ended.
  for (const [button, moment, next] of [
    ['buttons/go_btn', 'chapter_map_view', 'chapter_story_view'],
    ['skip_btn', 'curtain', 'room_puzzle_view'],
  ] as const) {
    await tapUntil(run, button, () => run.find(moment));
    run.controller(RewardViewController).showRewardView(RewardType.COMMON, [diamonds]);
    const end = clock.time + 10;
    await run.runUntil(() => clock.time > end);
    // After ten seconds the reward window is still there and the next one has not opened. It may
    // open only after the rewards have been tapped through.
    expect(['reward_view', next].map((name) => run.find(name)?.name)).toEqual([
      'reward_view',
      undefined,
    ]);
    await run.tapThroughRewards();
    await run.runUntil(() => run.find(next));
  }
  await run.close();
});

test('the ending appears at every start until the player has seen it, but only on the device where the last room was finished', async () => {
  const run = await GameRun.start();
  // The last room was finished on another device.
  finishRoom('1060009');
  await expectStartWithoutStory(run);

  // Takes the last object away again, so that it can be unlocked on this device by the regular
  // process and not just in the data.
  const last = RoomInfoProvider.sceneData.unlockObjects.pop() ?? '';
  const { playerData, resData } = PlayerManager.instance.userData;
  // At this level, the experience for the last object leads to no level-up. The window of a
  // level-up would appear before the ending.
  playerData.level = 50;
  resData.setResourceByType(ResourceType.Star, 9999);
  // Not awaited, because the game is to be reopened while this process is still unfinished.
  void run.controller(RoomViewController).runUnlockObjectProcess(last, async () => {});
  PlayerManager.forceSync();
  // Reaches the story twice without skipping it. Having appeared is not enough to count as seen.
  for (let start = 0; start < 2; start++) {
    await run.open();
    await tapUntil(run, 'buttons/go_btn', () => run.find('chapter_story_view'));
  }
  await skipStoryForGood(run);
});

test("a player who wants to see the ending is told if its pictures can't be loaded", async () => {
  const run = await GameRun.start();
  finishRoom('1060009');
  const stories = run.controller(ChapterStoryViewController);
  vi.spyOn(stories, 'preloadChapterResources').mockResolvedValue(null);
  const tips = vi.spyOn(TipsManager.instance, 'show');
  run.controller(RoomViewController).leaveFinishedRoom();
  await tapUntil(run, 'buttons/go_btn', () => !isBusy(run));
  expect(tips.mock.calls.map(([text]) => text)).toEqual(['map_watch_failed']);
  await run.close();
});
