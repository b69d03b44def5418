import { expect, test, vi } from 'vitest';
import { clock } from '../../src/engine';
import { PlayerManager } from '../../src/player/player-manager';
import { RoomInfoProvider } from '../../src/rooms/model/room-info-provider';
import { RoomViewController } from '../../src/rooms/room-view-controller';
import { ChapterStoryViewController } from '../../src/rooms/story/chapter-story-view-controller';
import { GameRun } from './start-game';

function finishRoom(roomId: string): void {
  const { sceneData, mainRoom } = RoomInfoProvider;
  sceneData.gotoScene(roomId);
  for (const { id } of mainRoom.objects) sceneData.buildObject(id);
  PlayerManager.forceSync();
}

/** Taps that button whenever it stands, until something is the case. */
function tapUntil(run: GameRun, path: string, condition: () => unknown): Promise<void> {
  let frame = 0;
  return run.until(() => {
    const button = ++frame % 30 === 0 && run.find(path);
    if (button) run.finger.tap(button.worldPosition);
    return condition();
  });
}

async function skipStoryForGood(run: GameRun): Promise<void> {
  const isBusy = () => run.controller(RoomViewController).isInRoomBuildProgress;
  await tapUntil(run, 'skip_btn', () => !isBusy());
  await run.open();
  const end = clock.time + 2;
  await run.until(() => isBusy() || clock.time > end);
  expect(isBusy()).toBe(false);
  await run.close();
}

test('a story whose pictures did not come is told at the next start, once', async () => {
  const run = await GameRun.start();
  finishRoom('1060003');
  const stories = run.controller(ChapterStoryViewController);
  vi.spyOn(stories, 'preloadChapterResources').mockResolvedValue(null);
  run.controller(RoomViewController).goOn();
  await tapUntil(run, 'buttons/go_btn', () => RoomInfoProvider.mainRoom.roomId === '1060004');
  RoomInfoProvider.sceneData.buildObject('1170401');
  PlayerManager.forceSync();

  await run.open();
  await run.until(() => run.find('chapter_story_view'));
  await skipStoryForGood(run);
});

test('the ending comes at every start until it has been seen', async () => {
  const run = await GameRun.start();
  finishRoom('1060009');
  for (let start = 0; start < 2; start++) {
    await run.open();
    await tapUntil(run, 'buttons/go_btn', () => run.find('chapter_story_view'));
  }
  await skipStoryForGood(run);
});
