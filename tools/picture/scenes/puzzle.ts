import { Entry } from '../../../src/core/entry';
import { Finger } from '../../../src/engine/host/node/finger';
import { stage } from '../../../src/engine/index';
import { RoomInfoProvider } from '../../../src/rooms/model/room-info-provider';
import { RoomViewController } from '../../../src/rooms/room-view-controller';
import { openGameWithStatusBar, openWindow, playSeconds, waitForWindow } from '../open-game';
import type { Scene } from '../scene';

const isSeen = (name: string): boolean =>
  [...stage.root.walk()].some((node) => node.name === name && node.activeInHierarchy);

/**
 * The puzzles of a room. `--state` is the number of the room and what happens there:
 *
 * - 2-problem: the room shows that something has happened
 * - 2-choice: the first question
 * - 4-1: the first answer is chosen
 * - 8-1-choice: the second question, after the first answer
 * - 8-1-2: both questions are answered
 */
export const scene: Scene = async (context) => {
  await openGameWithStatusBar(context);
  const [number, ...answers] = (context.state || '2-choice').split('-');
  RoomInfoProvider.sceneData.gotoScene(`106000${number}`);
  const room = Entry.require(RoomViewController);
  await openWindow(context, room);
  await room.showCurrentRoom();
  await waitForWindow(context);
  void room.startPuzzleTour();
  await context.screen.runUntil(() => isSeen('puzzle_happen_tip'));
  await waitForWindow(context);
  await playSeconds(context, 0.3);
  if (answers[0] === 'problem') return;
  for (const [turn, answer] of answers.entries()) {
    if (turn > 0) await playSeconds(context, 6);
    await context.screen.runUntil(() => isSeen('choice_content'));
    await playSeconds(context, 0.3);
    if (answer === 'choice') return;
    new Finger(context.screen).tap(`choice_item_${answer}/target`);
    await playSeconds(context, 1.8);
  }
};

scene.shots = ['2-problem', '2-choice', '8-1-choice'];
