import { Entry } from '../../../src/core/entry';
import { ChapterMapViewController } from '../../../src/rooms/map/chapter-map-view-controller';
import { CompleteRoomViewController } from '../../../src/rooms/map/complete-room-view-controller';
import { RoomInfoProvider } from '../../../src/rooms/model/room-info-provider';
import { openGameWithStatusBar, openWindow, playSeconds, waitForWindow } from '../open-game';
import type { Scene } from '../scene';

/**
 * The map of the lane. `--state`:
 *
 * - 5: the player is in the fifth room
 * - end: all rooms are finished
 * - 3-2.5: 2.5 seconds after the third room was finished
 * - replay: a finished room is built once more
 */
export const scene: Scene = async (context) => {
  await openGameWithStatusBar(context);
  const [state = '', seconds] = context.state.split('-');
  const { sceneData, mainRoom } = RoomInfoProvider;
  sceneData.gotoScene(`106000${state === 'end' ? 9 : Number(state) || 2}`);
  const isUnlocking = seconds !== undefined;
  const built = isUnlocking || state === 'end' ? mainRoom.objects : mainRoom.objects.slice(0, 5);
  for (const { id } of built) sceneData.buildObject(id);
  const map = Entry.require(ChapterMapViewController);
  await openWindow(context, map, isUnlocking);
  await waitForWindow(context);
  if (state === 'replay') {
    void Entry.require(CompleteRoomViewController).showRoomWithId('1060001');
    await playSeconds(context, 4);
  }
  if (!isUnlocking) return;
  void map.playRoomUnlockAnimation(mainRoom.roomId, mainRoom.nextRoom?.id ?? '');
  await playSeconds(context, Number(seconds));
};

scene.shots = ['5', 'end', 'replay'];
