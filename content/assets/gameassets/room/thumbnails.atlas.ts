import { roomArt } from '../../../art/rooms';
import { roomThumbnail } from '../../../art/rooms/room-pictures';

/** By the rooms' ids. */
export const thumbnails = Object.fromEntries(roomArt.map((room) => [room.id, roomThumbnail(room)]));
