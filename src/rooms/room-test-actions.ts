/*
 * Adds two entries to the shared `testActions` when it is imported. Both look up a room and start
 * the real move there, and do nothing if the page or the room isn't found.
 */
import { Entry } from '../core/entry';
import { GameModule } from '../core/game-enum';
import { testActions } from '../ui/developer/test-actions';
import { TestFun } from '../ui/developer/test-fun';
import { RoomConfigController } from './model/room-config-controller';
import { RoomInfoProvider } from './model/room-info-provider';
import { goToNextRoom } from './next-room';
import { RoomViewController } from './room-view-controller';

/** For the panel of test builds: on to a room, as if the present one were finished. */
function goTo(roomId: string | undefined): void {
  const page = Entry.getController(RoomViewController);
  const room = RoomConfigController.roomModelWithRoomId(GameModule.Main, roomId ?? '');
  if (page && room) void goToNextRoom(page, room);
}

testActions.set(TestFun.AddCoin, {
  closesList: true,
  // The next room is read at each run, so repeated use leads on room by room.
  run: () => goTo(RoomInfoProvider.mainRoom.nextRoom?.id),
});
testActions.set(TestFun.AddNiudan, { example: '1060002', run: (_, roomId) => goTo(roomId) });
