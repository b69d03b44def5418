/*
 * Builds two objects in a room and counts the sounds of their appearance. The first one's files
 * are held back to make it late; the second is built while the player changes to the board.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { AudioPath } from '../../src/core/audio-path';
import { stage, uiSound } from '../../src/engine';
import { PlayerManager } from '../../src/player/player-manager';
import { ResourceType } from '../../src/player/resource-type';
import { RoomInfoProvider } from '../../src/rooms/model/room-info-provider';
import { RoomViewController } from '../../src/rooms/room-view-controller';
import { fileFaults } from '../support/file-faults';
import { onlyPopups } from '../support/quiet-player';
import { GameRun } from './start-game';

test('a new object makes its sound when it appears, even if that is late, but not while another page is open', async () => {
  const run = await GameRun.start(onlyPopups());
  onTestFinished(() => run.close());
  onTestFinished(() => fileFaults.clear());
  const { files } = run.screen.host;
  // Empties the stored files, so the object's parts have to be loaded again. A stored copy would
  // get round the planned loss.
  for (const path of await files.list('')) await files.remove(path);
  fileFaults.set(/room1060001_spines/, 'lost');
  await run.open();
  await run.runUntilShown('items/board');

  const { userData, userResData } = PlayerManager.instance;
  // At this level, no level-up window covers the room.
  userData.playerData.level = 20;
  userResData.setResourceByType(ResourceType.Star, 900);
  const page = run.controller(RoomViewController);
  const sound = vi.spyOn(uiSound, 'play');
  // Counts just this one sound, because other touches and windows may play their own.
  const heard = () =>
    sound.mock.calls.filter(([name]) => name === AudioPath.POINT_RACING_SHOW).length;
  const build = () => {
    const [next = ''] = RoomInfoProvider.mainRoom.nextToBuildObjectIds();
    void page.buyByShortcut(next, stage.middle);
  };
  build();
  run.screen.wait(3);
  // Three seconds later the object still can't appear, so it must be silent.
  expect(heard()).toBe(0);
  fileFaults.clear();
  await run.runUntil(() => heard() === 1);
  await run.runUntil(() => !page.isInRoomBuildProgress);

  build();
  run.finger.tap('items/board');
  await run.runUntil(() => !page.isFocused);
  await run.runUntil(() => !page.isInRoomBuildProgress);
  // The second object was finished after the room had lost the focus, so the count stays at the
  // first object's 1.
  expect(heard()).toBe(1);
});
