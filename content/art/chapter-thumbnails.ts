import { chapters } from '../tables/rooms';
import type { Pictures } from './picture';
import { roomArt } from './rooms';
import { roomThumbnail } from './rooms/room-pictures';

/** Thumbnails of a chapter's finished rooms, by room id. */
export const chapterThumbnails = (chapter: number): Pictures =>
  Object.fromEntries(
    roomArt
      .filter(({ id }) => chapters[chapter]?.rooms.includes(String(id)))
      .map((room) => [room.id, roomThumbnail(room)]),
  );
