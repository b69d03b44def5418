import { Entry } from '../../../src/core/entry';
import { ChapterMapViewController } from '../../../src/rooms/map/chapter-map-view-controller';
import { RoomInfoProvider } from '../../../src/rooms/model/room-info-provider';
import { opened, openGame, play, settle } from '../open-game';
import type { Scene } from '../scene';

/** The map of the lane; --state: start, middle, end, unlock-2.5 (seconds after a room was finished). */
export const scene: Scene = async (stand) => {
  await openGame(stand);
  const [state = '', seconds] = stand.state.split('-');
  const { sceneData, mainRoom } = RoomInfoProvider;
  const rooms = ['1060001', '1060002', '1060003'];
  const place = { start: 0, middle: 1, unlock: 1, end: 2 }[state] ?? 1;
  sceneData.gotoScene(rooms[place] ?? '');
  const built = { start: 2, middle: 5, unlock: 99, end: 99 }[state] ?? 5;
  for (const { id } of mainRoom.objects.slice(0, built)) sceneData.buildObject(id);
  const map = Entry.require(ChapterMapViewController);
  await opened(stand, map, state === 'unlock' || undefined);
  await settle(stand);
  if (state !== 'unlock') return;
  void map.playRoomUnlockAnimation('1060002', '1060003');
  await play(stand, Number(seconds));
};
