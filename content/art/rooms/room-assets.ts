import { furniturePictures, silhouettePictures } from './furniture-pictures';
import { furnitureSkeleton } from './furniture-skeleton';
import type { RoomArt } from './room-art';
import { roomIcons, roomShell } from './room-pictures';
import { type Puzzles, roomPrefab } from './room-prefab';

/** Returns all files of a room's asset folder, by path. */
export const roomAssets = (room: RoomArt, puzzles?: Puzzles) => ({
  'bg/room.prefab': roomPrefab(room, puzzles),
  'bg/shell.picture': roomShell(room),
  'bg/cut-outs.atlas': silhouettePictures(room),
  'icons/icons.atlas': roomIcons(room),
  ...(room.snow && { 'bg/snow.atlas': room.snow }),
  ...Object.fromEntries(
    room.furniture.flatMap((object) => [
      [`-spines/${object.name}/${object.name}.atlas`, furniturePictures(object)],
      [`-spines/${object.name}/${object.name}.skeleton`, furnitureSkeleton(room, object.name)],
    ]),
  ),
  ...puzzles?.assets,
});
