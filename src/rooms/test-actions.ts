import { Entry } from '../core/entry';
import { GameModule } from '../core/game-enum';
import type { TestActions } from '../ui/developer/test-actions';
import { TestFun } from '../ui/developer/test-fun';
import { RoomConfigController } from './model/room-config-controller';
import { RoomInfoProvider } from './model/room-info-provider';
import { RoomViewController } from './room-view-controller';

/**
 * Takes the player to a room in the usual way: finishes the room before it, then starts the
 * celebration that leads on. Used by the test panel.
 */
function goToRoom(roomId: string | undefined): void {
  const room = RoomConfigController.roomModelWithRoomId(GameModule.Main, roomId ?? '');
  if (!room) return;
  const { sceneData, mainRoom } = RoomInfoProvider;
  const page = Entry.require(RoomViewController);
  if (RoomConfigController.isRoomInMain(room.exunlockArea)) {
    sceneData.gotoScene(room.exunlockArea);
    for (const { id } of mainRoom.objects) sceneData.buildObject(id);
  } else sceneData.gotoScene(room.id);
  page.destroyRoom();
  void page.loadAllRoomResources().then(() => page.tryGotoNextRoom());
}

export const testActions: TestActions = {
  [TestFun.AddCoin]: {
    closesList: true,
    run: () => goToRoom(RoomInfoProvider.mainRoom.nextRoom?.id),
  },
  [TestFun.AddNiudan]: { prompt: 'test_prompt_room', run: (_, roomId) => goToRoom(roomId) },
};
