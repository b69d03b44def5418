import { Entry } from '../../../src/core/entry';
import { Finger } from '../../../src/engine/host/node/finger';
import { stage } from '../../../src/engine/index';
import { RoomInfoProvider } from '../../../src/rooms/model/room-info-provider';
import { RoomPuzzleViewController } from '../../../src/rooms/puzzle/room-puzzle-view-controller';
import { RoomViewController } from '../../../src/rooms/room-view-controller';
import { opened, openGame, play, settle } from '../open-game';
import type { Scene } from '../scene';

/** The kitchen's puzzles; --state: problem, choice, right, wrong. */
export const scene: Scene = async (stand) => {
  await openGame(stand);
  RoomInfoProvider.sceneData.gotoScene('1060002');
  const room = Entry.require(RoomViewController);
  await opened(stand, room, undefined);
  await room.loadAllRoomResources();
  await settle(stand);
  void Entry.require(RoomPuzzleViewController).startPuzzleTour();
  await play(stand, 2.1);
  if (stand.state === 'problem') return;
  const choices = [...stage.root.walk()].find(({ name }) => name === 'choice_content');
  for (let time = 0; time < 50 && !choices?.active; time++) await play(stand, 0.2);
  await play(stand, 0.3);
  const item = { right: 'choice_item_1/target', wrong: 'choice_item_2/target' }[stand.state];
  if (!item) return;
  new Finger(stand.screen).tap(item);
  await play(stand, stand.state === 'right' ? 1.3 : 0.8);
};
