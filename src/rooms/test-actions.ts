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
  const findRoom = (id: string) => RoomConfigController.roomModelWithRoomId(GameModule.Main, id);
  const room = findRoom(roomId ?? '');
  if (!room) return;
  const former = findRoom(room.exunlockArea);
  const { sceneData, mainRoom } = RoomInfoProvider;
  const page = Entry.require(RoomViewController);
  sceneData.gotoScene(former?.id ?? room.id);
  if (former) for (const { id } of mainRoom.objects) sceneData.buildObject(id);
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
