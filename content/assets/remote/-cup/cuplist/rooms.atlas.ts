/*
 * Draws a room thumbnail for each cup, keyed by cup id, because the cup list looks up its photos
 * by that id.
 */
import { cupLooks } from '../../../../art/cup-looks';
import type { Pictures } from '../../../../art/picture';
import { roomThumbnail } from '../../../../art/rooms/room-pictures';

export const cupRoomPictures: Pictures = Object.fromEntries(
  Object.entries(cupLooks).map(([cupId, { room }]) => [cupId, roomThumbnail(room)]),
);
