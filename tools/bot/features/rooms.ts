import { SceneModel } from '../../../src/config/models';
import { Entry } from '../../../src/core/entry';
import { ResourceType } from '../../../src/player/resource-type';
import { enterNextRoom } from '../../../src/rooms/model/enter-next-room';
import { RoomInfoProvider } from '../../../src/rooms/model/room-info-provider';
import { roomPuzzles } from '../../../src/rooms/puzzle/room-puzzles';
import { RoomViewController } from '../../../src/rooms/room-view-controller';
import { balanceOf } from '../board-snapshot';
import { defineBotFeature, type Move } from '../feature';
import { resource } from '../ledger';
import { LONG_PATIENCE } from '../touch';
import { seen } from '../visible-nodes';

const STAR = resource(ResourceType.Star);
const BUILT = 'objects built';
/** A room's puzzles begin with stars enough for them, and their answers cost at most so many. */
const PUZZLE_STARS = 40;

/** Counts the present room too, once all in it is built. */
export function roomsDone(): number {
  const { roomId, isRoomObjectAllBuilt } = RoomInfoProvider.mainRoom;
  return (Number(roomId) % 1000) - 1 + Number(isRoomObjectAllBuilt);
}

export const feature = defineBotFeature((bot) => ({
  holdings: () => [[BUILT, objectsBuilt()]],
  tactics: {
    build() {
      const { mainRoom: room } = RoomInfoProvider;
      if (room.isRoomObjectAllBuilt) return room.nextRoom && nextRoom(room.nextRoom.id);
      const objectId = room.nextToBuildObjectIds().find((id) => room.canRoomObjectBuild(id));
      return objectId ? build(objectId) : undefined;
    },
  },
  watch() {
    const { roomId } = RoomInfoProvider.mainRoom;
    const wasPuzzled = isPuzzleOpen();
    return (open) => {
      const isPuzzled = wasPuzzled || isPuzzleOpen() || roomId !== RoomInfoProvider.mainRoom.roomId;
      if (isPuzzled && balanceOf(ResourceType.Star) <= PUZZLE_STARS) open.delete(STAR);
    };
  },
  windows: {
    'choice_item_1/target': (touch) => touch.tapNow(seen(`choice_item_${bot.pick([1, 2])}/target`)),
  },
  // Puzzles that were cut short by a bad network come again with the next start.
  isBlocking: () => roomPuzzles.hasUnfinishedPuzzle && !seen('tab_bar'),
}));

/** Puzzles are answered before anything is built. */
const isPuzzleOpen = (): boolean =>
  roomPuzzles.hasUnfinishedPuzzle && RoomInfoProvider.mainRoom.builtObjectIds.length === 0;

function objectsBuilt(): number {
  const { roomId, builtObjectIds } = RoomInfoProvider.mainRoom;
  const earlier = SceneModel.modelsArray.filter(({ belongArea }) => belongArea < Number(roomId));
  return earlier.length + builtObjectIds.length;
}

function build(objectId: string): Move {
  const { mainRoom: room } = RoomInfoProvider;
  const object = room.objects.find(({ id }) => id === objectId);
  const gift = room.getNextBuildRewardItemId();
  return {
    name: 'build',
    page: 'home',
    watch: 4,
    change: [
      [BUILT, 1],
      [STAR, -(object?.unlockMagicnum ?? 0)],
      [resource(ResourceType.Exp), object?.xpreward ?? 0],
      [gift ?? '', gift ? 1 : 0],
    ],
    byRules: () => room.unlockRoomObject(objectId),
    byTouch(touch) {
      const before = objectsBuilt();
      return touch.until(() => {
        const view = Entry.getController(RoomViewController)?.view;
        const { x, y } = view?.getRoomObjectAnchorPosition(objectId) ?? { x: 0, y: 0 };
        touch.tapNow({ x, y: y + 52 });
        return objectsBuilt() > before;
      });
    },
  };
}

const nextRoom = (roomId: string): Move => ({
  name: 'enter the next room',
  page: 'home',
  watch: 20,
  byRules: enterNextRoom,
  // Its pictures may have to come over a bad network.
  byTouch: (touch) => touch.until(() => RoomInfoProvider.mainRoom.roomId === roomId, LONG_PATIENCE),
});
