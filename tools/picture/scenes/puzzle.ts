import { Entry } from '../../../src/core/entry';
import { Finger } from '../../../src/engine/host/node/finger';
import { stage } from '../../../src/engine/index';
import { RoomInfoProvider } from '../../../src/rooms/model/room-info-provider';
import { RoomViewController } from '../../../src/rooms/room-view-controller';
import { opened, openGame, play, settle } from '../open-game';
import type { Scene } from '../scene';

/**
 * The puzzles of a room; --state is its number and what is tapped: 2-problem, 2-choice, 4-1 (the first
 * answer), 8-1-choice (the second question), 8-1-2.
 */
export const scene: Scene = async (stand) => {
  await openGame(stand);
  const [number, ...answers] = (stand.state || '2-choice').split('-');
  RoomInfoProvider.sceneData.gotoScene(`106000${number}`);
  const room = Entry.require(RoomViewController);
  await opened(stand, room, undefined);
  await room.loadAllRoomResources();
  await settle(stand);
  void room.startPuzzleTour();
  await play(stand, 2.1);
  if (answers[0] === 'problem') return;
  const choices = [...stage.root.walk()].find(({ name }) => name === 'choice_content');
  for (const [turn, answer] of answers.entries()) {
    if (turn > 0) await play(stand, 6);
    for (let time = 0; time < 50 && !choices?.active; time++) await play(stand, 0.2);
    await play(stand, 0.3);
    if (answer === 'choice') return;
    new Finger(stand.screen).tap(`choice_item_${answer}/target`);
    await play(stand, 1);
  }
};
