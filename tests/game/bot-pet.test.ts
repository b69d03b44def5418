/*
 * Checks the pet event through two whole runs by the bot, and through the life of a single order.
 * Orders are read from the handler that the task manager has for them, and snacks are looked for
 * on the main board.
 */
import { expect, test } from 'vitest';
import { BoardType } from '../../src/board/model/game-board-define';
import { PetLimitTask } from '../../src/events/pet/pet-limit-task';
import { isSnack, PetPassCardController } from '../../src/events/pet/pet-pass-card-controller';
import { passOf } from '../../src/passcard/model/pass-card-controller';
import { TaskType } from '../../src/tasks/task-interface';
import { TaskManager } from '../../src/tasks/task-manager';
import { mainBoard } from '../../tools/bot/board-snapshot';
import { playTwoRuns, startSessionWithEvents } from '../support/event-runs';

const event = () => PetPassCardController.instance;
const orders = () => TaskManager.instance.getTaskHandler(TaskType.PetLimitTask)?.getDoingTasks();
const snacks = () => mainBoard().gameBoard.boardGrids.filter(({ item }) => item && isSnack(item));

test('the bot feeds the cat through two runs of the event despite simulated failures', async () => {
  await playTwoRuns({
    name: 'pet',
    event,
    hasPlayed: () => passOf('pet').passCardValue > 0,
    expectNothingLeft: () =>
      expect([snacks(), orders(), event().data.hadGift]).toEqual([[], [], false]),
  });
});

test('an expired order leaves without payment, and the next one appears only after a pause', async () => {
  const session = await startSessionWithEvents({ seed: 3, events: ['pet'] });
  // Lets the task manager open whatever is due before the orders are read. Without this, an empty
  // list could just mean that nobody had asked for a new order yet.
  const look = () => {
    TaskManager.instance.autoOpenTasks(BoardType.MAIN);
    return orders();
  };
  expect(look()).toEqual([]);
  await session.playUntil(() => event().data.hadGift);
  expect(look()).toEqual([expect.any(PetLimitTask)]);

  // After 61 minutes the order is gone, the pass has gained nothing, and no new order may open
  // yet. Two hours later there is one again.
  await session.closeAndReopenAfter(3660);
  expect([look(), passOf('pet').passCardValue]).toEqual([[], 0]);
  await session.closeAndReopenAfter(2 * 3600);
  expect(look()).toHaveLength(1);
});
