import { chapters, cupRooms, objectRows, rooms } from '../tables/rooms';

/** Names of rooms, of the objects in them, and of the chapters on the map. */
export const placeTexts = Object.fromEntries([
  ...[...rooms, ...cupRooms].flatMap((room) => [
    [`room_${room.group}`, room.name],
    [`share_${room.group}`, `我布置好了${room.name}，快来桂花巷坐坐！`],
    ...objectRows(room).map(({ buildName }, index) => [buildName, room.lines.flat()[index] ?? '']),
  ]),
  ...chapters.map(({ id, name }) => [`chapter_${id}`, name]),
]);
